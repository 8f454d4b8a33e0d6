import { useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { formatTime, isAfterToday, lastDays, startOf, type TimeRange } from "@/data/time";
import { setUserZone, wallClock } from "@/data/time/zone";
import { watchBack } from "../controls/covers";
import { refuseEntry } from "../controls/refuse-entry";
import { pressBack } from "../fake-user";
import { AntRangePicker } from "./AntRangePicker";
import { InstantPicker, type InstantPickerProps } from "./InstantPicker";
import { InstantRangePicker } from "./InstantRangePicker";
import { InstantTimePicker } from "./InstantTimePicker";
import { ParamDateRangeSelector } from "./ParamDateRangeSelector";
import { planLimit } from "./plan-limit";
import { readDate } from "./read-date";

vi.mock("../controls/refuse-entry", () => ({ refuseEntry: vi.fn() }));

const at = (text: string) => Date.parse(text) / 1000;

beforeEach(() => {
  setUserZone("Asia/Kolkata");
  vi.mocked(refuseEntry).mockClear();
});
afterEach(() => {
  setUserZone();
  vi.useRealTimers();
});

test("a plan of three months opens at the first of the month, in the user's zone", () => {
  vi.useFakeTimers({ now: new Date("2026-12-20T10:00:00+05:30") });
  const left = planLimit(3)!;
  expect(left(at("2026-08-31T23:59:00+05:30"))).toBe(true);
  expect(left(at("2026-09-01T00:00:00+05:30"))).toBe(false);
  expect(left(at("2026-12-20T23:59:00+05:30"))).toBe(false);
  expect(left(at("2026-12-21T00:00:00+05:30"))).toBe(true);
  // The page that asked for it is still open.
  vi.setSystemTime(new Date("2026-12-21T10:00:00+05:30"));
  expect(left(at("2026-12-21T00:00:00+05:30"))).toBe(false);
  expect(planLimit(0)).toBeUndefined();
});

test("a picker shows and gives times of the user's zone, whatever the phone's is", () => {
  const onChange = vi.fn((_at?: number) => {});
  render(<InstantPicker open showTime value={at("2026-03-29T00:30:00+05:30")} onChange={onChange} />);
  expect(screen.getByRole<HTMLInputElement>("textbox").value).toBe("29-Mar-2026, 00:30");
  fireEvent.click(screen.getByTitle("2026-03-30"));
  fireEvent.click(screen.getByText("OK"));
  expect(onChange).toHaveBeenLastCalledWith(at("2026-03-30T00:30:00+05:30"));
});

test("a picker on the clock of another zone marks that zone's today", () => {
  vi.useFakeTimers({ now: new Date("2026-03-29T02:00:00+05:30") });
  const [onChange, onOk] = [vi.fn((_at?: number) => {}), vi.fn((_at?: number) => {})];
  const picker = (showTime: boolean) => (
    <InstantPicker
      key={String(showTime)}
      open
      zone="America/New_York"
      value={at("2026-03-27T09:00:00-04:00")}
      {...{ showTime, onChange, onOk }}
    />
  );
  const { rerender } = render(picker(false));
  const today = screen.getByTitle("2026-03-28");
  expect(today.className).toContain("today");
  fireEvent.click(today);
  expect(onChange).toHaveBeenLastCalledWith(at("2026-03-28T00:00:00-04:00"));
  // With a time, the one that stands there stays.
  rerender(picker(true));
  fireEvent.click(screen.getByTitle("2026-03-28"));
  fireEvent.click(screen.getByText("OK"));
  const picked = at("2026-03-28T09:00:00-04:00");
  expect([onChange.mock.lastCall, onOk.mock.calls]).toEqual([[picked], [[picked]]]);
});

test.each([
  ["at its coming start", "2027-09-05", "2027-09-30"],
  ["at today, once it has begun", "2027-03-05", "2027-06-30"],
])("the calendar for a period's end opens %s, and follows what is typed", (_, begins, shown) => {
  vi.useFakeTimers({ now: new Date("2027-06-09T10:00:00+05:30") });
  const start = at(`${begins}T11:00:00+05:30`);
  render(<InstantPicker open opensAt={start} disabledDate={(day) => day < start} />);
  expect(screen.queryByTitle(shown)).not.toBeNull();
  fireEvent.change(screen.getByRole("textbox"), { target: { value: "9/12/2027" } });
  expect(screen.getByTitle("2027-12-09").className).toContain("selected");
});

const leaveField = () => act(() => (document.activeElement as HTMLElement).blur());

test("what was picked counts without OK once the field is left, and not after Escape", () => {
  const onChange = vi.fn((_at?: number) => {});
  render(<InstantPicker open showTime value={at("2026-03-29T00:30:00+05:30")} onChange={onChange} />);
  const field = screen.getByRole("textbox");
  for (const place of [field, screen.getByTitle("2026-03-30")]) {
    fireEvent.click(screen.getByTitle("2026-03-30"));
    fireEvent.keyDown(place, { key: "Escape" });
    fireEvent.blur(field);
    expect(onChange).not.toHaveBeenCalled();
  }
  fireEvent.click(screen.getByTitle("2026-03-31"));
  fireEvent.blur(field);
  expect(onChange.mock.calls).toEqual([[at("2026-03-31T00:30:00+05:30")]]);
});

test("a page without named ranges of its own offers the last days until now, and a single date today", () => {
  vi.useFakeTimers({ now: new Date("2026-12-20T10:00:00+05:30"), toFake: ["Date"] });
  const onChange = vi.fn();
  const { unmount } = render(<AntRangePicker config={{ ranges: () => ({}) }} onChange={onChange} />);
  const field = () => document.querySelector<HTMLInputElement>(".ant-picker input")!;
  const open = () => fireEvent.click(field());
  open();
  const presets = [...document.querySelectorAll(".ant-picker-presets li")];
  expect(presets.map(({ textContent }) => textContent)).toEqual([
    "Last 24 Hour",
    "Last 7 Days",
    "Last 30 Days",
  ]);
  for (const preset of presets) fireEvent.click(preset);
  const now = at("2026-12-20T10:00:00+05:30");
  expect(onChange.mock.calls.map(([range]) => range)).toEqual([
    [at("2026-12-19T00:00:00+05:30"), now],
    [at("2026-12-13T00:00:00+05:30"), now],
    [at("2026-11-20T00:00:00+05:30"), now],
  ]);
  unmount();
  const shift: TimeRange = [at("2026-12-19T22:00:00+05:30"), at("2026-12-20T06:00:00+05:30")];
  const ofPage = render(
    <AntRangePicker config={{ ranges: () => ({ "Last Night": shift }) }} onChange={onChange} />,
  );
  open();
  fireEvent.click(document.querySelector(".ant-picker-presets li")!);
  expect(onChange.mock.lastCall).toEqual([shift]);
  ofPage.unmount();
  const value = at("2026-12-13T00:00:00+05:30");
  const shown = [undefined, false].map((showToday) => {
    const picker = render(<AntRangePicker type="date_picker" config={{ showToday }} value={value} />);
    open();
    const date = field().value;
    const today = screen.queryAllByText("Today").map(({ textContent }) => textContent);
    picker.unmount();
    return [date, ...today];
  });
  expect(shown).toEqual([["13-Dec-2026", "Today"], ["13-Dec-2026"]]);
});

test("a trend's range is chosen by its name, or leads to a calendar and back", () => {
  const [paramRangeChange, customBackBtnClicked] = [vi.fn(), vi.fn()];
  const ranges = [
    { value: "today", title: "Today" },
    { value: "custom", title: "Custom" },
  ];
  const chosen = (selected_param_date_range: string) => (
    <ParamDateRangeSelector
      paramRanges={ranges}
      {...{ selected_param_date_range, paramRangeChange, customBackBtnClicked }}
    />
  );
  const { rerender } = render(chosen("today"));
  const buttons = screen
    .getAllByRole("button")
    .map(({ textContent, ariaPressed }) => [textContent, ariaPressed]);
  expect(buttons).toEqual([
    ["Today", "true"],
    ["Custom", "false"],
  ]);
  fireEvent.click(screen.getByText("Custom"));
  expect(paramRangeChange.mock.calls).toEqual([["custom"]]);
  rerender(chosen("custom"));
  fireEvent.click(screen.getByLabelText("Back to the ranges"));
  expect(customBackBtnClicked).toHaveBeenCalledOnce();
});

test.each([
  [10, "picked", undefined],
  [10, "confirmed", undefined],
  [3, "picked", [3, 5]],
])("a range from March 1 to 5 that is left with a new start on March %i, only %s", (day, how, taken) => {
  const of = (date: number) => at(`2026-03-0${date}T00:00:00+05:30`);
  const onOk = vi.fn((_range: TimeRange) => {});
  vi.useFakeTimers({ now: new Date("2026-03-12T10:00:00+05:30"), toFake: ["Date"] });
  render(
    <ParamDateRangeSelector
      selected_param_date_range="custom"
      from_time={of(1)}
      upto_time={of(5)}
      onOk={onOk}
    />,
  );
  const field = screen.getAllByRole("textbox")[0]!;
  fireEvent.click(field);
  // Nothing is known of tomorrow.
  const isBarred = (day: string) => screen.getAllByTitle(day)[0]!.className.includes("disabled");
  expect(["2026-03-12", "2026-03-13"].map(isBarred)).toEqual([false, true]);
  fireEvent.click(screen.getAllByTitle(`2026-03-${String(day).padStart(2, "0")}`)[0]!);
  if (how === "confirmed") fireEvent.click(screen.getByText("OK"));
  leaveField();
  expect(onOk.mock.calls).toEqual(taken ? [[taken.map(of)]] : []);
  expect(refuseEntry).toHaveBeenCalledTimes(taken ? 0 : 1);
});

test.each([
  ["5/3/2026", "DD-MM-YYYY", "05-03-2026"],
  ["05.03.26", "DD MMM YYYY", "05 Mar 2026"],
  ["5 march 2026", "DD-MMM-YYYY", "05-Mar-2026"],
  [" 05-SEPT-2026 ", "DD-MM-YYYY", "05-09-2026"],
  ["05/03/2026 9:30", "DD-MM-YYYY HH:mm", "05-03-2026 09:30"],
  // The time that stood there.
  ["05/03/2026", "DD MMM YYYY, HH:mm", "05 Mar 2026, 14:45"],
  ["03/2026", "MMM-YYYY", "Mar-2026"],
  ["9:30", "HH:mm:ss", "09:30:00"],
  ["5:30 PM", "hh:mm A", "05:30 PM"],
  ["12:05am", "HH:mm", "00:05"],
  ["17:30 pm", "hh:mm A", undefined],
  ["31-02-2026", "DD-MM-YYYY", undefined],
  ["12/25/2026", "DD-MM-YYYY", undefined],
  ["2026-03-05", "DD-MM-YYYY", "05-03-2026"],
  ["05/03/202", "DD-MM-YYYY", undefined],
  ["05/03/2026 9", "DD-MM-YYYY HH:mm", undefined],
  ["05/03/2026 9:30", "DD-MM-YYYY", undefined],
  ["5 ma 2026", "DD-MM-YYYY", undefined],
])("%s is read in a field for %s as %s", (typed, format, read) => {
  expect(readDate(typed, format, wallClock(at("2026-03-01T14:45:00+05:30")))?.format(format)).toBe(read);
});

function Kept({ onChange, ...picker }: InstantPickerProps) {
  const [value, setValue] = useState<number | undefined>(at("2026-03-02T10:00:00+05:30"));
  const change = (day?: number) => {
    setValue(day);
    onChange?.(day);
  };
  return <InstantPicker {...picker} format="DD-MM-YYYY" value={value} onChange={change} />;
}

test.each([
  ["5/3/2026", "05-03-2026", [at("2026-03-05T00:00:00+05:30")], 0],
  ["5/3/x", "02-03-2026", [], 1],
  ["9/3/2026", "02-03-2026", [], 1],
  // Not the midnight before it.
  ["2/3/2026", "02-03-2026", [], 0],
  ["", "", [undefined], 0],
])("a field with March 2 in which %j is typed reads %j once it is left", (typed, shown, given, told) => {
  for (const leave of [leaveField, (field: Element) => fireEvent.keyDown(field, { key: "Tab" })]) {
    const onChange = vi.fn((_at?: number) => {});
    vi.mocked(refuseEntry).mockClear();
    const { unmount } = render(
      <Kept disabledDate={(day) => day > at("2026-03-07T00:00:00+05:30")} onChange={onChange} />,
    );
    const field = screen.getByRole<HTMLInputElement>("textbox");
    field.focus();
    for (let end = 1; end <= typed.length; end++)
      fireEvent.change(field, { target: { value: typed.slice(0, end) } });
    if (!typed) fireEvent.change(field, { target: { value: "" } });
    expect(field.value).toBe(typed);
    leave(field);
    expect([field.value, onChange.mock.calls.flat()]).toEqual([shown, given]);
    expect(refuseEntry).toHaveBeenCalledTimes(told);
    unmount();
  }
});

test("a day that is barred can't be pressed, neither alone nor in a range", () => {
  const [onChange, onRange] = [vi.fn((_at?: number) => {}), vi.fn((_range?: TimeRange) => {})];
  const disabledDate = (day: number) => day > at("2026-03-07T00:00:00+05:30");
  const { unmount } = render(<Kept open disabledDate={disabledDate} onChange={onChange} />);
  for (const day of ["2026-03-09", "2026-03-05"]) fireEvent.click(screen.getByTitle(day));
  expect(onChange.mock.calls).toEqual([[at("2026-03-05T00:00:00+05:30")]]);
  unmount();
  const value: TimeRange = [at("2026-03-01T00:00:00+05:30"), at("2026-03-02T23:59:59+05:30")];
  render(<InstantRangePicker value={value} disabledDate={disabledDate} onChange={onRange} />);
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  for (const day of ["04", "09", "05"]) fireEvent.click(screen.getAllByTitle(`2026-03-${day}`)[0]!);
  expect(onRange.mock.calls).toEqual([[[at("2026-03-04T00:00:00+05:30"), at("2026-03-05T23:59:59+05:30")]]]);
});

test("where the page says itself what is wrong with a date, a barred one is handed to it", () => {
  const onChange = vi.fn((_at?: number) => {});
  render(<Kept takesAnyDate disabledDate={() => true} onChange={onChange} />);
  const field = screen.getByRole<HTMLInputElement>("textbox");
  field.focus();
  fireEvent.change(field, { target: { value: "9/3/2026" } });
  leaveField();
  expect([field.value, onChange.mock.lastCall]).toEqual(["09-03-2026", [at("2026-03-09T00:00:00+05:30")]]);
  expect(refuseEntry).not.toHaveBeenCalled();
});

test.each([
  ["05-03-2026", "09-03-2026"],
  ["02-03-2026", "07-03-2026"],
])("of a typed range from %s to %s the date that stands there already counts, too", (...typed) => {
  const onChange = vi.fn((_range?: TimeRange) => {});
  const value: TimeRange = [at("2026-03-02T00:00:00+05:30"), at("2026-03-09T23:59:59+05:30")];
  render(<InstantRangePicker format="DD-MM-YYYY" value={value} onChange={onChange} />);
  const fields = screen.getAllByRole("textbox");
  fireEvent.focus(fields[0]!);
  for (const [place, text] of typed.entries()) {
    fireEvent.change(fields[place]!, { target: { value: "" } });
    fireEvent.change(fields[place]!, { target: { value: text } });
    fireEvent.keyDown(fields[place]!, { key: "Enter" });
  }
  expect(onChange.mock.lastCall?.[0]?.map((end) => formatTime(end, "DD-MM-YYYY"))).toEqual(typed);
});

test("a range that would begin at a time to come is not taken", () => {
  const onChange = vi.fn((_range?: TimeRange) => {});
  const value: TimeRange = [at("2026-03-02T18:00:00+05:30"), at("2026-03-09T23:59:59+05:30")];
  const isToCome = (day: number) => day > at("2026-03-07T15:00:00+05:30");
  render(<InstantRangePicker showTime value={value} disabledDate={isToCome} onChange={onChange} />);
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  // At 18:00, as before.
  fireEvent.click(screen.getAllByTitle("2026-03-07")[0]!);
  leaveField();
  expect(onChange).not.toHaveBeenCalled();
  expect(refuseEntry).toHaveBeenCalledOnce();
});

test("a new start is taken beside an end that the page has set beyond the last day", () => {
  const onChange = vi.fn((_range?: TimeRange) => {});
  const value: TimeRange = [at("2026-03-02T00:00:00+05:30"), at("2026-03-09T23:59:59+05:30")];
  render(
    <InstantRangePicker
      format="DD-MM-YYYY"
      value={value}
      disabledDate={(day) => day > at("2026-03-09T15:00:00+05:30")}
      onChange={onChange}
    />,
  );
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  fireEvent.click(screen.getAllByTitle("2026-03-05")[0]!);
  leaveField();
  expect(onChange.mock.calls).toEqual([[[at("2026-03-05T00:00:00+05:30"), value[1]]]]);
  expect(refuseEntry).not.toHaveBeenCalled();
});

test("a range of months may last until the present one, whatever the day", () => {
  vi.useFakeTimers({ now: new Date("2027-03-02T10:00:00+05:30") });
  const onChange = vi.fn((_range?: TimeRange) => {});
  render(
    <InstantRangePicker picker="month" value={lastDays(7)} disabledDate={isAfterToday} onChange={onChange} />,
  );
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  fireEvent.click(screen.getByTitle("2027-01"));
  fireEvent.click(screen.getByTitle("2027-03"));
  expect(onChange.mock.calls).toEqual([[[at("2027-01-01T00:00+05:30"), at("2027-03-31T23:59:59+05:30")]]]);
});

test("a named range is taken as it is, though only its days are shown", () => {
  const onChange = vi.fn((_range?: TimeRange) => {});
  const range: TimeRange = [at("2026-03-07T23:59:00+05:30"), at("2026-03-14T23:59:00+05:30")];
  render(<InstantRangePicker open presets={() => ({ "Last 7 Days": range })} onChange={onChange} />);
  fireEvent.click(screen.getByText("Last 7 Days"));
  expect(onChange.mock.calls).toEqual([[range]]);
});

test("a typed time stays on its day", () => {
  const onChange = vi.fn((_at?: number) => {});
  render(<InstantTimePicker value={at("2026-03-02T10:00:00+05:30")} onChange={onChange} />);
  const field = screen.getByRole("textbox");
  fireEvent.change(field, { target: { value: "9:30" } });
  fireEvent.blur(field);
  expect(onChange.mock.calls).toEqual([[at("2026-03-02T09:30:00+05:30")]]);
});

test("where nothing can be typed, arrow keys pick a date over barred ones, and Enter takes it", () => {
  vi.useFakeTimers({ now: new Date("2026-12-28T15:30:00+05:30") });
  const onChange = vi.fn((_at?: number) => {});
  const press = (...keys: string[]) => {
    const field = screen.getByRole("textbox");
    for (const key of ["Enter", ...keys, "Enter"]) fireEvent.keyDown(field, { key });
  };
  const { unmount } = render(
    <InstantPicker
      inputReadOnly
      format="DD MMMM"
      disabledDate={(day) => day < at("2026-12-29T00:00:00+05:30")}
      onChange={onChange}
    />,
  );
  press("ArrowDown", "ArrowUp", "ArrowDown", "ArrowRight");
  expect(onChange.mock.calls).toEqual([[at("2027-01-06T00:00:00+05:30")]]);
  unmount();
  render(
    <InstantTimePicker
      inputReadOnly
      format="HH:00"
      disabledTime={() => ({ disabledHours: () => [16, 17] })}
      onChange={onChange}
    />,
  );
  press("ArrowDown", "ArrowRight", "ArrowDown");
  expect(formatTime(onChange.mock.lastCall![0]!, "HH:mm")).toBe("18:00");
});

test("a range of one's own may last until tonight, and stays when the page hears of it late", () => {
  const onOk = vi.fn((_range: TimeRange) => {});
  const [from, upto] = lastDays(1);
  const selectorOf = (range: TimeRange) => (
    <ParamDateRangeSelector
      selected_param_date_range="custom"
      from_time={range[0]}
      upto_time={range[1]}
      onOk={onOk}
    />
  );
  const { rerender } = render(selectorOf([from, upto]));
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  fireEvent.click(screen.getAllByTitle(formatTime(upto, "YYYY-MM-DD"))[0]!);
  fireEvent.click(screen.getByText("OK"));
  fireEvent.click(screen.getByText("OK"));
  rerender(selectorOf([startOf("day"), upto]));
  leaveField();
  expect(onOk.mock.calls).toEqual([[[startOf("day"), upto]]]);
});

test('a new start is taken by "OK" beside an end that the page has set beyond today', () => {
  const onOk = vi.fn((_range: TimeRange) => {});
  const [from, upto] = [startOf("day", lastDays(2)[0]), lastDays(1)[1] + 3 * 86_400];
  render(
    <ParamDateRangeSelector
      selected_param_date_range="custom"
      from_time={from}
      upto_time={upto}
      onOk={onOk}
    />,
  );
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  fireEvent.click(screen.getAllByTitle(formatTime(startOf("day"), "YYYY-MM-DD"))[0]!);
  fireEvent.click(screen.getByText("OK"));
  fireEvent.click(screen.getByText("OK"));
  expect(onOk.mock.calls).toEqual([[[startOf("day"), upto]]]);
});

test("on a phone Back closes the calendar that covers the page, and takes nothing from it", async () => {
  watchBack();
  vi.stubGlobal("innerWidth", 390);
  const [onChange, onOpenChange] = [vi.fn((_at?: number) => {}), vi.fn()];
  const value = at("2026-03-29T00:30:00+05:30");
  render(<InstantPicker showTime {...{ value, onChange, onOpenChange }} />);
  fireEvent.click(screen.getByRole("textbox"));
  fireEvent.click(screen.getByTitle("2026-03-30"));
  await pressBack();
  await vi.waitFor(() => expect(onOpenChange.mock.calls).toEqual([[true], [false]]));
  expect(onChange).not.toHaveBeenCalled();
  vi.unstubAllGlobals();
});
