import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { formatTime, lastDays, startOf, type TimeRange } from "@/data/time";
import { setUserZone } from "@/data/time/zone";
import { InstantPicker } from "./InstantPicker";
import { ParamDateRangeSelector } from "./ParamDateRangeSelector";
import { planLimit } from "./plan-limit";

const at = (text: string) => Date.parse(text) / 1000;

beforeEach(() => setUserZone("Asia/Kolkata"));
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
  const onChange = vi.fn((_at?: number) => {});
  render(
    <InstantPicker
      open
      zone="America/New_York"
      value={at("2026-03-27T09:00:00-04:00")}
      onChange={onChange}
    />,
  );
  const today = screen.getByTitle("2026-03-28");
  expect(today.className).toContain("today");
  fireEvent.click(today);
  expect(onChange).toHaveBeenLastCalledWith(at("2026-03-28T00:00:00-04:00"));
});

test("what was picked counts without OK once the field is left, and not after Escape", () => {
  const onChange = vi.fn((_at?: number) => {});
  render(<InstantPicker open showTime value={at("2026-03-29T00:30:00+05:30")} onChange={onChange} />);
  const field = screen.getByRole("textbox");
  fireEvent.click(screen.getByTitle("2026-03-30"));
  fireEvent.keyDown(field, { key: "Escape" });
  fireEvent.blur(field);
  expect(onChange).not.toHaveBeenCalled();
  fireEvent.click(screen.getByTitle("2026-03-31"));
  fireEvent.blur(field);
  expect(onChange.mock.calls).toEqual([[at("2026-03-31T00:30:00+05:30")]]);
});

test.each([
  [10, "picked", undefined],
  [10, "confirmed", undefined],
  [3, "picked", [3, 5]],
])("a range from March 1 to 5 that is left with a new start on March %i, only %s", (day, how, taken) => {
  const of = (date: number) => at(`2026-03-0${date}T00:00:00+05:30`);
  const onOk = vi.fn((_range: TimeRange) => {});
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
  fireEvent.click(screen.getAllByTitle(`2026-03-${String(day).padStart(2, "0")}`)[0]!);
  if (how === "confirmed") fireEvent.click(screen.getByText("OK"));
  fireEvent.blur(document.activeElement ?? field);
  expect(onOk.mock.calls).toEqual(taken ? [[taken.map(of)]] : []);
});

test("a range of one's own may last until tonight", () => {
  const onOk = vi.fn((_range: TimeRange) => {});
  const [from, upto] = lastDays(1);
  render(
    <ParamDateRangeSelector
      selected_param_date_range="custom"
      from_time={from}
      upto_time={upto}
      onOk={onOk}
    />,
  );
  fireEvent.click(screen.getAllByRole("textbox")[0]!);
  fireEvent.click(screen.getAllByTitle(formatTime(upto, "YYYY-MM-DD"))[0]!);
  fireEvent.click(screen.getByText("OK"));
  fireEvent.click(screen.getByText("OK"));
  expect(onOk.mock.calls).toHaveLength(1);
  expect(onOk).toHaveBeenLastCalledWith([startOf("day"), upto]);
});
