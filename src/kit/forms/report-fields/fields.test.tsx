import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { setUserZone, type TimeRange } from "@/data/time";
import { reportSelectDefaults } from "@/kit/defaults/report-select-defaults";
import { choose, offered, textsOf } from "@/kit/fake-user";
import { FormCategoryTree } from "./FormCategoryTree";
import { FormCheckboxGroup } from "./FormCheckboxGroup";
import { FormDateRangePicker } from "./FormDateRangePicker";
import { FormParameterCheckboxGrid } from "./FormParameterCheckboxGrid";
import { FormSearchSelect } from "./FormSearchSelect";

afterEach(() => {
  setUserZone();
  vi.useRealTimers();
});

test("a field tells of an error once the user has changed it, and follows the page", async () => {
  const onChange = vi.fn<(ticked: string[]) => void>();
  const field = (value: string[]) => (
    <FormCheckboxGroup
      id="view"
      label="Show as"
      type="Data View Type"
      validation_type="array"
      data={{
        options: [
          { value: "grid", name: "Grid" },
          { value: "graph", name: "Graph" },
        ],
      }}
      value={value}
      onChange={onChange}
    />
  );
  const { rerender } = render(field(["grid"]));
  screen.getByText("Show as");
  expect(textsOf(".ant-checkbox-wrapper-checked")).toEqual(["Grid"]);
  expect(screen.queryByText(/Please select/)).toBeNull();
  fireEvent.click(screen.getByLabelText("Grid"));
  expect(onChange).toHaveBeenLastCalledWith([]);
  await screen.findByText("Please select Data View Type!");
  rerender(field(["graph"]));
  expect(screen.getByLabelText<HTMLInputElement>("Graph").checked).toBe(true);
});

test("a report that was sent without one of its fields says so there, though nobody has changed it", async () => {
  Element.prototype.scrollIntoView = () => {};
  const field = (checksAtOnce: boolean) => (
    <FormCheckboxGroup
      id="view"
      type="Data View Type"
      validation_type="array"
      data={{ options: [{ value: "grid", name: "Grid" }] }}
      value={[]}
      checksAtOnce={checksAtOnce}
    />
  );
  const { rerender } = render(field(false));
  expect(screen.queryByText(/Please select/)).toBeNull();
  rerender(field(true));
  await screen.findByText("Please select Data View Type!");
  cleanup();
  render(field(true));
  await screen.findByText("Please select Data View Type!");
});

test("a search select misses something only when its list is empty, and takes ids before values", () => {
  const onChange = vi.fn<(chosen: unknown) => void>();
  const select = (value: number[] | null) => (
    <FormSearchSelect
      id="things"
      type="Device/Machine"
      data={{
        options: [
          { id: 12, value: 5, name: "Genset 1" },
          { id: 0, value: 7, name: "Tank" },
        ],
      }}
      config={{ mode: "multiple" }}
      value={value}
      onChange={onChange}
    />
  );
  const { rerender } = render(select(null));
  expect(screen.queryByText(/Please select/)).toBeNull();
  rerender(select([]));
  screen.getByText("Please select Device/Machine !");
  fireEvent.mouseDown(screen.getByRole("combobox"));
  fireEvent.click(screen.getByTitle("Genset 1"));
  expect(onChange.mock.lastCall![0]).toEqual([12]);
  // Of a large fleet, one is found by its name.
  fireEvent.change(screen.getByRole("combobox"), { target: { value: "tan" } });
  expect(offered()).toEqual(["Tank"]);
  fireEvent.click(screen.getByTitle("Tank"));
  expect(onChange.mock.lastCall![0]).toEqual([7]);
  rerender(select([12, 7]));
  expect(textsOf(".ant-select-selection-item")).toEqual(["Genset 1", "Tank"]);
});

test("a report has one category, which gives way to another", async () => {
  const onChange = vi.fn();
  const options = ["DG Set", "Tank"].map((title, at) => {
    const value = String(at + 18);
    return { title, value, key: value, children: [] };
  });
  options.push({ title: "Machines", value: "0-1", key: "0-1", children: [] });
  const tree = { ...reportSelectDefaults.CategoryTreeSelectData, data: { options, defaultValue: [] } };
  const field = (value: number | null) => (
    <FormCategoryTree {...tree} type="Category" {...{ value, onChange }} />
  );
  const { container, rerender } = render(field(18));
  expect(textsOf(".ant-select-selection-item", container)).toEqual(["DG Set"]);
  // It only stands over others.
  await choose(/./, "Machines");
  expect(onChange).not.toHaveBeenCalled();
  await choose(/./, "Tank");
  expect(onChange.mock.lastCall).toEqual([19]);
  // Without one, a report says what it lacks.
  fireEvent.click(screen.getAllByTitle("DG Set").at(-1)!);
  expect(onChange.mock.lastCall).toEqual([null]);
  expect(screen.queryByText("Please select Category !")).toBeNull();
  rerender(field(null));
  screen.getByText("Please select Category !");
});

test("a report's parameters are those of its machine, ticked one by one or all at once, and it needs one", () => {
  const [onChange, selectAllParam] = [vi.fn(), vi.fn()];
  const options = ["Fuel", "Load"].map((name) => ({ key: name.toLowerCase(), name }));
  const data = { options, defaultValue: ["load"] };
  const grid = (value?: string[], given?: typeof data) => (
    <FormParameterCheckboxGrid type="Parameters" data={given} {...{ value, onChange, selectAllParam }} />
  );
  const { container, rerender } = render(grid([]));
  expect(container.textContent).toBe("ParametersPlease Select a Device/Machine");
  rerender(grid(undefined, data));
  expect(textsOf(".ant-checkbox-wrapper-checked")).toEqual(["Load"]);
  rerender(grid(["fuel"], data));
  expect(container.textContent).toBe("Select AllFuelLoad");
  fireEvent.click(screen.getByLabelText("Load"));
  fireEvent.click(screen.getByLabelText("Select All"));
  expect([onChange, selectAllParam].map(({ mock }) => mock.calls)).toEqual([[[["fuel", "load"]]], [[true]]]);
  rerender(grid([], data));
  expect(container.textContent).toContain("Please select Parameters !");
});

test("a range picker offers the last days within the plan and gives texts beside instants", () => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: new Date("2026-12-20T10:00:00+05:30"), toFake: ["Date"] });
  const onChange = vi.fn<(range: TimeRange | undefined, texts: string[]) => void>();
  render(
    <FormDateRangePicker
      id="time"
      required
      config={{ ranges: true }}
      plan_description={{ maximum_pre_defined_report_time_aggr_allowed: 3 }}
      onChange={onChange}
    />,
  );
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  const presets = [...document.querySelectorAll(".ant-picker-presets li")];
  expect(presets.map(({ textContent }) => textContent)).toEqual([
    "Last 7 days",
    "Last 15 days",
    "Last 30 days",
    "Last 3 Month",
  ]);
  expect(screen.getByTitle("2026-12-21").className).toContain("disabled");
  for (const preset of presets) fireEvent.click(preset);
  const upto = Date.parse("2026-12-20T23:59:59+05:30") / 1000;
  expect(onChange.mock.calls).toEqual(
    ["2026-12-13", "2026-12-05", "2026-11-20", "2026-09-20"].map((day) => [
      [Date.parse(`${day}T00:00+05:30`) / 1000, upto],
      [day.split("-").reverse().join("-"), "20-12-2026"],
    ]),
  );
  cleanup();
  const night: TimeRange = [upto - 3600, upto];
  render(<FormDateRangePicker id="time" config={{ ranges: () => ({ "Last Night": night }) }} />);
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  expect(textsOf(".ant-picker-presets li")).toEqual(["Last Night"]);
});
