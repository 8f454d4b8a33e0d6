import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { AddPopover } from "./AddPopover";

test("a way to add something closes the list before it acts", () => {
  const called: string[] = [];
  const page = { toggleAdd: () => called.push("close"), quick2Click: () => called.push("scan") };
  const { rerender } = render(<AddPopover visible {...page} />);
  expect(screen.queryByText("Scan")).toBeNull();
  rerender(<AddPopover visible {...page} quick2Text="Scan" />);
  fireEvent.click(screen.getByText("Scan"));
  expect(called).toEqual(["close", "scan"]);
  fireEvent.click(screen.getByLabelText("Close"));
  expect(called).toEqual(["close", "scan", "close"]);
});
