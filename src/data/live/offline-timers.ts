/** Browser timers count in 32 bits; a longer wait is done in steps. */
const LONGEST_WAIT = 2 ** 31 - 1;

/**
 * Tells when the data of things has grown too old. However many things there are, one browser
 * timer waits for the first of them: a thing that reports again in time only gets a later entry.
 */
export class OfflineTimers {
  private readonly dueAt = new Map<number, number>();
  private timer: ReturnType<typeof setTimeout> | undefined;
  private firesAt = Infinity;
  private isClosed = false;

  constructor(private readonly onDue: (thing_ids: number[]) => void) {}

  /** Whether the thing's time is still running. */
  has(thing_id: number): boolean {
    return this.dueAt.has(thing_id);
  }

  /** Starts the thing's time anew; `at` is in milliseconds. */
  set(thing_id: number, at: number): void {
    this.dueAt.set(thing_id, at);
    if (at < this.firesAt) this.wait(at);
  }

  delete(thing_id: number): void {
    this.dueAt.delete(thing_id);
  }

  clear(): void {
    this.dueAt.clear();
    clearTimeout(this.timer);
    this.firesAt = Infinity;
  }

  /** From now on it still knows whose time is running, but tells nobody. */
  close(): void {
    this.clear();
    this.isClosed = true;
  }

  private wait(at: number): void {
    if (this.isClosed) return;
    clearTimeout(this.timer);
    this.firesAt = at;
    this.timer = setTimeout(this.check, Math.min(Math.max(at - Date.now(), 0), LONGEST_WAIT));
  }

  private readonly check = () => {
    const now = Date.now();
    const due: number[] = [];
    let next = Infinity;
    for (const [thing_id, at] of this.dueAt) {
      if (at <= now) due.push(thing_id);
      else next = Math.min(next, at);
    }
    for (const thing_id of due) this.dueAt.delete(thing_id);
    this.firesAt = Infinity;
    if (next < Infinity) this.wait(next);
    if (due.length > 0) this.onDue(due);
  };
}
