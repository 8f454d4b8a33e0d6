import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AntMenuItem } from "@/kit/controls/AntMenuItem";
import { AntMenuItemGroup } from "@/kit/controls/AntMenuItemGroup";
import { AntMenu } from "./AntDropdown";
import { AntInputNumber } from "./AntInputNumber";
import { AntPopconfirm } from "./AntPopconfirm";

test.each([
  [
    "a question",
    ".custom-pop.own",
    <AntPopconfirm key="question" open title="Delete it?" className="own">
      <button type="button">Delete</button>
    </AntPopconfirm>,
  ],
  [
    "a group of a menu",
    ".own",
    <AntMenu key="menu">
      <AntMenuItemGroup title="Reports" className="own">
        <AntMenuItem key="daily">Daily</AntMenuItem>
      </AntMenuItemGroup>
    </AntMenu>,
  ],
])("%s has the class that it is given", (_name, selector, control) => {
  render(control);
  expect(document.querySelector(selector)).toBeTruthy();
});

test("a number is read by the caller's own parser", () => {
  const onChange = vi.fn((_number: number | null) => {});
  const percent = { formatter: (number = 0) => `${number}%`, parser: (text = "") => Number.parseFloat(text) };
  render(<AntInputNumber {...percent} onChange={onChange} />);
  fireEvent.change(screen.getByRole("spinbutton"), { target: { value: "75%" } });
  expect(onChange).toHaveBeenLastCalledWith(75);
});
