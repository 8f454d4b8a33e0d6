import type { Server as HttpServer } from "node:http";
import { WebSocketServer, type WebSocket } from "ws";
import { seenBy } from "../areas/visible";
import { accountOfCookie } from "../sessions";
import { isOnline } from "../world/thing-records";
import { squaresOf, takePicture } from "./film";
import type { Head } from "./gaze";
import { encode } from "./h264";
import { headOf } from "./heads";
import { mimeType, opening, piece } from "./mp4";

const PATH = "/api/kelvra/pollution_monitoring/ip_camera/stream";

/** Milliseconds that a picture is shown, and how many follow a whole one. */
const duration = 125;
const WHOLE_EVERY = 16;

/** Sends the film of what a camera sees, from now on. */
function play(socket: WebSocket, head: Head) {
  let place = 0;
  let before: Uint8Array[] | undefined;
  socket.send(JSON.stringify({ type: "mse", value: mimeType }));
  socket.send(opening);
  const timer = setInterval(() => {
    const seconds = Date.now() / 1000;
    const number = place % WHOLE_EVERY;
    const squares = squaresOf(takePicture(head.at(seconds), seconds));
    const picture = encode(squares, number, number === 0 ? undefined : before);
    before = squares;
    const time = place++ * duration;
    socket.send(piece(picture, { place, time, duration, isWhole: number === 0 }));
  }, duration);
  socket.on("close", () => clearInterval(timer));
}

/** Stands where a deployment has its proxy between browsers and cameras. */
export function openStreams(server: HttpServer): { close(): void } {
  const streams = new WebSocketServer({ noServer: true });
  server.on("upgrade", (request, connection, start) => {
    const address = new URL(request.url ?? "/", "http://localhost");
    if (address.pathname !== PATH) return;
    const user = accountOfCookie(request.headers.cookie);
    const link = address.searchParams.get("src") ?? "";
    const camera = user && seenBy(user, /\d+$/.exec(link)?.[0]);
    if (!camera || !isOnline(camera)) {
      connection.end("HTTP/1.1 404 Not Found\r\n\r\n");
      return;
    }
    streams.handleUpgrade(request, connection, start, (socket) => {
      // The browser tells what it can play; this film is for all.
      socket.once("message", () => play(socket, headOf(camera.id)));
    });
  });
  return { close: () => streams.clients.forEach((socket) => socket.terminate()) };
}
