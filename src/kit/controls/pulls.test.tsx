import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { heedPulls } from "./pulls";

test("a phone's page can be pulled down, which loads it anew, only while nothing typed stands there", () => {
  heedPulls();
  const form = render(
    <>
      <input aria-label="Name" />
      <input type="radio" aria-label="List View" />
    </>,
  );
  const pull = () => {
    fireEvent.touchStart(document.body);
    return document.documentElement.style.overscrollBehaviorY;
  };
  const type = (value: string) => fireEvent.input(screen.getByLabelText("Name"), { target: { value } });
  fireEvent.click(screen.getByLabelText("List View"));
  const pulls = [pull()];
  for (const text of ["DG 1", "", "DG 2"]) {
    type(text);
    pulls.push(pull());
  }
  form.unmount();
  expect([...pulls, pull()]).toEqual(["", "contain", "", "contain", ""]);
});
