import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { previous } from "@/data/time";
import { choose, offered, press, type } from "../fake-user";
import { Filter } from "./Filter";
import { FilterSelect } from "./FilterSelect";
import { FilterSelectWithSearch } from "./optimizable-pieces";

test("a select of several values takes a text for one, and lets go of its only option", () => {
  const apply = vi.fn();
  const item = { multiSelect: true, optionData: [{ value: "tank", title: "Tank" }], selectValue: "tank" };
  render(<FilterSelect filterData={[item]} applyFilterSelect={apply} />);
  fireEvent.click(screen.getByRole("button", { name: "Remove Tank" }));
  expect(apply.mock.calls).toEqual([[[], 0]]);
});

test.each([
  ["one value", { tree_value: "north" }, undefined],
  ["several values", { tree_value: ["north"], multiple: true }, []],
])("a tree select of %s reports what is left without its last one", (_name, settings, rest) => {
  const apply = vi.fn();
  const tree = { tree_data: [{ value: "north", title: "North" }], ...settings };
  render(<Filter filterData={[tree]} applyFilter={apply} />);
  fireEvent.click(screen.getByRole("button", { name: "Remove North" }));
  expect(apply).toHaveBeenCalledWith(rest, [], { triggerValue: "north" }, 0);
});

test("a ticked group stands for its members, and a filter of one value can be emptied", async () => {
  const apply = vi.fn();
  const tree_data = [
    {
      value: "north",
      title: "North",
      children: ["Pune", "Surat"].map((title) => ({ value: title.toLowerCase(), title })),
    },
  ];
  const filters = [
    { tree_data, tree_checkable: true, multiple: true, placeholder: "Sites" },
    { tree_data, tree_value: "pune", placeholder: "Site" },
  ];
  render(<Filter filterData={filters} applyFilter={apply} />);
  fireEvent.mouseDown(screen.getByLabelText("Sites"));
  await press("North");
  expect(apply.mock.lastCall).toEqual([["pune", "surat"], ["Pune", "Surat"], expect.anything(), 0]);
  fireEvent.click(document.querySelector(".ant-select-clear")!);
  expect(apply.mock.lastCall).toEqual([undefined, expect.anything(), expect.anything(), 1]);
});

test("a choice in one of several selects, which can all be searched, is told with its place", async () => {
  const apply = vi.fn();
  const itemOf = (placeholder: string, ...names: string[]) => ({
    placeholder,
    optionData: names.map((title) => ({ value: title.toLowerCase(), title })),
  });
  const filters = [itemOf("Kind", "Tank", "Genset"), itemOf("State", "Running", "Stopped")];
  render(<FilterSelect filterData={filters} applyFilterSelect={apply} />);
  expect(screen.getByLabelText("State")).toHaveProperty("readOnly", false);
  type("State", "stop");
  expect(offered()).toEqual(["Stopped"]);
  await choose("State", "Stopped");
  expect(apply.mock.calls).toEqual([["stopped", 1]]);
});

test("a named range is reported by its instants", () => {
  const apply = vi.fn();
  render(<FilterSelectWithSearch filterData={[{ type: "date" }]} applyFilterSelect={apply} />);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Date range" }));
  fireEvent.click(screen.getByTitle("Last Month"));
  expect(apply.mock.calls).toEqual([[previous("month").join("-"), 0]]);
});
