import { dropNulls } from "../lenient";
import type { Opened, Unread } from "./endpoint";
import { tellLostAnswer } from "./lost-answers";
import { RequestFailure } from "./RequestFailure";
import { answersDeed, isToEdit } from "./send";
import { UNABLE_TO_LOAD } from "./services";

/** Why something didn't come; the message is the platform's own where it gave one. */
export type Failure = Pick<RequestFailure, "kind" | "message" | "mayBeDone">;

export type Outcome<Payload> = { kind: "done"; reply: Payload } | Failure;

/** The services of events, faults and runs wrap what they answer. */
type PayloadOf<Answer> = "response" extends keyof Answer ? NonNullable<Answer["response"]> : Answer;

interface ReplyState {
  status?: unknown;
  Status?: unknown;
  message?: unknown;
  Message?: unknown;
  response?: ReplyState | null;
}

/** Whatever was caught, in words that a user may read. A mistake of ours is told to the crash log, too. */
export function failureOf(error: unknown, withoutWords = UNABLE_TO_LOAD): Failure {
  if (error instanceof RequestFailure) {
    const { kind, message, mayBeDone } = error;
    return { kind, message, ...(mayBeDone && { mayBeDone }) };
  }
  globalThis.reportError?.(error);
  return { kind: "failed", message: withoutWords };
}

/** The reply of a request that succeeded; every other rejects. For what loads several things and fails as one. */
export async function replyOf<Answer extends object>(
  request: Promise<Answer | Unread<Answer>>,
  withoutWords?: string,
): Promise<PayloadOf<Answer>> {
  const answer = (await request) as ReplyState;
  const reply = answer.response ?? answer;
  const status = String(reply.status ?? reply.Status).toLowerCase();
  if (status === "success") {
    if (!isToEdit(answer)) dropNulls(reply);
    return reply as PayloadOf<Answer>;
  }
  const words = [reply.message, reply.Message, answer.message].find(
    (text) => typeof text === "string" && text,
  );
  const isDeed = answersDeed(answer);
  const reason = words ?? withoutWords ?? (isDeed ? "Something Went Wrong." : UNABLE_TO_LOAD);
  if (isDeed) tellLostAnswer();
  throw new RequestFailure(status === "403" ? "refused" : "failed", String(reason));
}

/** The answer as it came, for whoever looks by itself whether it is a refusal. */
export const uncheckedReplyOf = <Answer>(request: Promise<Unread<Answer>>) => request as Promise<Answer>;

/** For pieces that are given their work by others: `ask().then(done, failureOf)`. */
export const done = <Value>(reply: Value): Outcome<Value> => ({ kind: "done", reply });

/** How work that may reject has ended. */
export const settled = <Value>(work: Promise<Value> & Opened<Value>): Promise<Outcome<Value>> =>
  work.then(done<Value>, failureOf);

/** How a request has ended. It never rejects. */
export const outcomeOf = <Answer extends object>(request: Promise<Answer | Unread<Answer>>) =>
  replyOf(request).then(done, failureOf);

/** For what a page can do without, and whose failure it tells elsewhere. */
export const replyIn = <Value>(outcome: Outcome<Value> | undefined) =>
  outcome?.kind === "done" ? outcome.reply : undefined;

/** What one part of a page takes from an answer that others share. */
export const shareOf = <Reply, Share>(
  outcome: Outcome<Reply> | undefined,
  pick: (reply: Reply) => Share,
): Outcome<Share> | undefined =>
  outcome?.kind === "done" ? { kind: "done", reply: pick(outcome.reply) } : outcome;

/** The failure to tell of several: one that another attempt may mend goes before a refusal. */
export function failureIn(...outcomes: (Outcome<unknown> | undefined)[]): Failure | undefined {
  const failures = outcomes.filter((outcome) => outcome !== undefined && outcome.kind !== "done");
  return failures.find(({ kind }) => kind === "failed") ?? failures[0];
}

/** What is known already is better than a failure. */
export const newerOf = <Value>(known: Outcome<Value> | undefined, news: Outcome<Value>) =>
  known?.kind === "done" && news.kind !== "done" ? known : news;

/** For another attempt: what has failed is awaited anew. */
export const awaitedAnew = <Value>(outcome: Outcome<Value> | undefined) =>
  outcome?.kind === "done" ? outcome : undefined;

/** What is missing, and why, where the platform said so. */
export const withReason = (missing: string, failure?: Failure) =>
  failure && failure.message !== UNABLE_TO_LOAD ? `${missing} ${failure.message}` : missing;
