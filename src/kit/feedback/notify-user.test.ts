import { beforeEach, expect, test, vi } from "vitest";
import type { Outcome } from "@/data/requests/outcome";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { AntMessage } from "./AntMessage";
import { firstFailureTeller, notifyUser } from "./notify-user";
import { openNotification } from "./open-notification";

vi.mock("./AntMessage");
vi.mock("./open-notification");
beforeEach(() => void vi.clearAllMocks());

test.each([
  ["a phone", 390, undefined, AntMessage],
  ["a desk", 1440, undefined, openNotification],
  ["a phone, always in the corner", 390, "corner", openNotification],
  ["a desk, always by a toast", 1440, "toast", AntMessage],
] as const)("tells the user on %s", (_, width, place, teller) => {
  vi.stubGlobal("innerWidth", width);
  notifyUser("warning", "Late", place);
  expect(teller).toHaveBeenCalledExactlyOnceWith("warning", "Late");
  expect(vi.mocked(AntMessage).mock.calls.length + vi.mocked(openNotification).mock.calls.length).toBe(1);
});

test("only a failure without a reason is said to be one", () => {
  notifyUser("success", "", "toast");
  notifyUser("error", "", "toast");
  expect(vi.mocked(AntMessage).mock.calls.map(([, text]) => text || "")).toEqual(["", UNABLE_TO_LOAD]);
});

const lost: Outcome<unknown> = { kind: "failed", message: "No network" };

test.each<[string, Outcome<unknown>[], string[]]>([
  ["a first load that failed is told once", [lost, lost], ["No network"]],
  ["what only renews a list fails in silence", [{ kind: "done", reply: {} }, lost], []],
])("%s", (_, outcomes, told) => {
  outcomes.forEach(firstFailureTeller());
  expect(vi.mocked(openNotification).mock.calls.map(([, text]) => text)).toEqual(told);
});
