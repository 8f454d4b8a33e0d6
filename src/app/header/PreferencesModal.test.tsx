import { act, cleanup, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { UserPreferences } from "@/data/access";
import { updateUserPreferences } from "@/data/endpoints/session";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { t } from "../texts/t";
import PreferencesModal from "./PreferencesModal";

vi.mock("@/data/endpoints/session");

test("the dialog begins with what holds, saves only what was changed, and stays when that is refused", async () => {
  const [onSaved, close] = [vi.fn(), vi.fn()];
  const ids = { user_id: 7, client_id: 5, application_id: 16 };
  const own = { timezone: "Asia/Dubai", time_format: "12_hr" as const, language: "it" as const };
  const stored = { ...own, map_cluster_view: true };
  const handlers = { t, onSaved, closePreferenceModal: close };
  const open = (user_preferences: UserPreferences) =>
    act(
      async () =>
        void render(<PreferencesModal {...ids} {...handlers} user_preferences={user_preferences} />),
    );
  await open(stored);
  const shown = () => textsOf(".preference-rows .ant-select-content");
  expect(shown()).toEqual([
    expect.stringContaining("Asia/Dubai"),
    expect.stringContaining("12 hours"),
    "Kelvin (K)",
    "Italian",
  ]);

  vi.mocked(updateUserPreferences).mockResolvedValueOnce({ status: "failure", message: "Not now." });
  await choose(/^Temperature Unit/, "Degree Celsius (°C)");
  await choose(/^Language/, "English");
  await press("OK");
  await screen.findByText("Not now.");
  expect([onSaved.mock.calls, close.mock.calls]).toEqual([[], []]);

  vi.mocked(updateUserPreferences).mockResolvedValue({ status: "success" });
  await press("OK");
  expect(vi.mocked(updateUserPreferences).mock.lastCall).toEqual([ids, { unit: "°C", language: "en" }]);
  expect(onSaved.mock.calls).toEqual([[{ ...own, unit: "°C", language: "en" }]]);
  expect(close).toHaveBeenCalledOnce();

  cleanup();
  // The platform may write null for what nobody has chosen.
  await open({ timezone: "Asia/Dubai", unit: null as never, language: null as never });
  expect(shown().slice(1)).toEqual([expect.stringContaining("24 hours"), "Kelvin (K)", "English"]);
  // Saved preferences begin the page anew: who has changed none keeps what is typed there.
  const requests = vi.mocked(updateUserPreferences).mock.calls.length;
  await press("OK");
  expect(close).toHaveBeenCalledTimes(2);
  await choose(/^Language/, "Italian");
  await press("Cancel");
  expect(close).toHaveBeenCalledTimes(3);
  expect([vi.mocked(updateUserPreferences).mock.calls.length, onSaved.mock.calls.length]).toEqual([
    requests,
    1,
  ]);

  cleanup();
  await open(stored);
  await choose(/^Time Format/, "24 hours (18:30)");
  type(/^Time Zone/, "london");
  await choose(/^Time Zone/, "Europe/London");
  await press("OK");
  const clock = { timezone: "Europe/London", time_format: "24_hr" };
  expect(vi.mocked(updateUserPreferences).mock.lastCall).toEqual([ids, clock]);
  expect(onSaved.mock.lastCall).toEqual([{ ...clock, unit: "K", language: "it" }]);
});
