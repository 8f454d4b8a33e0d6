import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AntMenuItem } from "@/kit/controls/AntMenuItem";
import { AntMenuItemGroup } from "@/kit/controls/AntMenuItemGroup";
import { press } from "@/kit/fake-user";
import { AntButton } from "./AntButton";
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

test("of a row of buttons each tells its own value, and one that is at work or disabled tells nothing", async () => {
  const pressed = vi.fn();
  const buttons = [
    { text: "Start", value: "start" },
    { text: "Stop", value: "stop" },
    { text: "Lock", value: "lock", loading: true },
    { text: "Unlock", value: "unlock", disabled: true },
  ];
  render(<AntButton type="custom" buttons={buttons} onButtonClick={pressed} />);
  for (const { text } of buttons) await press(text);
  expect(pressed.mock.calls).toEqual([["start"], ["stop"]]);
});

test("a number is read by the caller's own parser", () => {
  const onChange = vi.fn((_number: number | null) => {});
  const percent = { formatter: (number = 0) => `${number}%`, parser: (text = "") => Number.parseFloat(text) };
  render(<AntInputNumber {...percent} onChange={onChange} />);
  fireEvent.change(screen.getByRole("spinbutton"), { target: { value: "75%" } });
  expect(onChange).toHaveBeenLastCalledWith(75);
});
