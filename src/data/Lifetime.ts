/**
 * What a page starts and has to end with it. A page makes a new one each time it mounts, and keeps it
 * in a constant while it waits for an answer: after `close` nothing fires.
 */
export class Lifetime {
  isClosed = false;
  private readonly oneShots = new Set<ReturnType<typeof setTimeout>>();

  /** Runs the action once, unless it is closed by then. */
  later(milliseconds: number, action: () => void): void {
    if (this.isClosed) return;
    const oneShot = setTimeout(() => {
      this.oneShots.delete(oneShot);
      action();
    }, milliseconds);
    this.oneShots.add(oneShot);
  }

  close(): void {
    this.isClosed = true;
    for (const oneShot of this.oneShots) clearTimeout(oneShot);
  }
}
