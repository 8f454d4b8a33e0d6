import { afterEach, expect, it, vi } from "vitest";
import { sendVerificationOtp } from "../endpoints/session";
import { deactivateThing, getThingInfo } from "../endpoints/things";
import { foundAmong } from "./found";
import { onLostAnswer } from "./lost-answers";
import {
  awaitedAnew,
  failureIn,
  newerOf,
  outcomeOf,
  replyOf,
  settled,
  shareOf,
  withReason,
  type Failure,
} from "./outcome";
import { RequestFailure } from "./RequestFailure";
import { MAY_BE_SAVED } from "./send";
import { UNABLE_TO_LOAD } from "./services";

it.each([
  [{ status: "success", things: [] }, "done", undefined],
  [{ response: { Status: "Success" } }, "done", undefined],
  [{ status: 403, message: "Not yours" }, "refused", "Not yours"],
  [{ response: { status: "403", message: "Not yours" } }, "refused", "Not yours"],
  [{ Status: "Failure", Message: "Wrong code" }, "failed", "Wrong code"],
  [{ status: "failure", message: { code: 7 } }, "failed", UNABLE_TO_LOAD],
  [{ response: {} }, "failed", UNABLE_TO_LOAD],
])("%j is %s", async (reply, kind, message) => {
  expect(await outcomeOf(Promise.resolve(reply))).toMatchObject(message ? { kind, message } : { kind });
});

it("who is refused reads the platform's reason, and the page's own words only where it gives none", async () => {
  const answers = [
    { status: "failure", message: "The serial number is taken." },
    { status: 403, response: { status: "failure", Message: "The order is closed." } },
    { status: "failure", message: "" },
  ];
  const told = answers.map((answer) => settled(replyOf(Promise.resolve(answer), "Couldn't save the item!")));
  expect(await Promise.all(told)).toEqual([
    { kind: "failed", message: "The serial number is taken." },
    { kind: "failed", message: "The order is closed." },
    { kind: "failed", message: "Couldn't save the item!" },
  ]);
});

it("what a reply leaves empty is absent, not null", async () => {
  const reply = { status: "success", events: null, total: 0 };
  expect(await replyOf(Promise.resolve({ response: reply }))).toStrictEqual({ status: "success", total: 0 });
});

afterEach(() => vi.unstubAllGlobals());

it.each([
  ["a request that got no answer is expected", new RequestFailure("failed", "No network"), "No network", 0],
  ["a mistake in a loader reaches the crash log", new TypeError("x is undefined"), UNABLE_TO_LOAD, 1],
])("%s", async (_, error, message, reports) => {
  const reportError = vi.fn();
  vi.stubGlobal("reportError", reportError);
  expect(await settled(Promise.reject(error))).toEqual({ kind: "failed", message });
  expect(reportError).toHaveBeenCalledTimes(reports);
});

it.each([
  [
    "a lost answer to a change",
    deactivateThing,
    () => Promise.reject(new TypeError()),
    MAY_BE_SAVED,
    true,
    1,
  ],
  [
    "a lost answer to a message",
    () => sendVerificationOtp({ email_id: "a@b.example" }, { purpose: "VERIFY_CONTACT" }),
    () => Promise.reject(new TypeError()),
    "No answer came. The message may have been sent all the same.",
    undefined,
    0,
  ],
  [
    "a lost answer to a question",
    getThingInfo,
    () => Promise.reject(new TypeError()),
    UNABLE_TO_LOAD,
    undefined,
    0,
  ],
  [
    "a change refused without words, inside other work",
    async (thing: Parameters<typeof deactivateThing>[0]) => deactivateThing(thing),
    () => Response.json({}),
    "Something Went Wrong.",
    undefined,
    1,
  ],
])("%s says so, and has the screen look again where it may show what is past", async (...row) => {
  const [, ask, answer, message, mayBeDone, looks] = row;
  const look = vi.fn();
  const leave = onLostAnswer(look);
  vi.stubGlobal("fetch", async () => answer());
  const outcome = await outcomeOf(ask({ client_id: 1, application_id: 16, thing_id: 7 }));
  expect(outcome).toEqual({ kind: "failed", message, mayBeDone });
  expect(look).toHaveBeenCalledTimes(looks);
  leave();
});

const refused: Failure = { kind: "refused", message: "Not yours" };
const failed: Failure = { kind: "failed", message: UNABLE_TO_LOAD };

it("tells what another attempt may mend before a refusal, and keeps what is known over a failure", () => {
  const done = { kind: "done", reply: 1 } as const;
  expect([failureIn(refused, done, failed), failureIn(undefined, refused), failureIn(done)]).toEqual([
    failed,
    refused,
    undefined,
  ]);
  expect([newerOf(done, failed), newerOf(refused, failed), newerOf(undefined, done)]).toEqual([
    done,
    failed,
    done,
  ]);
});

it("a part of a page fails with the answer that it shares, and only what has failed is awaited anew", () => {
  const done = { kind: "done", reply: { total: 3 } } as const;
  const totalIn = (outcome?: typeof done | Failure) => shareOf(outcome, ({ total }) => total);
  expect([totalIn(done), totalIn(refused), totalIn()]).toEqual([
    { kind: "done", reply: 3 },
    refused,
    undefined,
  ]);
  expect([done, failed, refused].map(awaitedAnew)).toEqual([done, undefined, undefined]);
});

it("says what is missing, and the platform's reason where it gave one", () => {
  const told = [refused, failed, undefined].map((failure) => withReason("Nothing was saved.", failure));
  expect(told).toEqual(["Nothing was saved. Not yours", "Nothing was saved.", "Nothing was saved."]);
  const orderOf = (id: number) => foundAmong([{ id: 7 }], (order) => order.id === id, "The order");
  expect(orderOf(7)).toEqual({ id: 7 });
  expect(() => orderOf(8)).toThrow("The order could not be found.");
});
