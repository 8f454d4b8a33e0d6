import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { readIsoTime, setUserZone } from "@/data/time";
import { textsOf } from "@/kit/fake-user";
import { RideWindowFields } from "./RideWindowFields";
import type { RideWindow } from "./window";

afterEach(() => void vi.useRealTimers());

test.each([
  [
    "a rider, who has to get there first, from 17:00",
    "rider",
    ["Pick up time", "Drop off time"],
    ["17:00", "18:00", "19:00"],
  ],
  [
    "the hub, which has the bikes at hand, from 16:00",
    "vendor",
    ["Start time", "End time"],
    ["16:00", "17:00", "18:00", "19:00"],
  ],
] as const)("at 16:15 a ride may begin today for %s", (_, booker, [start, end], hours) => {
  setUserZone("Asia/Kolkata");
  vi.setSystemTime("2026-11-17T16:15+05:30");
  const onChange = vi.fn<(window: RideWindow) => void>();
  const pickDay = readIsoTime("2026-11-17T00:00:00");
  render(<RideWindowFields booker={booker} value={{ pickDay }} onChange={onChange} />);
  expect(screen.getByLabelText<HTMLInputElement>(end).disabled).toBe(true);
  fireEvent.mouseDown(screen.getByLabelText(start));
  fireEvent.click(screen.getByLabelText(start));
  expect(textsOf(".ant-picker-time-panel-cell")).toEqual(hours);
  fireEvent.click(screen.getByText("18:00"));
  fireEvent.click(screen.getByText("OK"));
  expect(onChange.mock.lastCall![0]).toMatchObject({
    pickDay,
    start_time: readIsoTime("2026-11-17T18:00:00"),
  });
});
