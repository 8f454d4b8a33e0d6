import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AntSelect } from "./AntSelect";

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
  const cleared = { allowClear: true, value: ["7"], options_data: things, onChange };
  rerender(<AntSelect key="cleared" {...cleared} />);
  fireEvent.click(document.querySelector(".ant-select-clear")!);
  expect(onChange).toHaveBeenLastCalledWith(undefined);
});

test("of selects in a row each tells its own choice, and a locked one can't be changed", async () => {
  const onSelectChange = vi.fn();
  const options = ["Day", "Week"].map((name, value) => ({ name, value }));
  const select_option = [{ options }, { options, disabled: true }, { options, allow_clear: true }];
  const { container } = render(
    <AntSelect type="labelled" {...{ select_option, onSelectChange }} select_value={[0, 0, 1]} />,
  );
  const fields = [...container.querySelectorAll("input")];
  expect(fields.map(({ disabled }) => disabled)).toEqual([false, true, false]);
  fireEvent.mouseDown(fields[0]!);
  fireEvent.click(screen.getAllByTitle("Week").at(-1)!);
  fireEvent.click(container.querySelector(".ant-select-clear")!);
  expect(onSelectChange.mock.calls).toEqual([
    [1, 0],
    [undefined, 2],
  ]);
});

test("a select of a group shows a chosen 0", () => {
  const select_option = [{ options: [{ value: 0, name: "All" }] }];
  render(<AntSelect type="labelled" select_option={select_option} select_value={[0]} />);
  expect(screen.queryByText("All")).not.toBeNull();
});
