import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { heedPulls } from "./pulls";

test("a phone's page can be pulled down, which loads it anew, only while nothing typed stands there, and not by a map", () => {
  heedPulls();
  const form = render(
    <>
      <input aria-label="Name" />
      <input type="radio" aria-label="List View" />
      <p className="klvr-map">Map</p>
    </>,
  );
  const pull = (place: Element = document.body) => {
    fireEvent.touchStart(place);
    return document.documentElement.style.overscrollBehavior;
  };
  const type = (value: string) => fireEvent.input(screen.getByLabelText("Name"), { target: { value } });
  fireEvent.click(screen.getByLabelText("List View"));
  const pulls = [pull(screen.getByText("Map")), pull()];
  for (const text of ["DG 1", "", "DG 2"]) {
    type(text);
    pulls.push(pull());
  }
  form.unmount();
  expect([...pulls, pull()]).toEqual(["contain", "", "contain", "", "contain", ""]);
});
