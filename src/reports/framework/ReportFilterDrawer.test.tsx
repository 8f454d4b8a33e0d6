import { render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { ThingsField } from "./ReportFilterDrawer";

test("of two machines with one name, it can be told which one a report is about", () => {
  const things = [5, 6].map((id) => ({ id, name: "DG 1" }));
  render(<ThingsField things={things} ids={[6]} onChange={() => {}} />);
  expect(screen.getByText("DG 1 #6")).toBeTruthy();
});
