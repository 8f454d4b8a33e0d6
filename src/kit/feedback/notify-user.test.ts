import { beforeEach, expect, test, vi } from "vitest";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { AntMessage } from "./AntMessage";
import { notifyUser } from "./notify-user";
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
