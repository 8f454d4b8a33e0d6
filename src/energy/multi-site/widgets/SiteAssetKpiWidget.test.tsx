/*
 * Mounts the widget under fake timers and checks that it loads again after an hour without any
 * action by the user.
 */
import { act, render } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { SiteAssetKpiWidget } from "./SiteAssetKpiWidget";

afterEach(() => vi.useRealTimers());

test("the figures of a dashboard that stays open are renewed every hour", async () => {
  // At noon, as a new day would ask for them, too.
  vi.useFakeTimers({ now: Date.parse("2026-03-10T12:00") });
  let energy = 0;
  render(
    <SiteAssetKpiWidget
      title="Energy Assets"
      subTitle=""
      load={async () => (energy += 10)}
      tilesOf={(value) => [{ key: "energy", title: "Energy", value: String(value), unit: "kWh" }]}
    />,
  );
  const tiles = [];
  // The steps add up to 0, 3,500,000 and 3,600,000 ms: the second is still short of the hour, and
  // the third reaches it and brings the second load.
  for (const later of [0, 3_500_000, 100_000]) {
    await act(() => vi.advanceTimersByTimeAsync(later));
    tiles.push(...textsOf(".site-ds-tiles"));
  }
  expect(tiles).toEqual(["Energy10 kWh", "Energy10 kWh", "Energy20 kWh"]);
});
