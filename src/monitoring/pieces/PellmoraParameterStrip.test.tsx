import { render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { getAqiStatus } from "@/data/air-quality";
import { PellmoraParameterStrip } from "./PellmoraParameterStrip";

it.each<[name: string, value: string, index: number | undefined, colour: string]>([
  ["dust of a satisfactory hour", "47.54", 79, getAqiStatus(79).color],
  ["a gas that is counted in milligrams", "12.00", 210, getAqiStatus(210).color],
  ["an hour that nobody has rated", "47.54", undefined, ""],
  ["no reading", "NA", 79, ""],
])("the colour of %s", (name, value, index, colour) => {
  render(<PellmoraParameterStrip readings={[{ key: "one", name, value, unit: "", index }]} />);
  const probe = document.createElement("i");
  probe.style.borderBottomColor = colour;
  expect(screen.getByRole("listitem").style.borderBottomColor).toBe(probe.style.borderBottomColor);
});
