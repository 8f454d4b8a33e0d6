import type { PlatformSocket } from "./open";

type Handler = (message?: unknown) => void;

/** Stands in for the platform's socket in tests of pages and of what they are made of. */
export class FakeSocket {
  connected = false;
  isClosed = false;
  readonly sent: { name: string; payload?: object }[] = [];
  private readonly handlers = new Map<string, Set<Handler>>();

  on(name: string, handler: Handler): () => void {
    const handlers = this.handlers.get(name) ?? new Set();
    this.handlers.set(name, handlers.add(handler));
    return () => handlers.delete(handler);
  }

  emit(name: string, payload?: object): boolean {
    if (this.connected) this.sent.push({ name, payload });
    return this.connected;
  }

  close(): void {
    this.isClosed = true;
  }

  renew(): void {
    this.drop();
  }

  connect(): void {
    this.connected = true;
    this.receive("connect");
  }

  drop(): void {
    this.connected = false;
  }

  receive(name: string, message?: unknown): void {
    for (const handler of this.handlers.get(name) ?? []) handler(message);
  }

  get asPlatformSocket(): PlatformSocket {
    return this as unknown as PlatformSocket;
  }
}
