import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { PlanDetails } from "@/data/access";
import type { Thing } from "@/data/records";
import { lastDays, readIsoTime } from "@/data/time";
import { reportSelectDefaults } from "@/kit/defaults/report-select-defaults";
import { choose, press } from "@/kit/fake-user";
import { CustomReportChooser, CustomReportForm } from "./CustomReportForm";
import { periodOf } from "./period";
import { changeValues, recordOfValues, usualValues } from "./report-form";
import { ReportGenerateForm } from "./ReportGenerateForm";

afterEach(() => void vi.useRealTimers());

const parameters = [
  { key: "rpm", name: "Speed", allowed_visualizations: ["average"] },
  { key: "fuel", name: "Fuel Level", allowed_visualizations: ["average", "cumulative"] },
];
const things = [{ id: 7, name: "Compressor 7", parameters } as Thing];

test.each([
  [[7], 1],
  [[], 0],
])("the chooser opened with the things %j is submitted %i times, unchanged", (ids, times) => {
  const onApply = vi.fn((_selection: unknown) => {});
  const onCancel = vi.fn(() => {});
  const selection = { ids, range: "Last 30 Days" as const, choice: undefined };
  const props = { things, selection, period: periodOf(undefined), onApply, onCancel };
  render(<CustomReportChooser isOpen {...props} />);
  fireEvent.click(screen.getByText("Close"));
  expect([onCancel.mock.calls.length, onApply.mock.calls.length]).toEqual([1, 0]);
  fireEvent.click(screen.getByText("Submit"));
  expect(onApply.mock.calls).toEqual(Array.from({ length: times }, () => [selection]));
});

test("things that were chosen before the form was closed are forgotten when it is opened again", async () => {
  const onApply = vi.fn<(selection: object) => void>();
  const selection = { ids: [7], range: "Last 30 Days" as const, choice: undefined };
  const props = { selection, period: periodOf(undefined), onApply, onCancel: () => {} };
  const both = [...things, { id: 8, name: "Compressor 8" } as Thing];
  const chooser = (isOpen: boolean) => <CustomReportChooser isOpen={isOpen} things={both} {...props} />;
  const { rerender } = render(chooser(true));
  fireEvent.mouseDown(screen.getByRole("combobox"));
  fireEvent.click(await screen.findByTitle("Compressor 8"));
  for (const isOpen of [false, true]) rerender(chooser(isOpen));
  fireEvent.click(screen.getByText("Submit"));
  expect(onApply.mock.calls).toEqual([[selection]]);
});

test("other things and days are handed to the report, within the months of the plan", async () => {
  vi.useFakeTimers({ now: readIsoTime("2026-05-10T12:00") * 1000, toFake: ["Date"] });
  const onApply = vi.fn((_selection: unknown) => {});
  const plan = { maximum_pre_defined_report_time_aggr_allowed: 1 } as PlanDetails;
  const fleet = [...things, ...[8, 9].map((id) => ({ id, name: `Compressor ${id}` }) as Thing)];
  const selection = { ids: [7], range: lastDays(30), choice: undefined };
  const props = { selection, period: periodOf(plan), onApply, onCancel: () => {} };
  render(<CustomReportChooser isOpen things={fleet} {...props} />);
  fireEvent.mouseDown(screen.getByRole("combobox"));
  fireEvent.click(await screen.findByTitle("Compressor 8"));
  fireEvent.click(screen.getByPlaceholderText("From"));
  const canPick = (day: string) => !screen.getByTitle(day).className.includes("disabled");
  expect(["2026-03-31", "2026-04-01", "2026-05-10", "2026-05-11"].map(canPick)).toEqual([
    false,
    true,
    true,
    false,
  ]);
  fireEvent.click(screen.getByText("Last 7 days"));
  fireEvent.click(screen.getByText("Submit"));
  expect(onApply.mock.calls).toEqual([[{ ...selection, ids: [7, 8], range: lastDays(7) }]]);
});

test("whatever is chosen in the whole form reaches the report", async () => {
  vi.useFakeTimers({ now: readIsoTime("2026-05-10T12:00") * 1000, toFake: ["Date"] });
  const { convertionTypeRadioData: conversion, CategoryTreeSelectData: tree } = reportSelectDefaults;
  const options = [{ title: "Compressor", value: "18", key: "18" }];
  const formData = {
    ...reportSelectDefaults,
    CategoryTreeSelectData: { ...tree, data: { defaultValue: [], options } },
    convertionTypeRadioData: { ...conversion, config: { show: true } },
  };
  const submitModalData = vi.fn<(record: object) => void>();
  const [from_time, upto_time] = lastDays(30);
  render(
    <CustomReportForm
      edit_form_data
      formData={formData}
      all_things_list={[
        { ...things[0]!, category: 18 },
        { ...things[0]!, id: 8, name: "Compressor 8", category: 18 },
        { ...things[0]!, id: 9, name: "Tank 9", category: 71 },
      ]}
      tree_value={18}
      selected_things={[7]}
      params_selected={["rpm", "fuel"]}
      from_time={from_time}
      upto_time={upto_time}
      submitModalData={submitModalData}
      cancelEditModal={() => {}}
    />,
  );
  await choose("Select Device/Machine", "Compressor 8");
  expect(screen.queryByTitle("Tank 9")).toBeNull();
  await choose("Select Interval", "1 Hour");
  await press("Graph");
  await press("Fuel Level");
  await press("Select All");
  await press("Speed");
  await press("NAQI");
  fireEvent.click(screen.getByPlaceholderText("From"));
  await press("Last 7 days");
  await press("Submit");
  const [first, last] = lastDays(7);
  expect(submitModalData.mock.calls).toEqual([
    [
      {
        tree_value: 18,
        selected_things: [7, 8],
        from_time: first,
        upto_time: last,
        data_type: "average",
        interval_data: "3600",
        view_type_value: ["grid"],
        graph_view_type_value: "different",
        graph_visible: false,
        params_selected: ["fuel"],
        selected_parameters: [parameters[1]],
        select_all_check: false,
        convertion_value: "naqi",
      },
    ],
  ]);
});

test.each([
  ["with all that it needs can be downloaded", {}, 1],
  ["without a thing can't be downloaded", { selected_things: [] }, 0],
  ["without a parameter can't be downloaded", { params_selected: [] }, 0],
  ["without days can't be downloaded", { from_time: undefined }, 0],
])("a report %s", (_, changes, downloads) => {
  const [from_time, upto_time] = lastDays(7);
  const chosen = { tree_value: 18, selected_things: [7], params_selected: ["rpm"], from_time, upto_time };
  const openReportModal = vi.fn();
  const submitData = vi.fn();
  const onChange = vi.fn();
  render(
    <ReportGenerateForm
      formData={reportSelectDefaults}
      all_things_list={things}
      values={{ ...usualValues, ...chosen, ...changes }}
      onChange={onChange}
      submitData={() => submitData()}
      openReportModal={openReportModal}
    />,
  );
  fireEvent.click(screen.getByText("Raw"));
  expect(onChange).toHaveBeenCalledExactlyOnceWith({ data_type: "raw" });
  fireEvent.click(screen.getByText("Generate Report"));
  expect(submitData).toHaveBeenCalledOnce();
  fireEvent.click(screen.getByText("Download Report"));
  expect(openReportModal).toHaveBeenCalledTimes(downloads);
});

test("totals have only a grid and their own parameters; another category has no things yet", () => {
  const chosen = changeValues(things, usualValues, { selected_things: [7] });
  expect(chosen.params_selected).toEqual(["rpm", "fuel"]);
  const totals = changeValues(things, chosen, { data_type: "cumulative" });
  expect(recordOfValues(things, totals)).toMatchObject({
    view_type_value: ["grid"],
    selected_parameters: [parameters[1]],
    select_all_check: true,
  });
  expect(changeValues(things, totals, { data_type: "average" })).toEqual(chosen);
  expect(changeValues(things, chosen, { tree_value: 18 })).toMatchObject({
    selected_things: [],
    params_selected: [],
  });
});
