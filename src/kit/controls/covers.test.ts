import { expect, test, vi } from "vitest";
import { coverPage, followRouter, returnTo, watchBack } from "./covers";

/** What the router does for a link or a choice. */
function goTo(address: string) {
  const { idx = 0 } = (window.history.state ?? {}) as { idx?: number };
  window.history.pushState({ idx: idx + 1 }, "", `#${address}`);
  followRouter();
}

/** Opens a dialog by a press, and closes it by its own button. */
function passDialog() {
  document.body.click();
  coverPage(() => {})();
}

test("who closes a form comes back to its list, over the dialogs and steps that lay between", async () => {
  window.history.replaceState({ idx: 0 }, "", "#/devices/list?filter=make:3");
  watchBack();
  goTo("/devices/7/edit");
  passDialog();
  goTo("/devices/7/sensors");
  passDialog();
  expect(returnTo("/devices/list")).toBe(true);
  await vi.waitFor(() => expect(window.location.hash).toBe("#/devices/list?filter=make:3"));
  // Nobody came here from the customers.
  expect(returnTo("/customers/list")).toBe(false);
});
