import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { AqiScale } from "./AqiScale";

test("the scale names each band of the index, from good to severe", () => {
  render(<AqiScale />);
  expect(textsOf("h3, li")).toEqual([
    "AQI Scale",
    "Good0 – 50",
    "Satisfactory51 – 100",
    "Moderate101 – 200",
    "Poor201 – 300",
    "Very Poor301 – 400",
    "Severe401 – 500",
  ]);
});
