import { render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { IdsSelect } from "./IdsSelect";

test("of two machines with one name, it can be told which one a user has", () => {
  const offered = [5, 6].map((id) => ({ id, name: "DG 1" }));
  render(<IdsSelect offered={offered} value={[6]} onChange={() => {}} />);
  expect(screen.getByText("DG 1 #6")).toBeTruthy();
});
