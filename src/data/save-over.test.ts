import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { laidOver } from "./laid-over";
import type { Outcome } from "./requests/outcome";
import { onLostAnswer } from "./requests/lost-answers";
import { RequestFailure } from "./requests/RequestFailure";
import { saveOver } from "./save-over";

test.each<[string, unknown, unknown, unknown, unknown]>([
  [
    "what wasn't touched stays as others have stored it",
    { a: 1, b: 2 },
    { a: 1, b: 3 },
    { a: 2 },
    { a: 2, b: 3 },
  ],
  ["where both changed a field, the later save holds", { a: 1 }, { a: 2 }, { a: 3 }, { a: 3 }],
  [
    "records lie in records",
    { a: { x: 1, y: 1 } },
    { a: { x: 1, y: 2 } },
    { a: { x: 2, y: 1 } },
    { a: { x: 2, y: 2 } },
  ],
  ["a list goes by what was added and taken out", { a: [1, 2] }, { a: [2, 3] }, { a: [1, 4] }, { a: [3, 4] }],
  [
    "its records go by their ids",
    [{ application_id: 1, plan: 1 }, { application_id: 2 }],
    [{ application_id: 1, plan: 1, users: 5 }, { application_id: 3 }],
    [{ application_id: 1, plan: 2 }],
    [{ application_id: 1, plan: 2, users: 5 }, { application_id: 3 }],
  ],
  [
    "a list without names is taken as it was entered",
    { a: [0, 0] },
    { a: [0, 1] },
    { a: [2, 0] },
    { a: [2, 0] },
  ],
  ["a choice of all is one value", { a: "*" }, { a: [1] }, { a: [2, 3] }, { a: [2, 3] }],
  ["blanks around an entry are not stored", { a: "x" }, { a: "x" }, { a: " y " }, { a: "y" }],
])("%s", (_, before, now, after, whole) => {
  const entered = Array.isArray(before) ? after : { ...(before as object), ...(after as object) };
  expect(laidOver(now, before, entered)).toEqual(whole);
});

interface Order {
  note: string;
  end: number;
  price: number;
}
const order = { note: "", end: 17, price: 240 };

/** A stored order whose form was opened on `read`, and what a save of `draft` makes of it. */
function opened(stored: Order) {
  const place = { stored, answers: true };
  const read = { ...stored };
  const send = vi.fn(async (draft: Order) => {
    place.stored = draft;
    if (!place.answers) throw new RequestFailure("failed", "No answer came.", true);
    return { status: "success" };
  });
  const save = (changes: Partial<Order>, seen = read, endIfLeft: () => void = noop) =>
    saveOver(
      {
        read: seen,
        draft: { ...seen, ...changes },
        draftOf: (record: Order) => record,
        ask: async () => place.stored,
        together: ({ end, price }) => ({ End: String(end), Price: String(price) }),
      },
      send,
      endIfLeft,
    );
  return { place, send, save };
}

test("what belongs together is not laid over each other: nothing is sent, and the user reads what has changed", async () => {
  const { place, send, save } = opened(order);
  place.stored = { ...order, price: 300 };
  const outcome = (await save({ end: 24 })) as Outcome<unknown> & { newest: Order; message: string };
  expect(outcome.message).toMatch(/changed this meanwhile. Price: 300$/);
  expect(send).not.toHaveBeenCalled();
  // The form goes on from there.
  await save({ end: 24 }, outcome.newest);
  expect(place.stored).toEqual({ note: "", end: 24, price: 300 });
  // What belongs to nothing hurts nobody.
  await save({ note: "Gate 2" });
  expect(place.stored).toEqual({ note: "Gate 2", end: 24, price: 300 });
});

test("after a lost answer the own change is no one else's, and can be taken back", async () => {
  const { place, save } = opened(order);
  place.answers = false;
  expect(await save({ end: 24, note: "Gate 2" })).toMatchObject({ mayBeDone: true });
  place.answers = true;
  expect(await save({ end: 31 })).toMatchObject({ kind: "done" });
  expect(place.stored).toEqual({ ...order, end: 31 });
});

test("what a lost answer may have changed among the others is told before anything is sent again", async () => {
  const { place, send, save } = opened(order);
  place.answers = false;
  await save({ price: 250 });
  // As an adjustment does, it had another effect than the draft says.
  place.stored = { ...order, end: 20 };
  expect(await save({ price: 250 })).toMatchObject({
    message: expect.stringMatching(/first attempt. End: 20$/),
  });
  expect(send).toHaveBeenCalledTimes(1);
});

test("nothing is sent for who has left, nor over a record that could not be read", async () => {
  const { send, save } = opened(order);
  const left = new RequestFailure("failed", "Left");
  await expect(
    save({ end: 24 }, undefined, () => {
      throw left;
    }),
  ).rejects.toBe(left);
  const edit = { read: order, draft: order, draftOf: (record: Order) => record };
  const renewed = vi.fn();
  const stop = onLostAnswer(renewed);
  const ask = () => Promise.reject<Order>(new RequestFailure("failed", "This order could not be found."));
  expect(await saveOver({ ...edit, ask }, send, noop)).toMatchObject({
    message: "Nothing was saved. This order could not be found.",
  });
  stop();
  // The page may still offer what is gone.
  expect(renewed).toHaveBeenCalledOnce();
  expect(send).not.toHaveBeenCalled();
});
