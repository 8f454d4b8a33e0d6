import fs from "node:fs";
import http, { type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { fileURLToPath } from "node:url";
import sirv from "sirv";
import { built, withSettings } from "./application";
import type { StoredFiles } from "./files";
import { openLine } from "./line";
import { openNetwork } from "./network";
import { platformScript, pluginScripts } from "./plugins";
import { connectionOf, servicesOf } from "./services";
import { readSwitches, type Switches, usual } from "./switches";

const bridge = fs.readFileSync(fileURLToPath(new URL("bridge.js", import.meta.url)), "utf8");

/** What happens to the app from outside; the last is the phone's own button. */
const events = ["pause", "resume", "backbutton"] as const;
type PhoneEvent = (typeof events)[number];

export interface DemoPhone {
  /** Of the application in its container, which is another host than the platform's. */
  address: string;
  /** What was saved on it, by path: "Download/Run Report.csv". */
  files: StoredFiles;
  /** Changes the phone while the application runs; another platform shows with the next start. */
  set(changes: Partial<Switches>): void;
  happen(event: PhoneEvent): void;
  close(): void;
}

interface Options {
  platformPort: number;
  port?: number;
  switches?: Partial<Switches>;
}

function answer(response: ServerResponse, status: number, type: string, body: string | Buffer) {
  response.writeHead(status, { "Content-Type": type, "Cache-Control": "no-store" }).end(body);
}

const answerScript = (response: ServerResponse, script: string) =>
  answer(response, 200, "text/javascript; charset=utf-8", script);

/**
 * A phone on which the application is installed: the built files with the container's and the plugins' own
 * scripts, and behind them a native side that is as strict as a phone's.
 */
export async function startPhone({ platformPort, port = 0, switches: chosen }: Options): Promise<DemoPhone> {
  const switches: Switches = { ...usual, ...chosen };
  const files: StoredFiles = new Map();
  const network = await openNetwork(platformPort);
  network.cut(switches.network === "off");

  const serveFile = sirv(built, { dev: true });
  const server = http.createServer(serve);
  const line = openLine(server, {
    services: servicesOf(switches, files),
    delay: () => Number(switches.delay),
  });

  function set(changes: Partial<Switches>) {
    Object.assign(switches, changes);
    if (changes.network) {
      network.cut(changes.network === "off");
      line.happen(changes.network === "on" ? "online" : "offline");
      line.tell("network", connectionOf(switches));
    }
    if (switches.notifications === "allowed") {
      if (changes.token) line.tell("token", changes.token);
      if (changes.message) line.tell("message", { messageType: "notification", title: changes.message });
    }
    if (changes.code) line.tell("code", changes.code);
  }

  function change(response: ServerResponse, query: URLSearchParams) {
    const event = events.find((one) => one === query.get("event"));
    if (event) query.delete("event");
    try {
      set(readSwitches(query));
    } catch (error) {
      return answer(response, 400, "text/plain", (error as Error).message);
    }
    if (event) line.happen(event);
    // The browser keeps the page that stands behind the "#".
    response.writeHead(302, { Location: "/" }).end();
  }

  function serve(request: IncomingMessage, response: ServerResponse) {
    const { pathname, searchParams } = new URL(request.url ?? "/", "http://phone");
    if (pathname === "/set") return change(response, searchParams);
    if (pathname === "/cordova.js") {
      const phone = JSON.stringify({ platform: switches.platform, network: switches.network });
      const builtIn = `{\nconst phone = ${phone};\n${bridge}}\n`;
      return answerScript(response, builtIn + platformScript(switches.platform));
    }
    if (pathname === "/cordova_plugins.js") return answerScript(response, pluginScripts(switches.platform));
    if (pathname.startsWith("/files/")) {
      const file = files.get(decodeURIComponent(pathname.slice("/files/".length)));
      return answer(response, file ? 200 : 404, "application/octet-stream", file ?? "There is no such file.");
    }
    if (pathname.startsWith("/media/")) {
      // The demo platform's records name a picture by its path only.
      return void response.writeHead(302, { Location: network.address + pathname }).end();
    }
    if (pathname.endsWith(".js") && fs.existsSync(built + pathname)) {
      return answerScript(response, withSettings(fs.readFileSync(built + pathname, "utf8"), network.address));
    }
    serveFile(request, response, () => answer(response, 404, "text/plain", "The phone has no such file."));
  }

  await new Promise<void>((resolve, reject) => {
    server.once("error", reject);
    server.listen(port, "127.0.0.1", resolve);
  });
  return {
    // The platform's host is "localhost": what a browser keeps for one is none of the other's.
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    files,
    set,
    happen: line.happen,
    close() {
      line.close();
      network.close();
      server.close();
      server.closeAllConnections();
    },
  };
}
