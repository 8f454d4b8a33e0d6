import { render } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { enterDate, press } from "@/kit/fake-user";
import { AlertUsageCustomizeDrawer } from "./AlertUsageCustomizeDrawer";
import { lastTwelveMonths } from "./usage-report";

afterEach(() => {
  setUserZone();
  vi.useRealTimers();
});

test("the report of a year's alerts can have other months, each whole, and is always about all things", async () => {
  vi.useFakeTimers({ toFake: ["Date"], now: Date.parse("2026-03-10T10:00Z") });
  setUserZone("UTC");
  const onApply = vi.fn<(selection: object) => void>();
  const selection = { ids: [1, 2], range: lastTwelveMonths.start(), choice: undefined };
  const props = { isOpen: true, things: [], period: lastTwelveMonths, onApply, onCancel: () => {} };
  render(<AlertUsageCustomizeDrawer {...props} selection={selection} />);
  const months = [...document.querySelectorAll<HTMLInputElement>(".report-chooser input")];
  expect(months.map(({ value }) => value)).toEqual(["March-2025", "March-2026"]);
  enterDate(months[0]!, "November-2025");
  enterDate(months[1]!, "January-2026");
  await press("Apply");
  const range = ["2025-11-01T00:00:00Z", "2026-01-31T23:59:59Z"].map((at) => Date.parse(at) / 1000);
  expect(onApply.mock.calls).toEqual([[{ ...selection, range }]]);
});
