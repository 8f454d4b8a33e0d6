import { expect, test, vi } from "vitest";
import { browserPhone } from "./browser";

test("what leads out opens beside the application, which stays as it is", () => {
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  browserPhone.openOutside("https://maps.test/?daddr=12.9,77.5");
  expect(open.mock.calls).toEqual([["https://maps.test/?daddr=12.9,77.5", "_blank", "noopener"]]);
});

test("a file is downloaded under its own name, and can still be read a while later", async () => {
  vi.useFakeTimers();
  const end = vi.fn();
  URL.revokeObjectURL = end;
  const file = new Blob(["Name,Fuel"]);
  URL.createObjectURL = (given) => (given === file ? "blob:report" : "");
  const pressed = vi.fn();
  document.addEventListener("click", ({ target }) => {
    const { href, download } = target as HTMLAnchorElement;
    pressed(href, download);
  });
  expect(await browserPhone.saveFile("Runs, March.csv", file)).toBe("offered");
  expect(pressed.mock.calls).toEqual([["blob:report", "Runs, March.csv"]]);
  vi.advanceTimersByTime(10_000);
  expect(end).not.toHaveBeenCalled();
  vi.useRealTimers();
});
