import { type Outcome, settled } from "./outcome";
import { UNABLE_TO_LOAD } from "./services";

/** How a save has ended. One that nothing answered may have arrived all the same. */
export async function outcomeOfSave<Value>(work: Promise<Value>): Promise<Outcome<Value>> {
  const outcome = await settled(work);
  return outcome.kind === "failed" && outcome.message === UNABLE_TO_LOAD
    ? { kind: "failed", message: "Something Went Wrong. Your changes may not have been saved." }
    : outcome;
}
