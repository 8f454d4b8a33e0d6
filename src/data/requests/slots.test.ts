import { expect, it } from "vitest";
import { RequestSlots } from "./slots";

it("only the latest claim of a slot holds, and none after the page closed", () => {
  const requests = new RequestSlots();
  const [first, other, second] = ["panel", "events", "panel"].map((slot) => requests.claim(slot));
  expect([first!(), other!(), second!()]).toEqual([false, true, true]);
  requests.close();
  expect([other!(), second!()]).toEqual([false, false]);
  expect(requests.claim("panel")()).toBe(true);
});
