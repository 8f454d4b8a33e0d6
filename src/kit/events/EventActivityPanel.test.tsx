import type { ComponentProps } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { formatTime, now } from "@/data/time";
import { textsOf } from "@/kit/fake-user";
import { EventActivityPanel } from "./EventActivityPanel";

const types = [
  { id: 1, name: "violations" },
  { id: 2, name: "activity" },
  { id: 3, name: "maintenance" },
];
const item = (event: string, type: number, daysAgo = 0, tags = ["Activity"]) => {
  const unixDate = now() - daysAgo * 86_400;
  return { name: "Genset 4", event, type, tags, unixDate, date: formatTime(unixDate, "DD MMM YYYY, HH:mm") };
};
const show = (props: ComponentProps<typeof EventActivityPanel>) =>
  render(<EventActivityPanel type={types} selectedTab={2} {...props} />);
const rows = () => screen.queryAllByRole("listitem").map(({ textContent }) => textContent);

test("tagged events of the shown type are listed, and those of today counted", () => {
  const eventChange = vi.fn((_type: number) => {});
  const data = [
    item("Started", 2),
    item("Untagged", 2, 0, []),
    item("", 2),
    item("Stopped", 2, 2),
    item("Low Fuel", 1),
    item("Serviced", 3),
  ];
  show({ data, eventChange });
  expect(screen.getAllByRole("button").map(({ textContent }) => textContent)).toEqual([
    "violations1",
    "activity2",
  ]);
  expect(textsOf("[aria-pressed=true]")).toEqual(["activity2"]);
  expect(rows()).toEqual([
    expect.stringMatching(/^Started - Genset 4.*New$/),
    expect.stringMatching(/^Stopped - Genset 4.*\d$/),
  ]);
  fireEvent.click(screen.getByText("violations"));
  expect(eventChange.mock.calls).toEqual([[1]]);
});

test("one thing's events come without its name, under a select of their type", async () => {
  const eventChange = vi.fn((_type: number) => {});
  show({ data: [item("Started", 2, 2)], singleThingActivity: true, eventChange });
  expect(rows()).toEqual([expect.stringMatching(/^Started\d/)]);
  expect(textsOf(".notify-select")).toEqual(["activity"]);
  fireEvent.mouseDown(screen.getByLabelText("Type of events"));
  fireEvent.click(screen.getByText("violations"));
  expect(eventChange.mock.calls).toEqual([[1]]);
});

test.each([
  ["with more than it has room for leads to the others", 21, true, true],
  ["with no more than that leads nowhere", 20, true, false],
  ["without a page for the others leads nowhere, either", 21, false, false],
])("a list of events %s", (_, count, viewMore, isOffered) => {
  const push = vi.fn((_path: string) => {});
  // Those of another type don't count.
  const data = [item("Low Fuel", 1), ...Array.from({ length: count }, () => item("Started", 2))];
  show({ data, viewMore, threshold: 20, history: { push } });
  expect(rows()).toHaveLength(count);
  const link = screen.queryByText("View More");
  expect(Boolean(link)).toBe(isOffered);
  if (link) fireEvent.click(link);
  expect(push.mock.calls).toEqual(isOffered ? [["/dg-monitoring/notifications"]] : []);
});

test.each([
  [2, "There is no activity! So let me have a nap here."],
  [1, "Your machine is on the right track. No violations! No worries!"],
])("without events of type %i the panel says so", (selectedTab, text) => {
  show({ selectedTab, data: undefined });
  expect(screen.getByText(text)).toBeTruthy();
});

test("who scrolls to the end of a busy day gets the events behind it, and keeps them when another one happens", () => {
  const sights: (() => void)[] = [];
  const arrive = { isIntersecting: true } as IntersectionObserverEntry;
  vi.stubGlobal(
    "IntersectionObserver",
    class {
      constructor(tell: (entries: IntersectionObserverEntry[]) => void) {
        sights.push(() => tell([arrive]));
      }
      observe() {}
      disconnect() {}
    },
  );
  const data = Array.from({ length: 120 }, (_, index) => item(`Event ${index}`, 2));
  const panel = (events: typeof data) => (
    <EventActivityPanel type={types} selectedTab={2} singleThingActivity data={events} />
  );
  const { rerender } = render(panel(data));
  for (const count of [50, 100, 120]) {
    expect(rows()).toHaveLength(count);
    act(() => sights.at(-1)!());
  }
  // One that happens meanwhile comes above them.
  rerender(panel([item("Low Fuel", 2), ...data]));
  expect([rows().length, rows()[0], rows()[1]]).toEqual([
    121,
    expect.stringMatching(/^Low Fuel/),
    expect.stringMatching(/^Event 0/),
  ]);
  vi.unstubAllGlobals();
});
