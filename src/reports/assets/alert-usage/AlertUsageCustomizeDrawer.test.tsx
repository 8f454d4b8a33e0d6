import { render } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { readIsoTime, setUserZone } from "@/data/time";
import { enterDate, press, textsOf } from "@/kit/fake-user";
import type { ReportProps } from "../../framework/definition";
import { sampleContext, sampleThing } from "../../framework/samples";
import { AlertUsageCustomizeDrawer } from "./AlertUsageCustomizeDrawer";
import { thingsAlertUsage } from "./things-usage";
import { lastTwelveMonths } from "./usage-report";
import { UsageBody } from "./UsageBody";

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
  const shown = () => months.map(({ value }) => value);
  expect(shown()).toEqual(["March-2025", "March-2026"]);
  enterDate(months[0]!, "November-2025");
  enterDate(months[1]!, "January-2026");
  expect(shown()).toEqual(["November-2025", "January-2026"]);
  await press("Apply");
  const range = ["2025-11-01T00:00:00Z", "2026-01-31T23:59:59Z"].map((at) => Date.parse(at) / 1000);
  expect(onApply.mock.calls).toEqual([[{ ...selection, range }]]);
});

test("the report of a thing's alerts shows its balance above its months", () => {
  const sms = { opening_balance: 100, subscription: 50, consumption: 130, closing_balance: 20 };
  const usage = [{ thing_id: 1, kpi: { sms }, data: [{ time: readIsoTime("2026-03-01"), sms }] }];
  const context = sampleContext();
  const sections = thingsAlertUsage.build({ media: ["sms"], usage }, [sampleThing(1, [])], context);
  const page = { location: { search: "" } } as ReportProps;
  const texts = { header: "", fileTitle: "", fileName: "" };
  render(<UsageBody {...{ sections, context, page, texts }} section={sections[0]!} />);
  expect(textsOf("h3, tr.ant-table-row")).toEqual([
    "Summary",
    "Closing Balance20",
    "Opening Balance100",
    "New Subscription added50",
    "SMS Usage130",
    "Detailed Data",
    "Mar 202610020130",
  ]);
});
