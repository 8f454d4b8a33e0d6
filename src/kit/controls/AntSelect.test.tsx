import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AntSelect } from "./AntSelect";
import { searchByLabel } from "./options";

const things = { Gensets: [{ id: 5, name: "125 kVA" }], Tanks: [{ id: "7", name: "Tank $ 4" }] };

test("grouped choices are shown by name and reported by id", () => {
  const onChange = vi.fn((_ids: unknown) => {});
  const { rerender } = render(
    <AntSelect open mode="multiple" options_data={things} value={["5"]} onChange={onChange} />,
  );
  expect(screen.getAllByText("125 kVA").length).toBeGreaterThan(1);
  fireEvent.click(screen.getByText("Tank $ 4"));
  expect(onChange).toHaveBeenLastCalledWith(["5", "7"]);

  rerender(<AntSelect key="single" open mode="single" options_data={things} onChange={onChange} />);
  fireEvent.click(screen.getByText("Tank $ 4"));
  expect(onChange).toHaveBeenLastCalledWith("7");
});

test("while it loads, a select offers nothing to choose", () => {
  render(<AntSelect open loading options_data={things} />);
  expect(screen.getAllByText("Loading...").length).toBeGreaterThan(0);
  expect(screen.queryByText("125 kVA")).toBeNull();
});

test("a select finds a name as lists do, whatever its accents, and never by its id", () => {
  const options = [
    { value: 12, label: "Alībāg DG 1" },
    { value: 5, label: "Pune DG 2" },
  ];
  render(<AntSelect open showSearch={searchByLabel} options={options} />);
  const found = (typed: string) => {
    fireEvent.change(screen.getByRole("combobox"), { target: { value: typed } });
    return options.filter(({ label }) => screen.queryAllByTitle(label).length > 0).map(({ value }) => value);
  };
  expect([found("alibag "), found("12"), found("dg")]).toEqual([[12], [], [12, 5]]);
});
