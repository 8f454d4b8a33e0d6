import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { periodOf } from "../../framework/period";
import { sampleThing } from "../../framework/samples";
import { firstChoice, type ViolationChoice } from "./choice";
import { ViolationReportFilterModal } from "./ViolationReportFilterModal";

vi.mock("../../framework/ReportFilterDrawer", () => ({
  RangeField: ({ range, onChange }: { range: string; onChange(range: string): void }) => (
    <>
      <output>{range}</output>
      <button onClick={() => onChange("Yesterday")}>Other days</button>
    </>
  ),
  ThingsField: ({ ids, onChange }: { ids: number[]; onChange(ids: number[]): void }) => (
    <>
      <output>{ids.join()}</output>
      <button onClick={() => onChange([1, 2])}>Both</button>
      <button onClick={() => onChange([])}>None</button>
    </>
  ),
}));

const [so2, nox, ph] = ["so2", "nox", "ph"].map((key) => ({ label: key, value: key }));

test("days, levels and parameters are chosen for all things or for each, and other things begin with all of theirs", () => {
  const things = [sampleThing(1, ["so2", "nox"]), sampleThing(2, ["so2", "ph"])];
  const onApply = vi.fn<(selection: { ids: number[]; choice: ViolationChoice }) => void>();
  render(
    <ViolationReportFilterModal
      isOpen
      things={things}
      selection={{ ids: [1], range: "Last 30 Days", choice: firstChoice([things[0]!]) }}
      period={periodOf(undefined)}
      onApply={onApply}
      onCancel={() => {}}
    />,
  );
  const press = (...names: string[]) => names.forEach((name) => fireEvent.click(screen.getByText(name)));
  const applied = () => {
    press("Apply");
    return onApply.mock.lastCall?.[0];
  };

  const shown = () => textsOf("output");
  expect(shown()).toEqual(["1", "Last 30 Days"]);
  press("so2", "Both", "Other days", "Warning", "ph");
  expect(shown()).toEqual(["1,2", "Yesterday"]);
  expect(applied()).toEqual({
    ids: [1, 2],
    range: "Yesterday",
    choice: {
      violation_type: ["Exceedance"],
      param_type_radio: "total",
      tpara: [so2, nox],
      thing_wise_param: { 1: [so2, nox], 2: [so2, ph] },
    },
  });

  press("Select Thing Wise", "nox", "Thing 2", "ph");
  expect(applied()?.choice).toEqual({
    violation_type: ["Exceedance"],
    param_type_radio: "thing_wise",
    tpara: [so2, nox, ph],
    thing_wise_param: { 1: [so2], 2: [so2] },
  });

  press("Exceedance", "Apply");
  expect(onApply).toHaveBeenCalledTimes(2);
  press("Warning", "Select All");
  expect(applied()?.choice).toMatchObject({
    violation_type: ["Warning"],
    thing_wise_param: { 1: [so2], 2: [so2, ph] },
  });

  // Nor is there a report of no things.
  press("None", "Apply");
  expect(onApply).toHaveBeenCalledTimes(3);
});

test("who changes only the days keeps the levels and parameters that were chosen before", () => {
  const things = [sampleThing(1, ["so2", "nox"]), sampleThing(2, ["so2", "ph"])];
  const choice: ViolationChoice = {
    violation_type: ["Warning"],
    param_type_radio: "thing_wise",
    tpara: [so2!, nox!, ph!],
    thing_wise_param: { 1: [nox!], 2: [so2!, ph!] },
  };
  const onApply = vi.fn<(selection: object) => void>();
  const props = { isOpen: true, things, period: periodOf(undefined), onApply, onCancel: () => {} };
  render(
    <ViolationReportFilterModal {...props} selection={{ ids: [1, 2], range: "Last 30 Days", choice }} />,
  );
  expect(textsOf(".ant-checkbox-wrapper-checked")).toEqual(["Warning", "nox"]);
  fireEvent.click(screen.getByText("Other days"));
  fireEvent.click(screen.getByText("Apply"));
  expect(onApply.mock.calls).toEqual([[{ ids: [1, 2], range: "Yesterday", choice }]]);
});
