import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { previous } from "@/data/time";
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

test("a named range is reported by its instants", () => {
  const apply = vi.fn();
  render(<FilterSelectWithSearch filterData={[{ type: "date" }]} applyFilterSelect={apply} />);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Date range" }));
  fireEvent.click(screen.getByTitle("Last Month"));
  expect(apply.mock.calls).toEqual([[previous("month").join("-"), 0]]);
});
