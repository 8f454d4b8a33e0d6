import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { PartGuard } from "./PartGuard";

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test("a part that fails leaves its page alone, is noted for us, and can be drawn again", () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const note = vi.fn();
  vi.stubGlobal("reportError", note);
  const fault = new Error("No such trip");
  let isBroken = true;
  const Trip = () => {
    if (isBroken) throw fault;
    return "Pune to Khed";
  };
  render(
    <>
      <PartGuard name="The trip">
        <Trip />
      </PartGuard>
      <p>All vehicles</p>
    </>,
  );
  screen.getByText("The trip could not be shown.");
  screen.getByText("All vehicles");
  expect(note.mock.calls).toEqual([[fault]]);
  isBroken = false;
  fireEvent.click(screen.getByText("Try again"));
  screen.getByText("Pune to Khed");
});
