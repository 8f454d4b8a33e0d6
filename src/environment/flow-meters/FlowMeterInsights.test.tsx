import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { readIsoTime, RENEWAL, setUserZone, startOf } from "@/data/time";
import { enterDate, press, textsOf } from "@/kit/fake-user";
import { FlowMeterDashboard } from "./FlowMeterDashboard";

vi.mock("@/data/endpoints/data");
vi.mock("./FlowMeterStatus", () => ({
  FlowMeterStatus: ({ page, things }: { page: PageProps; things: Thing[] }) =>
    `Status of ${things.map(({ name }) => name).join(" and ")} of ${page.client_id}`,
}));
/** Columns by time, or bars by meter. */
interface Chart {
  graphData: {
    config: { timezone?: string; xAxis: { categories?: string[] }; yAxis: { title: { text: string } } };
    series_data: { data: (number | [time: number, volume: number | null])[] }[];
  };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { config, series_data } }: Chart) => (
    <output
      data-zone={config.timezone}
      title={[config.yAxis.title.text, ...(config.xAxis.categories ?? [])].join(" ")}
    >
      {series_data[0]!.data
        .map((point) => (typeof point === "number" ? point : point[1]))
        .filter((volume) => volume !== null)
        .join(" ")}
    </output>
  ),
}));
afterEach(() => vi.useRealTimers());

const NOW = Date.parse("2026-03-10T10:00Z") / 1000;
const settle = () => act(() => vi.advanceTimersByTimeAsync(100));

test("of ten meters and more, those with the largest volumes come first, until the smallest are asked for", async () => {
  const things = Array.from({ length: 10 }, (_, id) => ({ id, name: `M${id}`, category: 86 }) as Thing);
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { things: ids, upto_time }) => ({
    status: "success",
    data: ids.map((thing_id) => ({
      thing_id,
      time: startOf("day", upto_time),
      parameter_values: { t_flow: { sum: (thing_id * 3) % 10 } },
    })),
  }));
  vi.mocked(getThingsParameterData).mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  const page = { client_id: 5, application_id: 16, user_preferences: {} } as unknown as PageProps;
  render(<FlowMeterDashboard {...page} totalData={{ status: "success", things }} pageBtn="insights" />);
  await screen.findByText("The consumption could not be loaded. No network");
  expect(screen.queryByText("Flowmeters")).toBeNull();
  await press("Try again");
  await screen.findByText("Flowmeters");
  const bars = () => screen.getAllByRole("status")[1]!.textContent;
  expect(bars()).toBe("9 8 7 6 5 4 3 2 1 0");
  screen.getByTitle("Flow Volume M3 M6 M9 M2 M5 M8 M1 M4 M7 M0");
  fireEvent.mouseDown(screen.getAllByRole("combobox").at(-1)!);
  fireEvent.click(screen.getByTitle("Last 10 Assets"));
  expect(bars()).toBe("0 1 2 3 4 5 6 7 8 9");
  expect(textsOf(".ant-select-content").at(-1)).toBe("Last 10 Assets");
});

const things = ["Inlet", "Outlet"].map(
  (name, place): Thing =>
    ({
      id: place + 1,
      name,
      category: 86,
      // The first one doesn't tell its unit.
      parameters: place === 0 ? [] : [{ key: "t_flow", name: "Flow", unit: "m³" }],
    }) as Thing,
);
const page = {
  client_id: 5,
  application_id: 16,
  logged_in_user_client_id: 1,
  user_preferences: { timezone: "UTC" },
} as unknown as PageProps;

test("each named range, such as Yesterday, tells the volume that flowed in it", async () => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: NOW * 1000 });
  const hours = {
    "2026-03-11T02:00": 5,
    "2026-03-10T08:00": 1,
    "2026-03-09T20:00": 20,
    "2026-03-09T08:00": 10,
  };
  const days = {
    "2026-03-10": 1,
    "2026-03-09": 30,
    "2026-03-01": 100,
    "2026-02-08": 1000,
    "2026-02-01": 10_000,
    "2026-01-31": 100_000,
  };
  vi.mocked(getThingsParameterData).mockImplementation(
    async (_, { from_time, upto_time, aggregation_period }) => ({
      status: "success",
      data: Object.entries(aggregation_period === 3600 ? hours : days)
        .map(([time, sum]) => ({
          thing_id: 1,
          time: readIsoTime(time)!,
          parameter_values: { t_flow: { sum } },
        }))
        .filter(({ time }) => time >= from_time && time <= upto_time),
    }),
  );
  render(<FlowMeterDashboard {...page} totalData={{ status: "success", things }} pageBtn="insights" />);
  const volumes = [];
  for (const name of ["Last 24 hours", "Today", "Yesterday", "Last 30 days", "This Month", "Last Month"]) {
    fireEvent.click(screen.getByText(name));
    await settle();
    volumes.push(textsOf(".flow-kpis > *")[0]);
  }
  expect(volumes).toEqual([
    "Last 24 hours' Consumption21.00 m³",
    "Today's Consumption1.00 m³",
    "Yesterday's Consumption30.00 m³",
    "Last 30 days' Consumption1131.00 m³",
    "This  Month's Consumption131.00 m³",
    "Last  Month's Consumption11000.00 m³",
  ]);
  // On a page that stays open tomorrow is today.
  fireEvent.click(screen.getByText("Today"));
  await settle();
  vi.setSystemTime(readIsoTime("2026-03-11T03:00") * 1000);
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(textsOf(".flow-kpis > *")[0]).toBe("Today's Consumption5.00 m³");
});

test("the volumes of all meters are added up, by the day and by the meter, for the chosen time", async () => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: NOW * 1000 });
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { things: ids }) => ({
    status: "success",
    data: ids.flatMap((thing_id) =>
      [1, 2].map((day) => ({
        thing_id,
        time: NOW - 36_000 - day * 86_400,
        parameter_values: { t_flow: { sum: 10 * thing_id + day } },
      })),
    ),
  }));
  render(<FlowMeterDashboard {...page} totalData={{ status: "success", things }} pageBtn="insights" />);
  await settle();
  const asked = () => vi.mocked(getThingsParameterData).mock.lastCall![1];
  const shown = () => screen.getAllByRole("status").map(({ textContent }) => textContent);
  const ofFlow = { things: [1, 2], parameters: ["t_flow"], parameter_attributes: ["sum"] };
  expect(asked()).toMatchObject({ ...ofFlow, aggregation_period: 86_400 });
  expect(document.querySelector(".flow-kpis")!.textContent).toBe(
    "Last 30 days' Consumption66.00 m³Average Consumption (Daily, per meter)16.50 m³" +
      "Maximum Consumption (Daily, per meter)22.00 m³Minimum Consumption (Daily, per meter)11.00 m³",
  );
  screen.getByText("Status of Inlet and Outlet of 5");
  expect(shown()).toEqual(["34 32", "23 43"]);
  const titles = screen.getAllByRole("status").map(({ title }) => title);
  expect(titles).toEqual(["Flow Volume (m³)", "Flow Volume (m³) Inlet Outlet"]);
  expect(screen.getAllByRole("status")[0]!.dataset["zone"]).toBe("UTC");
  // Whoever looks at them, they are this customer's.
  const owners = vi
    .mocked(getThingsParameterData)
    .mock.calls.map(([ids]) => `${ids.client_id}/${ids.application_id}`);
  expect(new Set(owners)).toEqual(new Set(["5/16"]));

  fireEvent.mouseDown(screen.getByRole("combobox"));
  const volumes = [];
  for (const meter of ["Outlet", "Inlet", "Outlet"]) {
    fireEvent.click(document.querySelector(`.ant-select-item[title="${meter}"]`)!);
    await settle();
    volumes.push(shown()[0]);
  }
  // Outlet alone, both, and Inlet alone.
  expect(volumes).toEqual(["22 21", "34 32", "12 11"]);
  expect(shown()[1]).toBe("23 43");

  fireEvent.click(screen.getByText("Yesterday"));
  await settle();
  expect(asked()).toMatchObject({ aggregation_period: 3600, from_time: NOW - 34 * 3600 });
  screen.getByText("Yesterday's Consumption");
  // The chart over time is still that of Inlet alone.
  expect(shown()).toEqual(["11", "11 21"]);

  fireEvent.click(screen.getByLabelText("Custom"));
  // An own period begins with the one that was shown.
  const period = () => screen.getAllByRole<HTMLInputElement>("textbox").map(({ value }) => value);
  expect(period()).toEqual(["09-03-26, 00:00", "09-03-26, 23:59"]);
  for (const [place, value] of ["08-03-26, 06:00", "09-03-26, 06:00"].entries()) {
    enterDate(screen.getAllByRole("textbox")[place]!, value);
  }
  await settle();
  expect(asked()).toMatchObject({
    aggregation_period: 3600,
    from_time: readIsoTime("2026-03-08T06:00"),
    upto_time: readIsoTime("2026-03-09T06:00"),
  });
  expect(period()).toEqual(["08-03-26, 06:00", "09-03-26, 06:00"]);
  expect(textsOf(".flow-kpis > *")).toEqual([
    " Consumption66.00 m³",
    "Average Consumption (Hourly, per meter)16.50 m³",
    "Maximum Consumption (Hourly, per meter)22.00 m³",
    "Minimum Consumption (Hourly, per meter)11.00 m³",
  ]);
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "403", message: "Access denied" } as never);
  const refused = "The consumption could not be loaded. Access denied";
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  // What can't be renewed stays, and is said to be old.
  screen.getByText(refused);
  expect(textsOf(".flow-kpis > *")[0]).toBe(" Consumption66.00 m³");
  fireEvent.click(screen.getByLabelText("Back to the ranges"));
  await settle();
  screen.getByText(refused);
  expect(textsOf(".flow-kpis > *")).toEqual([]);
  expect(asked()).toMatchObject({ aggregation_period: 86_400 });
});
