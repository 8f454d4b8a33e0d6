import { useState } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import {
  type ChosenPeriod,
  now,
  previous,
  setUserZone,
  today,
  type TimeRange,
  tripRangePresets,
} from "@/data/time";
import { PeriodSelect } from "./PeriodSelect";
import { firstChoice } from "./range-choice";
import { SelectWithRangepicker, type SelectWithRangepickerProps } from "./SelectWithRangepicker";

const at = (text: string) => Date.parse(`${text}+05:30`) / 1000;
const { ranges } = tripRangePresets.trips;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date("2026-12-20T10:00:00+05:30"), toFake: ["Date"] });
  setUserZone("Asia/Kolkata");
});
afterEach(() => {
  vi.useRealTimers();
  setUserZone();
});

const month = { fromTime: at("2026-12-01T07:00:00"), uptoTime: at("2026-12-31T09:00:00"), ranges };
const odd = { fromTime: at("2026-12-02T07:00:00"), uptoTime: at("2026-12-03T09:00:00"), ranges };

test.each<[string, Parameters<typeof firstChoice>[0], string | undefined]>([
  ["the preset of the same days", month, "This Month"],
  ["the page's own name for the range", { ...odd, defaultSelectedValue: "Last 7 days" }, "Last 7 days"],
  ["no preset of other days", odd, "custom"],
  ["no preset of other times, where times count", { ...month, config: { showTime: true } }, "custom"],
  ["the first preset without a range", { ranges }, "This Week"],
  ["nothing without a range, where nothing may be chosen", { ranges, noDefaultValue: true }, undefined],
  ["a range without presets", { ...odd, ranges: () => ({}) }, "custom"],
  [
    "the preset of the same days on the page's own clock",
    {
      fromTime: Date.parse("2026-12-19T07:00:00-05:00") / 1000,
      uptoTime: Date.parse("2026-12-19T09:00:00-05:00") / 1000,
      ranges: () => ({ Today: today("America/New_York") }),
      config: { zone: "America/New_York" },
    },
    "Today",
  ],
])("starts with %s", (_, start, choice) => {
  expect(firstChoice(start).choice).toBe(choice);
});

const onRangeChange = vi.fn<NonNullable<SelectWithRangepickerProps["onRangeChange"]>>();
const choose = (name: string) => {
  fireEvent.mouseDown(screen.getByRole("combobox"));
  fireEvent.click(screen.getByTitle(name));
};
const dates = () => screen.getAllByRole<HTMLInputElement>("textbox").map(({ value }) => value);
const clear = () => fireEvent.click(screen.getByRole("button", { name: "Back to the named ranges" }));

beforeEach(() => onRangeChange.mockClear());

test("reports a preset at once, and a custom range when it is picked", () => {
  const presets = () => ({ Today: today(), Yesterday: previous("day") });
  render(<SelectWithRangepicker ranges={presets} onRangeChange={onRangeChange} />);
  expect(onRangeChange).not.toHaveBeenCalled();
  choose("Yesterday");
  expect(onRangeChange).toHaveBeenLastCalledWith(previous("day"), false, "Yesterday");

  choose("Custom");
  expect(dates()).toEqual(["19-Dec-2026", "19-Dec-2026"]);
  expect(onRangeChange).toHaveBeenCalledTimes(1);
  fireEvent.click(screen.getAllByTitle("2026-12-10")[0]!);
  fireEvent.click(screen.getAllByTitle("2026-12-12")[0]!);
  const picked = [at("2026-12-10T00:00:00"), at("2026-12-12T23:59:59")];
  expect(onRangeChange).toHaveBeenLastCalledWith(picked, true);

  clear();
  expect(onRangeChange).toHaveBeenLastCalledWith(previous("day"), false, "Yesterday");
  expect(screen.getByTitle("Yesterday")).toBeTruthy();
});

test("where days are confirmed, the page hears of them as they are picked, and then of the Ok", () => {
  const told: string[] = [];
  const note = (what: string) => () => void told.push(what);
  function Page() {
    const [open, setOpen] = useState(false);
    return (
      <SelectWithRangepicker
        footer_flag
        ranges={ranges}
        open={open}
        onOpenChange={setOpen}
        onRangeChange={note("days")}
        onOkButtonClick={note("Ok")}
      />
    );
  }
  render(<Page />);
  choose("Custom");
  fireEvent.click(screen.getAllByTitle("2026-12-10")[0]!);
  fireEvent.click(screen.getAllByTitle("2026-12-12")[0]!);
  fireEvent.click(screen.getByText("Ok"));
  expect(told).toEqual(["days", "Ok"]);
});

test("a range half picked survives the page's next drawing", () => {
  // It ends now: a moment later it is another one.
  const presets = (): Record<string, TimeRange> => ({ "Last 24 Hours": [now() - 86_400, now()] });
  const select = () => <SelectWithRangepicker ranges={presets} onRangeChange={onRangeChange} />;
  const { rerender } = render(select());
  choose("Custom");
  fireEvent.click(screen.getAllByTitle("2026-12-10")[0]!);
  vi.setSystemTime(new Date("2026-12-20T10:00:05+05:30"));
  rerender(select());
  fireEvent.click(screen.getAllByTitle("2026-12-12")[0]!);
  const picked = [at("2026-12-10T00:00:00"), at("2026-12-12T23:59:59")];
  expect(onRangeChange).toHaveBeenLastCalledWith(picked, true);
});

test("a preset that is chosen once more means the days of now", () => {
  render(<SelectWithRangepicker ranges={() => ({ Today: today() })} onRangeChange={onRangeChange} />);
  vi.setSystemTime(new Date("2026-12-21T10:00:00+05:30"));
  fireEvent.mouseDown(screen.getByRole("combobox"));
  fireEvent.click(screen.getAllByTitle("Today").at(-1)!);
  const tomorrow = [at("2026-12-21T00:00:00"), at("2026-12-21T23:59:59")];
  expect(onRangeChange.mock.calls).toEqual([[tomorrow, false, "Today"]]);
});

test.each([
  ["where nothing may be chosen", { ranges, noDefaultValue: true }],
  ["without presets", { ranges: () => ({}) }],
])("a cleared calendar leaves nothing chosen %s", (_, props) => {
  render(<SelectWithRangepicker {...props} {...odd} ranges={props.ranges} onRangeChange={onRangeChange} />);
  expect(dates()).toEqual(["02-Dec-2026", "03-Dec-2026"]);
  clear();
  expect(onRangeChange).toHaveBeenLastCalledWith([undefined, undefined], false, undefined);
  expect(screen.getByText("Select Range")).toBeTruthy();
});

test.each([
  ["Select Range", undefined, ["13-Dec-2026", "20-Dec-2026"]],
  ["Last Week", "Last Week", ["13-Dec-2026", "19-Dec-2026"]],
])("a calendar that is left without a choice leads back to %s", async (shown, period, days) => {
  const onChange = vi.fn<(period?: ChosenPeriod) => void>();
  render(<PeriodSelect noDefaultValue period={period} ranges={ranges} onChange={onChange} />);
  choose("Custom");
  expect(dates()).toEqual(days);
  fireEvent.keyDown(screen.getAllByRole("textbox")[0]!, { key: "Escape", keyCode: 27 });
  expect(await screen.findByRole("combobox")).toBeTruthy();
  expect(screen.getAllByText(shown).length).toBeGreaterThan(0);
  expect(onChange).not.toHaveBeenCalled();
});

test("a period keeps its name, and follows the page", () => {
  const onChange = vi.fn<(period?: ChosenPeriod) => void>();
  const select = (period: ChosenPeriod) => (
    <PeriodSelect period={period} ranges={ranges} onChange={onChange} />
  );
  const { rerender } = render(select("Last 30 Days"));
  choose("This Month");
  expect(onChange.mock.calls).toEqual([["This Month"]]);
  // A page may hold only the days: the control stays as it was.
  const control = screen.getByRole("combobox");
  rerender(select(ranges()["This Month"]!));
  expect(screen.getByRole("combobox")).toBe(control);
  rerender(select(ranges()["Last Week"]!));
  expect(screen.getByTitle("Last Week")).toBeTruthy();
  rerender(select([odd.fromTime, odd.uptoTime]));
  expect(dates()).toEqual(["02-Dec-2026", "03-Dec-2026"]);
  // Days of one's own have no name.
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  fireEvent.click(screen.getAllByTitle("2026-12-10")[0]!);
  fireEvent.click(screen.getAllByTitle("2026-12-12")[0]!);
  expect(onChange.mock.lastCall).toEqual([[at("2026-12-10T00:00:00"), at("2026-12-12T23:59:59")]]);
});
