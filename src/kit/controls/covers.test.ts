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

test("a partner who closes what is open at one customer doesn't come to another one's list", async () => {
  goTo("/customers/things/list?client_id=8");
  goTo("/customers/things/9/edit?client_id=8");
  expect(returnTo("/customers/things/list?client_id=7")).toBe(false);
  expect(returnTo("/customers/things/list?client_id=8")).toBe(true);
  await vi.waitFor(() => expect(window.location.hash).toBe("#/customers/things/list?client_id=8"));
});
