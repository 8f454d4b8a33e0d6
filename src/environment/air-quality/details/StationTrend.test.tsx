import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { LiveBucket } from "@/data/live";
import { formatTime, now, readIsoTime } from "@/data/time";
import { enterDate, offered, press } from "@/kit/fake-user";
import type { LiveList } from "@/monitoring";
import { StationTrend } from "./StationTrend";
import type { Trend } from "./TrendBody";

vi.mock("@/data/endpoints/data");
vi.mock("./TrendBody", () => ({
  TrendBody: ({ trend }: { trend: Trend }) => (
    <output>{trend.points.map(([, value]) => value).join(" ")}</output>
  ),
}));

type LiveListener = Parameters<LiveList["listen"]>[0];

const settle = () => act(async () => {});
const type = (place: number, daysAgo: number) => {
  const value = formatTime(now() - daysAgo * 86_400, "DD-MM-YYYY, HH:mm");
  enterDate(screen.getAllByRole("textbox")[place]!, value);
  return value;
};
const dates = () => screen.getAllByRole<HTMLInputElement>("textbox").map(({ value }) => value);
const lastAsked = () =>
  vi
    .mocked(getThingsParameterData)
    .mock.calls.map(([, question]) => question)
    .findLast(({ data_type }) => data_type === "raw")!;

/** Opens the trend, and gives what sends it a live reading. */
async function open() {
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [] });
  const page = { client_id: 1, application_id: 6, user_preferences: {} } as unknown as PageProps;
  const listeners = new Set<LiveListener>();
  const listen = (listener: LiveListener) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  };
  const rows = [
    { key: "temp", name: "Temperature", unit: "°C", reading: 21, value: "21.00 °C" },
    { key: "humidity", name: "Humidity", unit: "%", reading: 40, value: "40.00 %" },
    { key: "wspeed", name: "Wind Speed", unit: "km/h", reading: 12, value: "12.00 km/h" },
  ];
  const live = { listen } as unknown as LiveList;
  render(<StationTrend page={page} live={live} thing_id={7} time={now()} rows={rows} />);
  await settle();
  return (data: object) =>
    act(() => {
      const raw_data = [{ thing_id: 7, time: now(), type: "raw", data }];
      for (const { onData } of listeners) onData?.({ raw_data } as unknown as LiveBucket);
    });
}

/** Chooses days of one's own, and gives what the field shows of them. */
async function chooseDays() {
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Date range" }));
  fireEvent.click(screen.getByTitle("Custom"));
  const shown = [type(0, 6), type(1, 2)];
  await settle();
  return shown;
}

test("a range of more than a week is refused, and the control goes back to the one that is shown", async () => {
  await open();
  const shown = await chooseDays();
  expect(dates()).toEqual(shown);
  const [from_time, upto_time] = shown.map((date) =>
    readIsoTime(date.replace(/(\d+)-(\d+)-(\d+), /, "$3-$2-$1T")),
  );
  expect(lastAsked()).toMatchObject({ from_time, upto_time });
  // Their averages are those of the same hours.
  const { calls } = vi.mocked(getThingsParameterData).mock;
  const ofHours = calls.findLast(([, { data_type }]) => data_type === "aggregate")![1];
  expect(Math.abs(Number(ofHours.from_time) - from_time!)).toBeLessThanOrEqual(3600);
  expect(Math.abs(Number(ofHours.upto_time) - upto_time!)).toBeLessThanOrEqual(3600);

  const { length } = vi.mocked(getThingsParameterData).mock.calls;
  type(0, 12);
  type(1, 2);
  await settle();
  expect(dates()).toEqual(shown);
  expect(getThingsParameterData).toHaveBeenCalledTimes(length);
  await screen.findByText("Please enter time duration within 7 days");

  // A whole week isn't more.
  const at = now();
  const week = [9, 2].map((daysAgo) => formatTime(at - daysAgo * 86_400, "DD-MM-YYYY, HH:mm"));
  for (const [place, value] of week.entries()) enterDate(screen.getAllByRole("textbox")[place]!, value);
  await settle();
  expect(dates()).toEqual(week);
});

test("a range of one's own goes for all parameters and takes no live readings, which the last 24 hours do", async () => {
  const send = await open();
  const drawn = () => screen.getByRole("status").textContent;
  send({ temp: 22 });
  expect(drawn()).toBe("22");
  await chooseDays();
  const { from_time, upto_time } = lastAsked();
  send({ temp: 23 });
  expect(drawn()).toBe("");
  await press("Humidity");
  expect(lastAsked()).toMatchObject({ parameters: ["humidity"], from_time, upto_time });
  // A phone has a select in place of the list. It offers the wind, too, which wide windows show on a dial.
  fireEvent.mouseDown(screen.getByLabelText("Parameter"));
  expect(offered().slice(-3)).toEqual(["Temperature", "Humidity", "Wind Speed"]);
  fireEvent.click(screen.getByText("Temperature", { selector: ".ant-select-item-option *" }));
  await settle();
  expect(lastAsked()).toMatchObject({ parameters: ["temp"], from_time, upto_time });
  await press("Back to the named ranges");
  await settle();
  expect(lastAsked().upto_time).toBeGreaterThan(now() - 3600);
  send({ temp: 41 });
  expect(drawn()).toBe("41");
});
