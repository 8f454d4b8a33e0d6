import { cleanup, fireEvent, render, screen, within } from "@testing-library/react";
import { range } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Thing } from "@/data/records";
import { readIsoTime } from "@/data/time";
import { choose, press, textsOf } from "@/kit/fake-user";
import { CustomReportBuilderForm, ScopeForm } from "./CustomReportBuilderForm";
import type { ReportProps } from "../framework/definition";
import { firstDraft } from "./draft";
import { ParameterField } from "./ParameterField";
import { CUSTOM } from "./time-ranges";

beforeEach(() => void vi.stubGlobal("innerWidth", 1440));
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const parameters = [
  ...range(1, 9).map((phase) => ({ key: `v${phase}`, name: `Voltage ${phase}` })),
  { key: "coolant", name: "Coolant Temp" },
  { key: "oil", name: "Oil <sub>temp</sub>" },
].map((parameter) => ({ ...parameter, allowed_visualizations: ["average"] }));
const things = [{ id: 7, name: "Set", category: 18, parameters } as Thing];
const catalogue = { things, things_categories: [], applicationThings: [] };

const boxesIn = (place: Element) => [...place.querySelectorAll<HTMLInputElement>("input[type=checkbox]")];

test("all parameters are searched and unticked behind the first eight, and count once that is confirmed", async () => {
  const onChange = vi.fn<(changes: object) => void>();
  const { container } = render(
    <ParameterField catalogue={catalogue} draft={firstDraft(catalogue)} onChange={onChange} />,
  );
  // "Select all" is one more.
  expect(boxesIn(container)).toHaveLength(9);
  const openPicker = async () => {
    fireEvent.click(screen.getByText("Show more >"));
    return screen.findByRole("dialog", { hidden: true });
  };

  const isOpen = () => document.querySelector(".ant-drawer-open") !== null;
  const left = await openPicker();
  expect(isOpen()).toBe(true);
  fireEvent.click(within(left).getByText("Coolant Temp"));
  fireEvent.click(within(left).getByLabelText("Close"));
  expect(isOpen()).toBe(false);
  expect(onChange).not.toHaveBeenCalled();

  const picker = await openPicker();
  const shown = within(picker);
  fireEvent.change(shown.getByLabelText("Search here"), { target: { value: "TEMP" } });
  shown.getByText("Showing 2 parameters out of 10 parameters for Keyword 'TEMP'");
  expect(boxesIn(picker).map(({ checked }) => checked)).toEqual([true, true]);
  // The second press on "Oil temp" ticks it again.
  for (const name of ["Coolant Temp", "Oil temp", "Oil temp"]) fireEvent.click(shown.getByText(name));
  shown.getByText("Selected Parameters: 9");
  fireEvent.click(shown.getByText("Ok"));
  const others = parameters.map(({ key }) => key).filter((key) => key !== "coolant");
  expect(isOpen()).toBe(false);
  expect(onChange.mock.calls.splice(0)).toEqual([[{ tpara: others }]]);

  // All at once are unticked, and then a few chosen.
  const again = within(await openPicker());
  for (const name of ["Select all", "Voltage 2"]) fireEvent.click(again.getByText(name));
  again.getByText("Selected Parameters: 1");
  fireEvent.click(again.getByText("Ok"));
  expect(onChange.mock.calls).toEqual([[{ tpara: ["v2"] }]]);
});

test("where each thing has parameters of its own, a tick is for the one that is open", async () => {
  const pump = { ...things[0]!, id: 9, name: "Pump", parameters: parameters.slice(0, 2) };
  const both = { ...catalogue, things: [...things, pump] };
  const draft = { ...firstDraft(both), param_type_radio: "thing_wise" as const, device_id_list: [7, 9] };
  const onChange = vi.fn<(changes: object) => void>();
  render(<ParameterField catalogue={both} draft={draft} onChange={onChange} />);
  await press("Pump");
  expect(screen.queryByText("Voltage 3")).toBeNull();
  await press("Voltage 2");
  const all = parameters.map(({ key }) => key);
  expect(onChange.mock.calls).toEqual([[{ thing_wise_param_selection: { 7: all, 9: ["v1"] } }]]);
});

test.each([
  ["a station for air may reach back five years", 22, true],
  ["a generator only as far as the plan", 18, false],
])("the report of %s", (_, category, isOffered) => {
  vi.useFakeTimers({ now: readIsoTime("2026-03-10T12:00") * 1000, toFake: ["Date"] });
  const own = { ...catalogue, things: [{ id: 7, name: "One", category, parameters: [] }] };
  const picked = [readIsoTime("2021-04-10"), readIsoTime("2021-04-20")] as [number, number];
  const draft = { ...firstDraft(own), drva: CUSTOM, picked };
  render(
    <CustomReportBuilderForm catalogue={own} page={{} as ReportProps} draft={draft} onChange={() => {}} />,
  );
  const canPick = () => {
    fireEvent.click(screen.getByDisplayValue(/10 Apr 2021/));
    return !screen.getByTitle("2021-04-15").className.includes("disabled");
  };
  expect(canPick()).toBe(isOffered);
  cleanup();
  // A report whose content is fixed reaches back as far.
  const scope = { pcategory: category, device_id_list: [7], from_time: picked[0], upto_time: picked[1] };
  render(<ScopeForm catalogue={own} page={{} as ReportProps} draft={scope} onChange={() => {}} />);
  expect(canPick()).toBe(isOffered);
});

test("what is missing for a report is said where it is chosen", () => {
  const said = (changes: object) => {
    const draft = { ...firstDraft(catalogue), ...changes };
    render(
      <CustomReportBuilderForm
        catalogue={catalogue}
        page={{} as ReportProps}
        draft={draft}
        onChange={() => {}}
      />,
    );
    const texts = textsOf("[role=alert]");
    cleanup();
    return texts;
  };
  expect([said({}), said({ device_id_list: [], r_view: [] }), said({ tpara: [] })]).toEqual([
    [],
    ["Please select at least one thing", "Please select a data type view"],
    ["Please select parameters !"],
  ]);
});

test("the report of another type of things is about those, and all that they measure", async () => {
  const onChange = vi.fn<(draft: object) => void>();
  const tank = { id: 9, name: "Tank", category: 71, parameters: [{ ...parameters[0]!, key: "fuel" }] };
  const both = {
    ...catalogue,
    things: [...things, tank],
    things_categories: [
      { id: 18, name: "DG Set" },
      { id: 71, name: "Fuel Tank" },
    ],
  };
  render(
    <CustomReportBuilderForm
      catalogue={both}
      page={{} as ReportProps}
      draft={firstDraft(both)}
      onChange={onChange}
    />,
  );
  await choose("Select thing type", "Fuel Tank");
  expect(onChange.mock.lastCall).toMatchObject([{ pcategory: 71, device_id_list: [9], tpara: ["fuel"] }]);
});

test("a report whose content is fixed can be about other things of the same type", async () => {
  const onChange = vi.fn<(draft: object) => void>();
  const both = { ...catalogue, things: [...things, { ...things[0]!, id: 9, name: "Pump" }] };
  const draft = { pcategory: 18, device_id_list: [7], from_time: 60, upto_time: 120 };
  render(<ScopeForm catalogue={both} page={{} as ReportProps} draft={draft} onChange={onChange} />);
  await choose("Select things", "Pump");
  expect(onChange.mock.calls).toEqual([[{ ...draft, device_id_list: [7, 9] }]]);
});
