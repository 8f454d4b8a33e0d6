import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { textOf } from "../text-of";
import { ActiveFaults } from "./ActiveFaults";

test("the first fault of the moment is told, with the number and the names of the others", async () => {
  const told = () => textOf(document.querySelector(".state-line")!);
  const faultsOf = (...names: string[]) => <ActiveFaults faults={names.map((name) => ({ name }))} />;
  const { rerender } = render(faultsOf());
  expect(told()).toBe("No Active Faults/violations");
  rerender(faultsOf("Low Oil"));
  expect(told()).toBe("Low Oil");
  rerender(faultsOf("Low Oil", "Overheat"));
  expect(told()).toBe("1 Low Oil more...");
  rerender(faultsOf("Low Oil", "Overheat", "Overspeed"));
  expect(told()).toBe("2 Low Oil more...");
  fireEvent.focus(screen.getByText("more..."));
  expect(await screen.findByText("Overheat, Overspeed")).toBeTruthy();
});
