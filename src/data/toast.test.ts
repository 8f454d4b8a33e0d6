import { expect, test, vi } from "vitest";
import { AntMessage, showToastsWith } from "./toast";

test("a message before the screen is there waits for it", () => {
  const show = vi.fn();
  AntMessage("error", "Early");
  showToastsWith(show);
  AntMessage("success", "Late");
  showToastsWith(show);
  expect(show.mock.calls).toEqual([
    ["error", "Early"],
    ["success", "Late"],
  ]);
});
