import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { Thing } from "@/data/records";
import { lastDays } from "@/data/time";
import { CustomReportChooser } from "./CustomReportForm";
import { periodOf } from "./period";
import { changeValues, recordOfValues, usualValues } from "./report-form";

const parameters = [
  { key: "rpm", allowed_visualizations: ["average"] },
  { key: "fuel", allowed_visualizations: ["average", "cumulative"] },
];
const things = [{ id: 7, name: "Compressor 7", parameters } as Thing];

test.each([
  [[7], 1],
  [[], 0],
])("the chooser opened with the things %j is submitted %i times, unchanged", (ids, times) => {
  const onApply = vi.fn((_selection: unknown) => {});
  const selection = { ids, range: lastDays(30), choice: undefined };
  const props = { things, selection, period: periodOf(undefined), onApply, onCancel: () => {} };
  render(<CustomReportChooser isOpen {...props} />);
  fireEvent.click(screen.getByText("Submit"));
  expect(onApply.mock.calls).toEqual(Array.from({ length: times }, () => [selection]));
});

test("totals have only a grid and their own parameters; another category has no things yet", () => {
  const chosen = changeValues(things, usualValues, { selected_things: [7] });
  expect(chosen.params_selected).toEqual(["rpm", "fuel"]);
  expect(recordOfValues(things, changeValues(things, chosen, { data_type: "cumulative" }))).toMatchObject({
    view_type_value: ["grid"],
    selected_parameters: [parameters[1]],
    select_all_check: true,
  });
  expect(changeValues(things, chosen, { tree_value: 18 })).toMatchObject({
    selected_things: [],
    params_selected: [],
  });
});
