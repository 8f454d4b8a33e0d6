import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { AntSelect } from "./AntSelect";
import { searchByLabel } from "./options";

test("while it loads, a select offers nothing to choose", () => {
  render(<AntSelect open loading options={[{ value: 5, label: "125 kVA" }]} />);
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
