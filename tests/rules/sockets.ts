/** Both ends of the platform's sockets without a network: what `socket.io` and `socket.io-client` do for our two sides. */

type Handler = (...args: never[]) => void;
type Next = (refusal?: Error) => void;

/** A message is on its way for a moment. */
const later = (deed: () => void) => void setTimeout(deed, 1);

class Ear {
  private readonly handlers = new Map<string, Set<Handler>>();

  on(name: string, handler: Handler) {
    this.handlers.set(name, (this.handlers.get(name) ?? new Set()).add(handler));
    return this;
  }
  off(name?: string, handler?: Handler) {
    if (name) this.handlers.get(name)?.delete(handler!);
    else this.handlers.clear();
  }
  hear(name: string, ...args: unknown[]) {
    for (const handler of [...(this.handlers.get(name) ?? [])]) handler(...(args as never[]));
  }
}

/** The platform's end of one line. */
class PlatformEnd extends Ear {
  static count = 0;
  readonly id = `line ${++PlatformEnd.count}`;
  readonly data = {};
  constructor(
    private readonly space: Namespace,
    private readonly client: ClientEnd,
    readonly handshake: { auth: object; query: object; headers: { cookie: string } },
  ) {
    super();
    space.join(this.id, this);
  }
  emit(name: string, ...args: unknown[]) {
    later(() => this.client.connected && this.client.hear(name, ...args));
  }
  join(rooms: string | string[]) {
    for (const room of [rooms].flat()) this.space.join(room, this);
  }
  leave(room: string) {
    this.space.leave(room, this);
  }
  to(room: string) {
    return this.space.to(room, this);
  }
}

class Namespace extends Ear {
  readonly adapter = { rooms: new Map<string, Set<PlatformEnd>>() };
  guards: ((socket: PlatformEnd, next: Next) => void)[] = [];

  use(guard: (socket: PlatformEnd, next: Next) => void) {
    this.guards.push(guard);
  }
  join(room: string, end: PlatformEnd) {
    const { rooms } = this.adapter;
    rooms.set(room, (rooms.get(room) ?? new Set()).add(end));
  }
  leave(room: string, end: PlatformEnd) {
    const ends = this.adapter.rooms.get(room);
    ends?.delete(end);
    if (ends?.size === 0) this.adapter.rooms.delete(room);
  }
  /** To all in any of these rooms, but for one. */
  to(rooms: string | string[], except?: PlatformEnd) {
    const names = [rooms].flat();
    return {
      to: (room: string) => this.to([...names, room], except),
      emit: (name: string, ...args: unknown[]) => {
        const ends = new Set(names.flatMap((room) => [...(this.adapter.rooms.get(room) ?? [])]));
        for (const end of ends) if (end !== except) end.emit(name, ...args);
      },
    };
  }
}

const spaces = new Map<string, Namespace>();
const spaceAt = (path: string) => {
  if (!spaces.has(path)) spaces.set(path, new Namespace());
  return spaces.get(path)!;
};

export class Server {
  readonly sockets = spaceAt("/");
  of = spaceAt;
  to = (rooms: string | string[]) => this.sockets.to(rooms);
  use = (guard: (socket: PlatformEnd, next: Next) => void) => this.sockets.use(guard);
  on = (name: string, handler: Handler) => this.sockets.on(name, handler);
}

/** The names of all messages that the application has sent. */
export const messages: string[] = [];

const clients = new Set<ClientEnd>();
let isLineDown = false;

class ClientEnd extends Ear {
  connected = false;
  /** It comes back by itself. */
  active = true;
  readonly sendBuffer: unknown[] = [];
  readonly io = {
    on() {},
    engine: { _hasPingExpired() {}, once() {}, transport: { name: "websocket" } },
  };
  private other?: PlatformEnd;

  constructor(
    private readonly space: Namespace,
    private readonly options: { query?: object; auth?: (tell: (answer: object) => void) => void },
  ) {
    super();
    this.connect();
  }
  connect() {
    clients.add(this);
    this.active = true;
    later(() => {
      if (isLineDown || !this.active || this.connected) return;
      let auth = {};
      this.options.auth?.((answer) => (auth = answer));
      const end = new PlatformEnd(this.space, this, {
        auth,
        query: this.options.query ?? {},
        headers: { cookie: document.cookie },
      });
      let refusal: Error | undefined;
      for (const guard of this.space.guards) guard(end, (error) => (refusal ??= error));
      if (refusal) {
        this.active = false;
        return this.hear("connect_error", refusal);
      }
      this.other = end;
      this.connected = true;
      this.space.hear("connection", end);
      this.hear("connect");
    });
  }
  emit(name: string, ...args: unknown[]) {
    const { other } = this;
    messages.push(name);
    later(() => other?.hear(name, ...args));
  }
  timeout() {
    return {
      emit: (name: string, ...args: unknown[]) => {
        const tell = args.pop() as (failure: unknown, answer: unknown) => void;
        this.emit(name, ...args, (answer: unknown) => later(() => tell(null, answer)));
      },
    };
  }
  lose() {
    const { other } = this;
    if (!other) return;
    this.connected = false;
    this.other = undefined;
    for (const room of this.space.adapter.rooms.keys()) this.space.leave(room, other);
    other.hear("disconnect");
    this.hear("disconnect");
  }
  disconnect() {
    this.active = false;
    clients.delete(this);
    this.lose();
  }
}

export const io = (address: string, options: object) =>
  new ClientEnd(spaceAt(new URL(address, "http://localhost").pathname), options);

/** The phone loses its network; what this returns brings it back. */
export function loseLine() {
  isLineDown = true;
  for (const client of clients) client.lose();
  return () => {
    isLineDown = false;
    for (const client of clients) client.connect();
  };
}
