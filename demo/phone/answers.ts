/** What the native side of one plugin does, by the names that the plugin's script calls. */
export type Service = Record<string, (...args: never[]) => unknown>;

/** Thrown by a service: what the plugin's error callback is given. */
export class Refusal extends Error {
  constructor(readonly answer: unknown) {
    super("The phone refuses.");
  }
}

export type Topic = "token" | "message" | "code" | "network";

/** Returned by a service that goes on telling its news; `first` is known already. */
export class Subscription {
  constructor(
    readonly topic: Topic,
    readonly first?: unknown,
  ) {}
}
