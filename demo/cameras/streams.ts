import type { Server as HttpServer } from "node:http";
import { WebSocketServer, type WebSocket } from "ws";
import type { Account } from "../accounts";
import { seenBy } from "../areas/visible";
import { accountOfCookie, accountOfToken } from "../sessions";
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
  socket.send(JSON.stringify({ type: mimeType }));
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

/**
 * The camera that a message asks for, as far as the user may see it and it is there. A phone's web view has
 * no cookie to send, so its message names the session.
 */
function cameraOf(message: string, signedIn: Account | undefined) {
  const user = signedIn ?? accountOfToken(/"s_token":"([^"]*)"/.exec(message)?.[1]);
  const camera = user && seenBy(user, /"source":"[^"]*?(\d+)"/.exec(message)?.[1]);
  return camera && isOnline(camera) ? camera : undefined;
}

/** Stands where a deployment has its proxy between browsers and cameras. */
export function openStreams(server: HttpServer): { close(): void } {
  const streams = new WebSocketServer({ noServer: true });
  server.on("upgrade", (request, connection, start) => {
    if (request.url !== PATH) return;
    const signedIn = accountOfCookie(request.headers.cookie);
    streams.handleUpgrade(request, connection, start, (socket) => {
      // The browser also tells what it can play; this film is for all.
      socket.once("message", (message: Buffer) => {
        const camera = cameraOf(message.toString(), signedIn);
        if (camera) play(socket, headOf(camera.id));
        else socket.close();
      });
    });
  });
  return { close: () => streams.clients.forEach((socket) => socket.terminate()) };
}
