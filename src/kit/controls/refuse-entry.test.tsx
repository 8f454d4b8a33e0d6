import type { SyntheticEvent } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { refuseEntry } from "./refuse-entry";

test.each<[name: string, keys: string[], saves: number, wait?: number]>([
  ["the press that has left the field", [], 0],
  ["Enter on a button that was reached at once", ["Tab", "Tab", "Enter"], 0],
  ["Enter once the notice was there to be read", ["Enter"], 1, 3000],
  ["Enter after something else was typed", ["5", "Tab", "Enter"], 1],
])("after a refused entry, %s", (_, keys, saves, wait = 0) => {
  vi.useFakeTimers();
  const save = vi.fn((event: SyntheticEvent) => event.preventDefault());
  render(
    <form onSubmit={save}>
      <button>Save</button>
    </form>,
  );
  const button = screen.getByText("Save");
  refuseEntry();
  vi.advanceTimersByTime(wait);
  for (const key of keys) fireEvent.keyDown(button, { key });
  fireEvent.click(button);
  expect(save).toHaveBeenCalledTimes(saves);
  fireEvent.mouseDown(button);
  vi.useRealTimers();
});

test("a double click that leaves a refused entry saves nothing, and the next press does", () => {
  const save = vi.fn(() => {});
  render(<button onClick={save}>Save</button>);
  const button = screen.getByText("Save");
  refuseEntry();
  fireEvent.click(button, { detail: 1 });
  fireEvent.mouseDown(button, { detail: 2 });
  fireEvent.click(button, { detail: 2 });
  expect(save).not.toHaveBeenCalled();
  fireEvent.mouseDown(button, { detail: 1 });
  fireEvent.click(button, { detail: 1 });
  expect(save).toHaveBeenCalledOnce();
});

test("a second Enter in the field sends nothing, either, and opens the list that comes next", () => {
  const send = vi.fn(() => {});
  const open = vi.fn(() => {});
  render(<input aria-label="Runhour" onKeyDown={send} />);
  render(
    <input role="combobox" aria-controls="units" aria-expanded={false} aria-label="Unit" onKeyDown={open} />,
  );
  const field = screen.getByLabelText("Runhour");
  refuseEntry();
  fireEvent.keyDown(screen.getByLabelText("Unit"), { key: "Enter" });
  expect(open).toHaveBeenCalledOnce();
  fireEvent.keyDown(field, { key: "Enter" });
  expect(send).not.toHaveBeenCalled();
  fireEvent.keyDown(field, { key: "5" });
  expect(send).toHaveBeenCalledOnce();
});
