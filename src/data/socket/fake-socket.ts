import { channelOfPeriod, SocketMessage } from "./events";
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

const channelOfType: Record<string, string | undefined> = {
  raw: channelOfPeriod[0],
  "1_hr_avg": channelOfPeriod[3600],
  "1_day_avg": channelOfPeriod[86_400],
};

/** For tests of whole pages: like the platform, it sends each connection only what that has subscribed to. */
export class SubscribedSocket extends FakeSocket {
  private readonly topics = new Set<string>();

  override emit(name: string, payload: object = {}): boolean {
    if (!super.emit(name, payload)) return false;
    const { channel_name, station_id, entity_ids = [] } = payload as Record<string, unknown>;
    if (name === SocketMessage.subscribeToChannel) this.topics.add(`${channel_name} ${station_id}`);
    if (name === SocketMessage.subscribeToApplicationEvents) this.topics.add(SocketMessage.newEvent);
    for (const id of entity_ids as unknown[]) this.topics.add(`${SocketMessage.detailsUpdated} ${id}`);
    return true;
  }

  override connect(): void {
    this.topics.clear();
    super.connect();
  }

  override receive(name: string, message: object = {}): void {
    const { thing_id, entity_id, type } = message as Record<string, unknown>;
    const topicOf: Record<string, string | undefined> = {
      [SocketMessage.newData]: `${channelOfType[String(type)]} ${thing_id}`,
      [SocketMessage.newEvent]: SocketMessage.newEvent,
      [SocketMessage.detailsUpdated]: `${SocketMessage.detailsUpdated} ${entity_id}`,
    };
    const topic = topicOf[name];
    if (topic === undefined || this.topics.has(topic)) super.receive(name, message);
  }
}
