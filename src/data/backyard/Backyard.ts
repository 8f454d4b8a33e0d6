import { RequestFailure } from "../requests/RequestFailure";
import { UNABLE_TO_LOAD } from "../requests/services";
import { clockDifference } from "../time/platform-clock";
import { customerZone, userZone } from "../time/zone";
import type { Reply } from "./answer-with";
import { nextTurn } from "./next-turn";
import { splitOff } from "./parcels";

/**
 * One job on a worker of its own, so that the screen stays quick while it runs. The job's file
 * calls `answerWith` and is named "….worker.ts"; the build finds it when the worker is made here:
 *
 *     new Backyard<typeof dailyReport>(
 *       new Worker(new URL("./dailyReport.worker.ts", import.meta.url), { type: "module" }),
 *       input,
 *     ).answer
 */
export class Backyard<Job extends (input: never) => unknown> {
  /** Rejects when the job fails, when its worker dies, and when it is ended early. */
  readonly answer: Promise<Awaited<ReturnType<Job>>>;
  private end!: (reason: Error) => void;
  private isOver = false;

  constructor(worker: Worker, input: Parameters<Job>[0]) {
    this.answer = new Promise<Awaited<ReturnType<Job>>>((resolve, reject) => {
      this.end = reject;
      worker.onmessage = ({ data }: MessageEvent<Reply<Awaited<ReturnType<Job>>>>) =>
        "answer" in data ? resolve(data.answer) : reject(new Error(data.failure));
      // Without a message its code didn't come; with one the code has failed.
      worker.onerror = ({ message }) =>
        reject(message ? new Error(message) : new RequestFailure("failed", UNABLE_TO_LOAD));
      worker.onmessageerror = () => reject(new Error("The worker's answer could not be read."));
      this.ask(worker, input).catch(reject);
    }).finally(() => {
      this.isOver = true;
      worker.terminate();
    });
  }

  private async ask(worker: Worker, input: unknown) {
    const { rest, parcels } = splitOff(input);
    for (const parcel of parcels) {
      if (this.isOver) return;
      worker.postMessage(parcel);
      await nextTurn();
    }
    const zones = [userZone(), customerZone()];
    worker.postMessage({ input: rest, zones, clockDifference: clockDifference() });
  }

  /** Ends the worker, whatever it is doing. */
  terminate() {
    this.end(new RequestFailure("failed", "The job was ended."));
  }
}
