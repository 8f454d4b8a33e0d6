import { render, screen } from "@testing-library/react";
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { setUserZone, userZone } from "@/data/time";
import { press } from "@/kit/fake-user";
import type { AppMenuFrame } from "./AppMenuFrame";
import SignedInFrame from "./SignedInFrame";

vi.mock("./AppMenuFrame", () => ({
  AppMenuFrame: (frame: AppMenuFrame["props"]) => (
    <>
      <button type="button" onClick={() => frame.onPreferences({ timezone: "Asia/Dubai" })}>
        Save preferences
      </button>
      <button type="button" onClick={frame.handleUserNotificationClick}>
        Bell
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
vi.mock("../notifications/UserNotificationDrawer", () => ({ default: () => "The notifications" }));

test("an open page begins anew with the preferences that were changed, and the bell opens the notifications", async () => {
  setUserZone("Asia/Kolkata");
  const root = {
    ...{ access: {}, routes: [], pageProps: {}, location: { pathname: "/" } },
    changePreferences: ({ timezone }: { timezone: string }) => setUserZone(timezone),
  };
  render(<SignedInFrame {...(root as unknown as SignedInFrame["props"])} />);
  expect(screen.getByRole("status").textContent).toBe("Asia/Kolkata");
  await press("Save preferences");
  expect(screen.getByRole("status").textContent).toBe("Asia/Dubai");
  expect(screen.queryByText("The notifications")).toBeNull();
  await press("Bell");
  await screen.findByText("The notifications");
  setUserZone();
});
