import fs from "node:fs";
import http, { type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import path from "node:path";
import { fileURLToPath } from "node:url";
import "./areas";
import { openStreams } from "./cameras/streams";
import { accountOfToken } from "./sessions";
import { servePicture } from "./pictures";
import { serveFuelPartner } from "./fuel-partner";
import { servePlaces } from "./places";
import { findServed, isServicePath } from "./serve";
import { openSockets } from "./socket";
import { serveTile } from "./tiles";
import { serveHostPage } from "./web-host";

const built = path.resolve(process.env.BUILT || fileURLToPath(new URL("../dist/web", import.meta.url)));

// The application's own settings: the platform knows the same sign-in keys.
process.loadEnvFile(fileURLToPath(new URL("../.env", import.meta.url)));

const contentTypes: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript",
  ".css": "text/css",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".json": "application/json",
  ".ico": "image/x-icon",
  ".ttf": "font/ttf",
  ".woff2": "font/woff2",
};

function answer(response: ServerResponse, status: number, type: string, body: string | Buffer) {
  response.writeHead(status, { "Content-Type": type, "Cache-Control": "no-cache" });
  response.end(body);
}

const answerJson = (response: ServerResponse, status: number, reply: unknown) =>
  answer(response, status, "application/json", JSON.stringify(reply));

async function readBody(request: IncomingMessage): Promise<Record<string, unknown>> {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  const text = Buffer.concat(parts).toString("utf8");
  return text ? (JSON.parse(text) as Record<string, unknown>) : {};
}

export function cookiesOf(header = ""): Record<string, string> {
  return Object.fromEntries(
    header.split("; ").map((pair) => [pair.split("=")[0]!, pair.split("=")[1] ?? ""]),
  );
}

async function serveOperation(request: IncomingMessage, response: ServerResponse, address: URL) {
  const operation = findServed(request.method ?? "GET", address.pathname);
  if (!operation) {
    return answerJson(response, 404, {
      status: "failure",
      message: "The demo platform has no such service.",
    });
  }
  const headers = request.headers as Record<string, string | undefined>;
  // Preferences come with the session's cookie only.
  const token = headers["auth_token"] ?? cookiesOf(headers.cookie)["PHPSESSID"];
  const user = accountOfToken(token);
  if (!user && !operation.open) {
    return answerJson(response, 401, { status: "failure", message: "Your sign-in has expired." });
  }
  const reply = await operation.handler({
    params: operation.params,
    query: address.searchParams,
    body: await readBody(request),
    headers,
    user: user!,
    setCookie: (name, value) => {
      response.appendHeader("Set-Cookie", `${name}=${value}; Path=/; SameSite=Lax`);
    },
  });
  return answerJson(response, 200, reply);
}

/** The built application; an unknown path is the application's own business. */
function serveApplication(response: ServerResponse, folder: string, pathname: string) {
  const wanted = path.join(folder, path.normalize(decodeURIComponent(pathname)));
  const inside = wanted.startsWith(folder) && fs.existsSync(wanted) && fs.statSync(wanted).isFile();
  const file = inside ? wanted : path.join(folder, "index.html");
  if (!fs.existsSync(file)) {
    return answer(response, 503, "text/plain", "The application is not built: run npm start.");
  }
  return answer(
    response,
    200,
    contentTypes[path.extname(file)] ?? "application/octet-stream",
    fs.readFileSync(file),
  );
}

async function serveRequest(request: IncomingMessage, response: ServerResponse, folder: string) {
  const address = new URL(request.url ?? "/", "http://localhost");
  if (isServicePath(address.pathname)) return serveOperation(request, response, address);
  if (address.pathname.startsWith("/places/")) return answerJson(response, 200, servePlaces(address));
  if (address.pathname.startsWith("/tiles/")) {
    return answer(response, 200, contentTypes[".svg"]!, serveTile(address.pathname));
  }
  if (address.pathname.startsWith("/media/")) {
    return answer(response, 200, contentTypes[".svg"]!, servePicture(address.pathname));
  }
  if (address.pathname === "/partner/fuel-order") {
    const page = serveFuelPartner(Number(address.searchParams.get("thing")));
    return answer(response, 200, contentTypes[".html"]!, page);
  }
  const hostPage = serveHostPage(address.pathname);
  if (hostPage) return answer(response, 200, contentTypes[".html"]!, hostPage);
  // The web host also shows the application below the path of a customer.
  return serveApplication(
    response,
    folder,
    address.pathname.replace(/^\/enterprise\/[^/]+\/[^/]+(?=\/)/, ""),
  );
}

export interface RunningPlatform {
  port: number;
  address: string;
  close(): Promise<void>;
}

export async function startPlatform({
  port = 0,
  host = "127.0.0.1",
  folder = built,
} = {}): Promise<RunningPlatform> {
  const server = http.createServer((request, response) => {
    serveRequest(request, response, folder).catch((error: unknown) => {
      console.error(request.method, request.url?.split("?")[0], error);
      answerJson(response, 500, { status: "failure", message: "The demo platform failed." });
    });
  });
  const sockets = openSockets(server);
  const streams = openStreams(server);
  await new Promise<void>((resolve, reject) => {
    server.once("error", reject);
    server.listen(port, host, resolve);
  });
  const chosen = (server.address() as AddressInfo).port;
  return {
    port: chosen,
    address: `http://localhost:${chosen}/`,
    close: () => {
      streams.close();
      return sockets.close();
    },
  };
}
