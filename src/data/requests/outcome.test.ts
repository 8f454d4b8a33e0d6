import { expect, it } from "vitest";
import { outcomeOf } from "./outcome";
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

it("a request that got no answer has failed", async () => {
  expect(await outcomeOf(Promise.reject(UNABLE_TO_LOAD))).toEqual({
    kind: "failed",
    message: UNABLE_TO_LOAD,
  });
});
