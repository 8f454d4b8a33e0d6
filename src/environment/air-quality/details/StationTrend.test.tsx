import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import { formatTime, now, readIsoTime } from "@/data/time";
import type { LiveList } from "@/monitoring";
import { StationTrend } from "./StationTrend";

vi.mock("@/data/endpoints/data");
vi.mock("./TrendBody", () => ({ TrendBody: () => null }));

const settle = () => act(async () => {});
const type = (place: number, daysAgo: number) => {
  const input = screen.getAllByRole("textbox")[place]!;
  fireEvent.mouseDown(input);
  fireEvent.focus(input);
  const value = formatTime(now() - daysAgo * 86_400, "DD-MM-YYYY, HH:mm");
  fireEvent.change(input, { target: { value } });
  fireEvent.keyDown(input, { key: "Enter", code: "Enter" });
  return value;
};

test("a range of more than a week is refused, and the control goes back to the one that is shown", async () => {
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [] });
  const page = { client_id: 1, application_id: 6, user_preferences: {} } as unknown as PageProps;
  const live = { listen: () => () => {} } as unknown as LiveList;
  const rows = [{ key: "temp", name: "Temperature", unit: "°C", reading: 21, value: "21.00 °C" }];
  render(<StationTrend page={page} live={live} thing_id={7} time={now()} rows={rows} />);
  await settle();
  const dates = () => screen.getAllByRole<HTMLInputElement>("textbox").map(({ value }) => value);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Date range" }));
  fireEvent.click(screen.getByTitle("Custom"));

  const shown = [type(0, 6), type(1, 2)];
  await settle();
  expect(dates()).toEqual(shown);
  const [from_time, upto_time] = shown.map((date) =>
    readIsoTime(date.replace(/(\d+)-(\d+)-(\d+), /, "$3-$2-$1T")),
  );
  const asked = vi.mocked(getThingsParameterData).mock.calls.map(([, question]) => question);
  expect(asked.findLast(({ data_type }) => data_type === "raw")).toMatchObject({ from_time, upto_time });

  type(0, 12);
  type(1, 2);
  await settle();
  expect(dates()).toEqual(shown);
  expect(getThingsParameterData).toHaveBeenCalledTimes(asked.length);
});
