import { isEqual } from "es-toolkit";
import { laidOver } from "./laid-over";
import type { Unread } from "./requests/endpoint";
import { tellLostAnswer } from "./requests/lost-answers";
import { done, type Failure, failureOf, type Outcome, outcomeOf, withReason } from "./requests/outcome";
import { RequestFailure } from "./requests/RequestFailure";

export interface Edit<Stored extends object, Draft extends object> {
  /** The record as the user has seen it. */
  read: Stored;
  /** What the user has made of its draft. */
  draft: Draft;
  draftOf(stored: Stored): Draft;
  /** Reads the record again. */
  ask(): Promise<Stored>;
  /**
   * What was agreed as a whole, in words: a price holds for its time. Who changes one of these has seen the
   * others, so it isn't laid over what somebody else has changed among them.
   */
  together?(draft: Draft): Record<string, string>;
}

interface Saved<Stored, Draft> {
  /** What the platform has said to it. */
  answer: object;
  /** The record as it was stored right before. */
  now: Stored;
  /** What was laid over it. */
  draft: Draft;
}

/** Nothing was sent: somebody else has changed what belongs together with the user's own changes. */
interface Overtaken<Stored> extends Failure {
  newest: Stored;
}

/** What a change is made of, read right before it. Without that nothing is saved, and the record may be gone. */
export async function readToSave<Stored>(reading: Promise<Stored>): Promise<Stored> {
  const outcome = await reading.then(done, failureOf);
  if (outcome.kind === "done") return outcome.reply;
  tellLostAnswer();
  throw new RequestFailure(outcome.kind, withReason("Nothing was saved.", outcome));
}

/** Drafts that were sent from a reading without an answer: they may be stored, and the user may have thought better of them. */
const unanswered = new WeakMap<object, object[]>();

/** What others have changed of it, where the user has changed something of it, too. */
function clashIn<Stored extends object, Draft extends object>(
  { draft, together = () => ({}) }: Edit<Stored, Draft>,
  newest: Draft,
  seen: Draft[],
): string[] {
  const [mine, theirs] = [together(draft), together(newest)];
  const [before = {}, ...sent] = seen.map(together);
  const isKnown = [before, mine, ...sent].some((one) => isEqual(one, theirs));
  if (isKnown || isEqual(mine, before)) return [];
  return Object.entries(theirs).flatMap(([name, text]) => (text === before[name] ? [] : `${name}: ${text}`));
}

/**
 * Changes only what the user has changed. Forms stay open for long, and a save replaces the whole record: so it is
 * read again, and the user's changes are laid over what others have stored meanwhile. `endIfLeft` is called right
 * before sending: a save that hung while it read, and was given up, must not overwrite a later one.
 */
export async function saveOver<Stored extends object, Draft extends object>(
  edit: Edit<Stored, Draft>,
  send: (draft: Draft, now: Stored) => Promise<object>,
  endIfLeft: () => void,
): Promise<Outcome<Saved<Stored, Draft>> | Overtaken<Stored>> {
  const { read, draft, draftOf, ask } = edit;
  const asked = await readToSave(ask()).then(done, failureOf);
  if (asked.kind !== "done") return asked;
  const now = asked.reply;
  const sent = (unanswered.get(read) ?? []) as Draft[];
  const seen = [draftOf(read), ...sent];
  const newest = draftOf(now);
  const clash = clashIn(edit, newest, seen);
  if (clash.length > 0) {
    const why =
      sent.length > 0
        ? "Nothing was sent again: this has changed since, maybe by your first attempt."
        : "Nothing was saved yet: somebody else has changed this meanwhile.";
    return { kind: "failed", message: `${why} ${clash.join(", ")}`, newest: now };
  }
  const whole = seen.reduce((record, before) => laidOver(record, before, draft), newest);
  endIfLeft();
  const outcome = await outcomeOf(send(whole, now) as Promise<Unread<object>>);
  if (outcome.kind === "done") return done({ answer: outcome.reply, now, draft: whole });
  if (outcome.mayBeDone) unanswered.set(read, [...sent, draft]);
  return outcome;
}
