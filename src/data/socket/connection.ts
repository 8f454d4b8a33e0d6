import { io, type Socket } from "socket.io-client";
import { onSignedInAgain } from "../requests/expiry";
import { RequestFailure } from "../requests/RequestFailure";
import { renewEvery } from "../time";
import { noteOutage } from "./outages";
import { readPayload } from "./payload";
import { noteRefusal } from "./refusals";

/**
 * The library comes back by itself after a loss, but not after a server that hung up or refused.
 * A refusal may last for hours: the pauses grow, for the phone's battery.
 */
const RETRY_AFTER = 1000;
const LONGEST_PAUSE = 60_000;
const ANSWER_WITHIN = 20_000;
const LOOKS_EVERY = 20_000;

/**
 * Some networks swallow a WebSocket without a word, and the library goes on to plain requests only after an error.
 * There these come first, also for later connections, until a WebSocket gets through again.
 */
let isSwallowed = false;

export const NOT_SENT = "Not connected to the platform. Please try again in a moment.";
export const NOT_ANSWERED = "The platform didn't answer. Please check the machine before you try again.";

/** Who connects. Asked again for each connection, since a sign-in may be renewed meanwhile. */
export interface ConnectionOptions {
  signIn?: () => object;
  /** For services that read it in the address. */
  query?: () => Record<string, string>;
}

/**
 * One connection to a real-time service; `Received` holds what arrives, by message name. It
 * keeps nothing for later: a message that can't go out now is dropped, since a command for a
 * machine must never run minutes after somebody gave it. "connect" tells of every connection,
 * the first and each later one: the moment to subscribe.
 */
export class Connection<Received extends object = Record<string, unknown>> {
  private readonly socket: Socket;
  private retry: ReturnType<typeof setTimeout> | undefined;
  private pause = RETRY_AFTER;
  /** Settles when all questions are answered. */
  private answers: Promise<unknown> = Promise.resolve();
  private readonly stopFollowing = onSignedInAgain(() => this.comeBackNow());
  /**
   * The library gives up a silent line by a timer, which stands still while a phone sleeps: values from before would
   * pass for live ones. When it is asked, it looks at the clock.
   */
  private readonly stopLooking = renewEvery(LOOKS_EVERY, () => void this.socket.io.engine._hasPingExpired());

  constructor(address: string, { query, signIn }: ConnectionOptions = {}) {
    this.socket = io(address, {
      // Every page has a connection of its own, which ends with the page.
      forceNew: true,
      tryAllTransports: true,
      // The library reads both anew with each attempt.
      get transports() {
        return isSwallowed ? ["polling", "websocket"] : ["websocket", "polling"];
      },
      get query() {
        return query?.();
      },
      auth: signIn && ((tell) => tell(signIn())),
    });
    const { io: line } = this.socket;
    line.on("open", () => line.engine.once("upgrade", () => (isSwallowed = false)));
    this.socket.on("connect_error", () => {
      // A refused WebSocket has led to plain requests already: an attempt that ends in one heard nothing through it.
      if (this.socket.active) isSwallowed = line.engine.transport.name === "websocket";
    });
    this.socket.on("connect", () => {
      this.pause = RETRY_AFTER;
      noteOutage(this, false);
    });
    this.socket.on("disconnect", this.comeBack);
    this.socket.on("connect_error", this.comeBack);
    if (!signIn && !query) return;
    this.socket.on("connect", () => void noteRefusal(false));
    // After a network's failure the library stays active; only the server's own "no" ends that.
    this.socket.on("connect_error", () => this.socket.active || void noteRefusal(true));
  }

  get connected(): boolean {
    return this.socket.connected;
  }

  /** Returns what detaches the handler. */
  on<Name extends keyof Received & string>(
    name: Name | "connect",
    handler: (message: Received[Name] | undefined) => void,
  ): () => void {
    const receive = (payload?: unknown) => handler(readPayload(payload));
    this.socket.on(name as string, receive);
    return () => this.socket.off(name as string, receive);
  }

  /** Payloads travel as JSON text. Tells whether the message went out. */
  emit(name: string, payload?: object): boolean {
    if (!this.connected) return false;
    this.socket.emit(name, ...textOf(payload));
    return this.forgetUnsent();
  }

  /** For messages that are answered. Rejects with a text for the user: at once when nothing was sent. */
  ask<Answer>(name: string, payload: object): Promise<Answer | undefined> {
    const answered = new Promise<Answer | undefined>((resolve, reject) => {
      if (!this.connected) return reject(new RequestFailure("failed", NOT_SENT));
      this.socket
        .timeout(ANSWER_WITHIN)
        .emit(name, ...textOf(payload), (failure: unknown, answer: unknown) => {
          if (!failure) return resolve(readPayload<Answer>(answer));
          reject(new RequestFailure("failed", NOT_ANSWERED));
          this.renew();
        });
      if (!this.forgetUnsent()) reject(new RequestFailure("failed", NOT_SENT));
    });
    this.answers = Promise.allSettled([this.answers, answered]);
    return answered;
  }

  /** Gives up a line that has fallen silent, with whatever still waits in it. A new one follows by itself. */
  renew(): void {
    // While the library comes back by itself, this would stop it.
    if (this.connected) this.socket.disconnect();
  }

  /** Nothing is heard any more but the answers that are due: who gave a command and left still learns of it. */
  close(): void {
    clearTimeout(this.retry);
    this.stopFollowing();
    this.stopLooking();
    this.socket.off();
    void this.answers.then(() => this.socket.disconnect());
    noteOutage(this, false);
  }

  /** A phone that just woke up can hold a dead connection for a living one: then the library queues. */
  private forgetUnsent(): boolean {
    return this.socket.sendBuffer.splice(0).length === 0;
  }

  private readonly comeBack = () => {
    noteOutage(this, true);
    if (this.socket.active) return;
    clearTimeout(this.retry);
    this.retry = setTimeout(() => this.socket.connect(), this.pause);
    this.pause = Math.min(this.pause * 2, LONGEST_PAUSE);
  };

  private comeBackNow() {
    this.pause = RETRY_AFTER;
    if (this.socket.active) return;
    clearTimeout(this.retry);
    this.socket.connect();
  }
}

const textOf = (payload?: object) => (payload ? [JSON.stringify(payload)] : []);
