import { Lifetime } from "../Lifetime";
import { settled, type Outcome } from "../requests/outcome";
import { noteOutage } from "./outages";

/** A phone that has just found its network again fails a few times before it works. */
const RETRY_AFTER = 1000;
const LONGEST_PAUSE = 60_000;

/** What came of asking anew. Only "failed" is worth another try: a refusal stays one. */
export type CaughtUp = Outcome<unknown> | void;

/** Several questions that are asked again together, when one of them has failed. */
export const together = async (questions: readonly Promise<CaughtUp>[]): Promise<CaughtUp> =>
  (await Promise.all(questions)).find((outcome) => outcome?.kind === "failed");

/** Asks anew for what a page has missed while its connection was lost, until there is an answer. */
export class CatchUp {
  private round = new Lifetime();

  /**
   * The question learns whether its answer still counts. A rejection is a failure. Until a vital one
   * is answered, people are told that what they see may be out of date.
   */
  async ask(
    question: (isCurrent: () => boolean) => Promise<CaughtUp> | void,
    isVital = false,
    pause = RETRY_AFTER,
  ): Promise<void> {
    const { round } = this;
    const isCurrent = () => !round.isClosed;
    if (isVital) noteOutage(this, true);
    const outcome = await settled(Promise.resolve(question(isCurrent)));
    if (!isCurrent()) return;
    const { kind } = (outcome.kind === "done" && outcome.reply) || outcome;
    if (kind !== "failed") return isVital ? noteOutage(this, false) : undefined;
    round.later(pause, () => void this.ask(question, isVital, Math.min(pause * 2, LONGEST_PAUSE)));
  }

  /** For the page's end, and for the next connection, which asks all questions itself. */
  stop(): void {
    this.round.close();
    this.round = new Lifetime();
    noteOutage(this, false);
  }
}
