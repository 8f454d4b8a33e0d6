import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AntDrawerWithSearch } from "./AntDrawerWithSearch";

const shown = () => screen.queryAllByRole("listitem").map(({ textContent }) => textContent);

test("things are found by name, say how they are, and are handed over when pressed", () => {
  const thingsDrawerClick = vi.fn((_id: number) => {});
  const keepSearch = vi.fn((_text: string) => {});
  const drawer = (isOpen: boolean) => (
    <AntDrawerWithSearch
      drawerVisible={isOpen}
      thingId="5372"
      statusText={{ onText: "Running" }}
      thingsDrawerClick={thingsDrawerClick}
      onSearch={keepSearch}
    />
  );
  const { rerender } = render(drawer(true));
  expect(shown()).toEqual(["abcOffline", "adefRunning", "ccbedSwitched Off"]);
  expect(screen.getByText("adef").closest("button")?.getAttribute("aria-current")).toBe("true");

  fireEvent.change(screen.getByPlaceholderText("Search Thing"), { target: { value: "C" } });
  expect(shown()).toEqual(["abcOffline", "ccbedSwitched Off"]);
  expect(keepSearch.mock.calls).toEqual([["C"]]);
  fireEvent.click(screen.getByText("ccbed"));
  expect(thingsDrawerClick.mock.calls).toEqual([[3481]]);

  rerender(drawer(false));
  rerender(drawer(true));
  expect(shown()).toHaveLength(2);
  fireEvent.change(screen.getByPlaceholderText("Search Thing"), { target: { value: "xyz" } });
  expect(screen.getByText("NO VALUE MATCHED !")).toBeTruthy();
});
