/*
 * Runs the demo platform as one HTTP server, with the sockets and streams attached to it. A
 * request is compared with the service paths first, then with the paths of files, pictures and
 * pages, and what nobody claims goes to the built application. Service operations are looked up,
 * checked for a sign-in, given their parsed body and then handled, in that order. A rejection on
 * the way ends in the catch inside `startPlatform`, which answers with a 500.
 */
import http, { type IncomingHttpHeaders, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import path from "node:path";
import { fileURLToPath } from "node:url";
import type { ReplyState } from "@/data/requests/endpoint";
import "./areas";
import { DATA_FILES, dataFileAt } from "./areas/diagnostics";
import { BUCKET, serveBucket } from "./bucket";
import { openStreams } from "./cameras/streams";
import { INVOICES, serveInvoice } from "./billing/invoices";
import { watchChange } from "./change-log/writes";
import { accountOfCookie, accountOfToken } from "./sessions";
import { servePicture } from "./pictures";
import { serveFuelPartner } from "./fuel-partner";
import { servePlaces } from "./places";
import { MANUALS, serveManual } from "./production/manuals";
import { type Call, findServed, isServicePath } from "./serve";
import { openSockets } from "./socket";
import { CHECKOUT, serveCheckout } from "./store/checkout";
import { SAMPLE_SHEETS, serveSampleSheet } from "./things/sample-sheets";
import { serveTile } from "./tiles";
import { applicationIn, compress } from "./web-files";
import { serveHostPage } from "./web-host";
import { now } from "./world/clock";

/** The web build that is served. */
export const built = path.resolve(
  process.env.BUILT || fileURLToPath(new URL("../dist/demo/web", import.meta.url)),
);

const HTML = "text/html; charset=utf-8";
const SVG = "image/svg+xml";

function answer(response: ServerResponse, status: number, type: string, body: string | Buffer) {
  // In the demo world time may run faster than outside.
  const time = new Date(now() * 1000).toUTCString();
  // Setting Date here replaces the one that Node would add from the real clock, so a client that
  // reads it sees the demo world's time.
  response.writeHead(status, { "Content-Type": type, "Cache-Control": "no-cache", Date: time });
  response.end(body);
}

const answerJson = (response: ServerResponse, status: number, reply: unknown) =>
  answer(response, status, "application/json", JSON.stringify(reply));

/**
 * Joins the bytes before decoding, because a character of several bytes may be split between two
 * parts. An empty body becomes an empty object, so handlers can read fields without a check;
 * malformed JSON throws and ends as a 500.
 */
async function readBody(request: IncomingMessage): Promise<Record<string, unknown>> {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  const text = Buffer.concat(parts).toString("utf8");
  return text ? (JSON.parse(text) as Record<string, unknown>) : {};
}

/**
 * Without a header the result has just one entry with an empty name, so looking up a cookie still
 * gives undefined. Of two cookies with the same name the later one wins.
 */
export function cookiesOf(header = ""): Record<string, string> {
  return Object.fromEntries(
    header.split("; ").map((pair) => [pair.split("=")[0]!, pair.split("=")[1] ?? ""]),
  );
}

async function serveOperation(request: IncomingMessage, response: ServerResponse, address: URL) {
  // Looked up before the sign-in is checked, so an unknown path gets a 404 even from somebody who
  // isn't signed in.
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
  // Expects a token of the kind "auth", so a refresh token doesn't count as a sign-in here. A
  // missing, altered or ended one gives undefined.
  const user = accountOfToken(token);
  if (!user && !operation.open) {
    return answerJson(response, 401, { status: "failure", message: "Your sign-in has expired." });
  }
  // The body is read only after the sign-in check, so a refused request is never parsed. `user`
  // can still be undefined here, but only for operations that are open to anyone.
  const call: Call = {
    params: operation.params,
    query: address.searchParams,
    body: await readBody(request),
    headers,
    user: user!,
    // Appends instead of setting, so that a handler can set several cookies without each replacing
    // the one before.
    setCookie: (name, value) => {
      response.appendHeader("Set-Cookie", `${name}=${value}; Path=/; SameSite=Lax`);
    },
  };
  // Begins before the handler runs and is completed with its reply, so the two calls have to stay
  // on either side of it. If the handler throws, the second is never reached.
  const logWhenDone = watchChange(operation.endpoint, call);
  const reply = await operation.handler(call);
  logWhenDone(reply as ReplyState);
  // A refusal that a handler returns also goes out with HTTP status 200; clients have to read the
  // `status` inside the reply.
  return answerJson(response, 200, reply);
}

/** What a phone's web view asks by itself. Everything else goes through the phone's own HTTP client. */
const openToWebViews = ["/places/", BUCKET, SAMPLE_SHEETS];

/** The web view loads the application from an address of its own. */
function allowWebView({ headers }: IncomingMessage, response: ServerResponse, pathname: string) {
  if (!headers.origin || !openToWebViews.some((path) => pathname.startsWith(path))) return;
  response.setHeader("Access-Control-Allow-Origin", headers.origin);
  response.setHeader("Access-Control-Allow-Credentials", "true");
  response.setHeader("Access-Control-Allow-Headers", headers["access-control-request-headers"] ?? "");
  // The answer names the origin that asked, so a cache must not reuse it for another one.
  response.setHeader("Vary", "Origin");
}

type Application = ReturnType<typeof applicationIn>;

async function serveRequest(
  request: IncomingMessage,
  response: ServerResponse,
  serveApplication: Application,
  intercept?: Interceptor,
) {
  // `request.url` holds only path and query, and URL needs a base to parse it. The host given here
  // is not used further.
  const address = new URL(request.url ?? "/", "http://localhost");
  // Has to come before anything is answered, since headers can't be added once they are sent. The
  // OPTIONS reply below needs them too.
  allowWebView(request, response, address.pathname);
  if (request.method === "OPTIONS") return void response.writeHead(204).end();
  if (isServicePath(address.pathname)) {
    // The interceptor comes before the lookup and the sign-in check, so it can also answer for
    // unknown operations or signed-out users. When it returns undefined the request takes its
    // usual way.
    const reply = intercept?.(address, request.headers);
    return reply ? answerJson(response, 200, reply) : serveOperation(request, response, address);
  }
  if (address.pathname.startsWith(BUCKET)) return serveBucket(request, response, address.pathname);
  if (address.pathname.startsWith(SAMPLE_SHEETS)) return serveSampleSheet(response, address.pathname);
  if (address.pathname === MANUALS) return serveManual(response, address.searchParams);
  if (address.pathname.startsWith(INVOICES)) {
    // The account comes from the cookie alone and is undefined without a valid session;
    // `serveInvoice` is handed either.
    return serveInvoice(response, address.pathname, accountOfCookie(request.headers.cookie));
  }
  if (address.pathname.startsWith(DATA_FILES)) {
    const file = dataFileAt(address.pathname);
    return answer(response, file ? 200 : 404, "text/plain", file ?? "There is no such file.");
  }
  if (address.pathname.startsWith("/places/")) return answerJson(response, 200, servePlaces(address));
  if (address.pathname.startsWith("/tiles/")) {
    return answer(response, 200, SVG, serveTile(address.pathname));
  }
  if (address.pathname.startsWith("/media/")) {
    return answer(response, 200, SVG, servePicture(address.pathname));
  }
  if (address.pathname === "/partner/fuel-order") {
    const page = serveFuelPartner(Number(address.searchParams.get("thing")));
    return answer(response, 200, HTML, page);
  }
  if (address.pathname === CHECKOUT) {
    return answer(response, 200, HTML, serveCheckout(address.searchParams, request.method === "POST"));
  }
  // Comes near the end, as the application takes every path that is left and nothing after it
  // would be reached.
  const hostPage = serveHostPage(address.pathname);
  if (hostPage) return answer(response, 200, HTML, hostPage);
  return serveApplication(request, response);
}

export interface RunningPlatform {
  port: number;
  address: string;
  close(): Promise<void>;
}

/** Answers an operation in the platform's place, when it returns something. */
export type Interceptor = (address: URL, headers: IncomingHttpHeaders) => object | undefined;

/**
 * With no options at all, the platform listens on the local machine only and on a free port that
 * the system picks.
 */
export interface PlatformOptions {
  port?: number;
  host?: string;
  /** Of the built application. */
  folder?: string;
  intercept?: Interceptor;
}

export async function startPlatform({
  port = 0,
  host = "127.0.0.1",
  folder = built,
  intercept,
}: PlatformOptions = {}): Promise<RunningPlatform> {
  const application = applicationIn(folder);
  const server = http.createServer((request, response) =>
    compress(request, response, () => {
      serveRequest(request, response, application, intercept).catch((error: unknown) => {
        // Logs the path without its query, which may carry values that don't belong in a log.
        console.error(request.method, request.url?.split("?")[0], error);
        answerJson(response, 500, { status: "failure", message: "The demo platform failed." });
      });
    }),
  );
  // Sockets and streams are attached before the server listens, so that the first connection
  // already finds them.
  const sockets = openSockets(server);
  const streams = openStreams(server);
  // Settles once the server listens, or rejects when it can't, for instance because the port is
  // taken.
  await new Promise<void>((resolve, reject) => {
    server.once("error", reject);
    server.listen(port, host, resolve);
  });
  // Only known after listening: a requested port of 0 stands for whichever one the system chose.
  const chosen = (server.address() as AddressInfo).port;
  return {
    port: chosen,
    address: `http://localhost:${chosen}/`,
    // Streams are closed first; the returned promise is that of the sockets.
    close: () => {
      streams.close();
      return sockets.close();
    },
  };
}
