import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { ListView } from "./ListView";

test("finds rows in any case, sorts them by name, and hands on what was confirmed for one of them", () => {
  const executeCommand = vi.fn();
  const data = ["Old dg", "DG-DEMO-2", "alpha"].map((name, key) => ({
    key,
    name,
    time: name === "Old dg" ? Date.parse("2026-03-01T07:00Z") / 1000 : 0,
    commandStatus: { dg_start: { status: "allowed" } } as const,
  }));
  render(<ListView data={data} executeCommand={executeCommand} />);
  const names = () => screen.getAllByRole("listitem").map((row) => row.querySelector("span")!.textContent);
  expect(names()).toEqual(["DG-DEMO-2", "Old dg", "alpha"]);
  fireEvent.change(screen.getByPlaceholderText("Search DG-sets"), { target: { value: "dg" } });
  expect(names()).toEqual(["DG-DEMO-2", "Old dg"]);
  expect(textsOf(".generator-row-time").map((time) => time?.trim())).toEqual([
    "Data Never Received",
    "01 Mar 2026, 07:00",
  ]);

  // Whichever row was opened last.
  fireEvent.click(screen.getByText("DG-DEMO-2"));
  fireEvent.click(screen.getAllByRole("switch")[1]!);
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  fireEvent.click(screen.getByText("Apply Changes"));
  expect(executeCommand.mock.calls).toEqual([[0, "dg_start", "secret"]]);
});
