import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PlanDetails } from "@/data/access";
import { CardLinks } from "./CardLinks";

const some: PlanDetails = { detailed_view: true, reports: { daily_report: true, fault_report: true } };

test.each<[string, PlanDetails | undefined, boolean, string[], forbidden?: string[]]>([
  ["of a plan", some, false, ["detailed-view", "reports/template-reports", "reports/fault-reports"]],
  ["of a plan without reports", { realtime: true, reports: {} }, false, ["real-time"]],
  [
    "of a compressor, which has no dials",
    { ...some, realtime: true },
    true,
    [
      "detailed-view",
      "reports/compressor/daily-reports",
      "reports/compressor/run-reports",
      "reports/fault-reports",
    ],
  ],
  [
    "of a plan, but for those that its user may not see",
    { ...some, realtime: true },
    false,
    ["detailed-view", "reports/template-reports"],
    ["real-time", "reports/fault-reports"],
  ],
])("a card leads to the pages %s", async (_name, plan_description, isCompressor, pages, forbidden = []) => {
  const goTo = vi.fn<(page: string) => void>();
  const canGoTo = (page: string) => !forbidden.includes(page);
  render(<CardLinks {...{ goTo, canGoTo, plan_description, isCompressor }} />);
  for (const button of screen.getAllByRole("button")) await act(async () => fireEvent.click(button));
  for (const item of screen.queryAllByRole("menuitem")) fireEvent.click(item);
  expect(goTo.mock.calls.map(([page]) => page)).toEqual(pages);
});
