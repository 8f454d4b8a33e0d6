import type { IncomingMessage, Server } from "node:http";
import { setTimeout as wait } from "node:timers/promises";
import { WebSocketServer } from "ws";
import { Refusal, type Service, Subscription, type Topic } from "./answers";

interface NativeSide {
  services: Record<string, Service>;
  /** Milliseconds until a plugin sets to work. */
  delay(): number;
}

/** These only show and hide the web view, or wait for news that `happen` brings. */
const unanswered = new Set(["CoreAndroid", "CordovaSplashScreenPlugin", "LaunchScreen"]);

/** Between the plugins' scripts in the web view (`bridge.js`) and the phone's native side. */
export function openLine(server: Server, { services, delay }: NativeSide) {
  const webViews = new WebSocketServer({
    server,
    // The phone's HTTP client reaches whatever this computer does: no other page may use it.
    verifyClient: ({ origin, req }: { origin: string; req: IncomingMessage }) =>
      origin === `http://${req.headers.host}`,
  });
  const listeners = new Set<{ topic: Topic; hear(news: unknown): void }>();

  async function call(service: string, action: string, args: never[]): Promise<unknown> {
    await wait(delay());
    const run = services[service]?.[action];
    if (run) return run(...args);
    console.error(`The demo phone can't do ${service}.${action}.`);
    throw new Refusal("Invalid action");
  }

  webViews.on("connection", (webView) => {
    webView.on("message", async (message: Buffer) => {
      const [callbackId, service, action, args] = JSON.parse(message.toString());
      if (unanswered.has(service)) return;
      const reply = (isDone: boolean, value: unknown, goesOn = false) =>
        webView.send(JSON.stringify({ callbackId, isDone, value, goesOn }));
      try {
        const value = await call(service, action, args);
        if (!(value instanceof Subscription)) return reply(true, value);
        const listener = { topic: value.topic, hear: (news: unknown) => reply(true, news, true) };
        listeners.add(listener);
        webView.on("close", () => listeners.delete(listener));
        if (value.first !== undefined) listener.hear(value.first);
      } catch (error) {
        if (!(error instanceof Refusal)) console.error(service, action, error);
        reply(false, error instanceof Refusal ? error.answer : "Error");
      }
    });
  });

  return {
    /** To the plugins' scripts that have subscribed to it. */
    tell(topic: Topic, news: unknown) {
      for (const listener of listeners) if (listener.topic === topic) listener.hear(news);
    },
    /** To the web views themselves. */
    happen(event: string) {
      for (const webView of webViews.clients) webView.send(JSON.stringify({ event }));
    },
    close() {
      for (const webView of webViews.clients) webView.terminate();
    },
  };
}
