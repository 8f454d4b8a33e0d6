import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CardGrid } from "./CardGrid";
import { InSight } from "./InSight";
import { LongList } from "./LongList";

/** Brings what is watched into sight, or out of it. */
let scroll: (isIntersecting: boolean, isMeant?: (place: Element) => boolean) => void;

beforeEach(() => {
  vi.useFakeTimers();
  const watched = new Map<Element, (entries: object[]) => void>();
  scroll = (isIntersecting, isMeant = () => true) =>
    act(() => {
      for (const [target, tell] of watched)
        if (isMeant(target)) tell([{ target, isIntersecting, boundingClientRect: { height: 240 } }]);
      vi.runAllTimers();
    });
  vi.stubGlobal(
    "IntersectionObserver",
    class {
      constructor(private readonly tell: (entries: object[]) => void) {}
      observe = (place: Element) => watched.set(place, this.tell);
      unobserve = (place: Element) => watched.delete(place);
      disconnect() {}
    },
  );
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const numbers = Array.from({ length: 1000 }, (_, index) => index);
const shown = () => screen.getAllByText(/^DG/).map(({ textContent }) => textContent);

test("a chart that comes into sight again has what it missed", () => {
  const part = (load: number) => <InSight>{`Load ${load} kW`}</InSight>;
  const { container, rerender } = render(part(10));
  scroll(false);
  rerender(part(20));
  expect(container.textContent).toBe("Load 10 kW");
  scroll(true);
  expect(container.textContent).toBe("Load 20 kW");
});

test("who scrolls down a long list reads the things that are there", () => {
  const { container } = render(
    <LongList label="Things" rows={numbers} rowHeight={50} keyOf={(row) => row}>
      {(row) => `DG ${row}`}
    </LongList>,
  );
  expect(shown()[0]).toBe("DG 0");
  fireEvent.scroll(container.firstElementChild!, { target: { scrollTop: 25_000 } });
  // Twelve rows are in sight.
  expect(shown()).toEqual(expect.arrayContaining(["DG 500", "DG 511"]));
  expect(shown().length).toBeLessThan(40);
});

test("a long list that gets higher, as on a phone that is turned, is filled to its end", () => {
  let resize = () => {};
  vi.stubGlobal(
    "ResizeObserver",
    class {
      constructor(tell: () => void) {
        resize = () => act(tell);
      }
      observe() {}
      disconnect() {}
    },
  );
  const height = vi.spyOn(Element.prototype, "clientHeight", "get").mockReturnValue(200);
  render(
    <LongList label="Things" rows={numbers} rowHeight={50} keyOf={(row) => row}>
      {(row) => `DG ${row}`}
    </LongList>,
  );
  resize();
  expect(shown()).not.toContain("DG 15");
  // A hidden list keeps its rows.
  for (const now of [1500, 0]) {
    height.mockReturnValue(now);
    resize();
    expect(shown()).toContain("DG 29");
  }
  height.mockRestore();
});

test("who types in a card and scrolls on goes on typing, while the other cards make room", () => {
  render(
    <CardGrid label="Machines" items={["DG 1", "DG 2"]} keyOf={(name) => name} cardHeight={240}>
      {(name) => <input aria-label={name} />}
    </CardGrid>,
  );
  const field = screen.getByLabelText("DG 1");
  field.focus();
  scroll(false);
  expect(screen.getByLabelText("DG 1")).toBe(field);
  expect(screen.queryByLabelText("DG 2")).toBeNull();
});

test("cards are drawn where somebody looks, and those that are offline stand behind their line", () => {
  const grid = (load = "") => (
    <CardGrid
      label="Machines"
      items={numbers.slice(0, 50)}
      keyOf={(item) => item}
      cardHeight={240}
      divider={{ after: 2, content: "DG sets that are offline" }}
    >
      {(item) => `DG ${item}${load}`}
    </CardGrid>
  );
  const { rerender } = render(grid());
  expect(shown()).toEqual(["DG 0", "DG 1", "DG sets that are offline", "DG 2", "DG 3"]);
  const places = screen.getAllByRole("listitem");
  scroll(true, (place) => place === places.at(-1));
  expect(shown().at(-1)).toBe("DG 49");
  scroll(false, (place) => place === places[0]);
  expect(shown()[0]).toBe("DG 1");
  rerender(grid(": 40 kW"));
  expect([shown()[0], shown().at(-1)]).toEqual(["DG 1: 40 kW", "DG 49: 40 kW"]);
});
