import { render, screen } from "@testing-library/react";
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { removeStorageItem, setStorageItem } from "@/data/storage";
import { setUserZone, userZone } from "@/data/time";
import { press } from "@/kit/fake-user";
import type { AppMenuFrame } from "./AppMenuFrame";
import SignedInFrame from "./SignedInFrame";

/** What is chosen in the preferences, one time after the other. */
const zones = ["Asia/Dubai", "Europe/London"];
vi.mock("./AppMenuFrame", () => ({
  AppMenuFrame: (frame: AppMenuFrame["props"]) => (
    <>
      <button type="button" onClick={() => frame.onPreferences({ timezone: zones.shift() })}>
        Save preferences
      </button>
      <button type="button" onClick={frame.handleUserNotificationClick}>
        Bell
      </button>
      <button type="button" onClick={frame.handleUserNotificationDrawerClose}>
        Another page
      </button>
      {frame.children}
    </>
  ),
}));
vi.mock("./CurrentPage", () => ({
  CurrentPage: function Page() {
    const [zone] = useState(userZone);
    return <output>{zone}</output>;
  },
}));
vi.mock("../notifications/UserNotificationDrawer", () => ({
  default: (drawer: { clientId: string; handleAppNotificationClose(): void }) => (
    <button type="button" onClick={drawer.handleAppNotificationClose}>
      Notifications of {drawer.clientId}
    </button>
  ),
}));

test("an open page begins anew with the preferences that were changed, and the bell opens the notifications until they are closed or left", async () => {
  setUserZone("Asia/Kolkata");
  setStorageItem("Client-Id", "77");
  const root = {
    ...{ access: { client_id: 5, vendor_id: 9 }, routes: [], pageProps: {}, location: { pathname: "/" } },
    changePreferences: ({ timezone }: { timezone: string }) => setUserZone(timezone),
  };
  render(<SignedInFrame {...(root as unknown as SignedInFrame["props"])} />);
  expect(screen.getByRole("status").textContent).toBe("Asia/Kolkata");
  for (const zone of ["Asia/Dubai", "Europe/London"]) {
    await press("Save preferences");
    expect(screen.getByRole("status").textContent).toBe(zone);
  }
  expect(screen.queryByText("Notifications of 77")).toBeNull();
  // Another window has signed somebody else in.
  setStorageItem("Client-Id", "78");
  for (const way of ["Notifications of 77", "Another page"]) {
    await press("Bell");
    await screen.findByText("Notifications of 77");
    await press(way);
    expect(screen.queryByText("Notifications of 77")).toBeNull();
  }
  removeStorageItem("Client-Id");
  setUserZone();
});
