import type { ComponentProps } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Mission, ThingDataQuery } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { getThingMakeNames } from "@/data/things";
import { readIsoTime, setUserZone, type TimeRange } from "@/data/time";
import { textsOf } from "@/kit/fake-user";
import { shortAddressOf } from "@/kit/maps/places";
import { csvLinesOf } from "@/kit/report/csv-lines";
import { writeReport } from "@/kit/report/write-report";
import { getTripsCatwiseColumns } from "../list/columns";
import { describeTrip } from "./trip";
import { TripDetailsPanel } from "./TripDetailsPanel";

vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/things", async (original) => ({
  ...(await original<object>()),
  getThingMakeNames: vi.fn<typeof getThingMakeNames>(),
}));
vi.mock("@/kit/maps/places");
vi.mock("@/kit/maps/TripMap", () => ({
  // The way leads due north: all its points have one longitude.
  TripMap: ({ path }: { path: { lat: number; lng: number }[] }) =>
    `Way ${path.flatMap(({ lat, lng }) => (lng === 73 ? lat : [])).join(" ")}`,
}));
vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Trip Details.pdf"),
}));
interface Chart {
  graphData: {
    config: { timezone: string };
    series_data: { name: string; data: [time: number, value: number | null][] }[];
  };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { config, series_data } }: Chart) => (
    <output title={config.timezone}>
      {series_data.map(({ name, data }) => `${name} ${data.map((point) => point[1]).join(" ")}`).join()}
    </output>
  ),
}));

/** Every chart is in sight. */
vi.stubGlobal(
  "IntersectionObserver",
  class {
    constructor(private readonly tell: (entries: { isIntersecting: boolean }[]) => void) {}
    observe = () => this.tell([{ isIntersecting: true }]);
    disconnect() {}
  },
);

const trip: Mission = { Id: 77, Devices: ["7"], StartDate: "2026-03-01T08:00", EndDate: "2026-03-01T10:00" };
const range: TimeRange = [readIsoTime("2026-03-01T08:00"), readIsoTime("2026-03-01T10:00")];

const row = {
  distance: "60.00",
  runhour: "02 : 00 : 00",
  start_fuel: "100.00",
  fuel_cons: "12.00",
  speed: "30.00",
  top_speed: "72.00",
};
const columns = getTripsCatwiseColumns(67, {});

beforeEach(() => {
  vi.clearAllMocks();
  Element.prototype.scrollIntoView = () => {};
  const thing_details = { make: "3", model: "X5", kva: "" };
  const parameters = [
    { key: "speed", name: "Speed", unit: "km/h" },
    { key: "fuel", name: "Fuel", unit: "%" },
    { key: "mc_st", name: "Status", unit: "" },
  ];
  vi.mocked(getClientThingsList).mockResolvedValue({
    status: "success",
    things: [
      { id: 6, name: "Bus", category: 67, thing_details: { model: "Z1" }, parameters: [] },
      { id: 7, name: "Van", category: 67, thing_details, parameters },
    ],
  } as never);
  vi.mocked(getThingMakeNames).mockResolvedValue({ 3: "Tarrow" });
  vi.mocked(getThingsParameterData).mockImplementation((async (_: object, asked: ThingDataQuery) => ({
    status: "success",
    data: [0, 3600, 7200]
      .filter((after) => asked.from_time + after <= asked.upto_time)
      .map((after) => ({
        thing_id: 7,
        time: asked.from_time + after,
        parameter_values: { lat: 18 + after / 7200, long: 73, speed: after / 100, fuel: 50 - after / 720 },
      })),
  })) as never);
  vi.mocked(shortAddressOf).mockImplementation(async ({ lat }) => `Street ${lat}`);
});

test("a partner sees a customer's trip with its vehicle, its figures, its way and what was measured", async () => {
  const goBack = vi.fn(() => {});
  const brand = { vendor_name: "Hire", is_white_label: true };
  const client_name = "Mills";
  const { container } = render(
    <TripDetailsPanel
      page={{ client_id: 5, application_id: 17, user_preferences: {}, client_name, ...brand } as PageProps}
      trip={trip}
      row={row}
      columns={columns}
      things={[{ id: 7, name: "Van", category: 67, customer_id: 11 }]}
      category={67}
      isNarrow={false}
      goBack={goBack}
    />,
  );
  await screen.findAllByText("Street 19");
  await screen.findByText("72.00", { selector: ".trip-trends *" });
  await screen.findByText(/Tarrow/);
  const nodes = document.createTreeWalker(container, NodeFilter.SHOW_TEXT);
  const texts: string[] = [];
  while (nodes.nextNode()) texts.push(nodes.currentNode.textContent!);
  const shown = texts.join("|");
  expect(shown.split("|Select Parameter")[0]).toBe(
    [
      "Van|Make: Tarrow · Model: X5|01 Mar 2026, 08:00 to 01 Mar 2026, 10:00|Download PDF",
      "Distance (Km)|60.00|Runhour (HH:MM:SS)|02 : 00 : 00|Fuel Consumed (L)|12.00",
      "Average Speed (Km/Hr)|30.00|Top Speed (Km/Hr)|72.00",
      "Way 18 18.5 19",
      "Start: |01 Mar 2026, 08:00|Street 18|End: |01 Mar 2026, 10:00|Street 19",
      "Street 18|08:00|Street 18.5|09:00|Street 19|10:00",
    ].join("|"),
  );
  // Of all that it sends, only what drivers look at has a trend.
  expect(shown).toContain("Parameters|Speed| (|km/h|)|Fuel| (|%|)|Speed| (|km/h|)| |Average|36.00");
  expect(shown).toContain("Maximum|72.00|(On |01 Mar, 10:00");

  expect(vi.mocked(getClientThingsList).mock.calls).toEqual([[{ client_id: 11, application_id: 16 }]]);
  expect(vi.mocked(getThingMakeNames).mock.calls).toEqual([[11, 16, 67]]);
  const asked = vi.mocked(getThingsParameterData).mock.calls.map(([ids, query]) => ({ ...ids, ...query }));
  expect(asked).toMatchObject(
    [["fuel", "speed", "lat", "long"], ["speed"]].map((parameters) => ({
      client_id: 11,
      application_id: 16,
      things: [7],
      from_time: range[0],
      upto_time: range[1],
      parameters,
    })),
  );
  fireEvent.click(screen.getByRole("button", { name: /^Fuel/ }));
  await screen.findByText("45.00", { selector: ".trip-trends *" });
  // Between readings an hour apart nothing is known.
  await vi.waitFor(() =>
    expect(document.querySelector(".trip-trends")!.textContent).toMatch(/Fuel 50 +45 +40$/),
  );
  fireEvent.click(screen.getByText("Download PDF"));
  await vi.waitFor(() => expect(writeReport).toHaveBeenCalledOnce());
  const [file, format, look] = vi.mocked(writeReport).mock.lastCall!;
  expect(look).toMatchObject({ ...brand, header: { right: { text: client_name } } });
  expect([format, ...(await csvLinesOf(file)).slice(0, 4)]).toEqual([
    "pdf",
    "Van",
    "(From 01 Mar 2026, 08:00 to 01 Mar 2026, 10:00)",
    "Parameter,Value",
    "Distance (Km),60.00",
  ]);
  // Its charts hold what was measured at nine o'clock: the speed, and the fuel.
  const atNine = readIsoTime("2026-03-01T09:00") * 1000;
  for (const reading of [36, 45]) expect(JSON.stringify(file)).toContain(`[${atNine},${reading}]`);
  fireEvent.click(screen.getByRole("button", { name: "Close" }));
  expect(goBack).toHaveBeenCalledOnce();
});

test("a trip's file names its vehicle, its time and its main figures", async () => {
  const thing = { id: 7, name: "Van", category: 67 };
  const file = { thing, range, row, columns, readings: { path: [], speed: [], fuel: [] } };
  const electric = { ...file, thing: { ...thing, category: 76 } };
  expect((await csvLinesOf(describeTrip(electric))).at(-1)).toBe("Speed");
  expect(await csvLinesOf(describeTrip(file))).toEqual([
    "Van",
    "(From 01 Mar 2026, 08:00 to 01 Mar 2026, 10:00)",
    "Parameter,Value",
    "Distance (Km),60.00",
    "Runhour (HH:MM:SS),02 : 00 : 00",
    "Fuel Consumed (L),12.00",
    "Average Speed (Km/Hr),30.00",
    "Top Speed (Km/Hr),72.00",
    "Speed",
    "Fuel Level",
  ]);
});

const refusal = { status: "403", message: "Access denied" };
const page = { client_id: 5, application_id: 16, user_preferences: {} } as PageProps;

test.each<[string, Partial<ComponentProps<typeof TripDetailsPanel>>, object | undefined, RegExp]>([
  [
    "a phone tells all figures of the list below the way, and no trends",
    { isNarrow: true },
    undefined,
    /^(?!.*(PDF|Select Parameter)).*Way 18 18.5 19.*Distance \(Km\)60.00.*02 : 00 : 00.*Fuel Before Trip \(L\)100.00.*12.00.*Mileage \(Km\/L\)-.*30.00.*72.00.*Tags-/,
  ],
  [
    "a phone tells all figures of a generator's run, which has no way",
    { isNarrow: true, category: 18, columns: getTripsCatwiseColumns(18, { template_id: 24 }) },
    undefined,
    /^(?!.*(Way|Street)).*Runhour \(HH:MM:SS\)02 : 00 : 00.*Start Fuel \(L\)100.00.*Energy Generated \(kWh\)-/,
  ],
  [
    "the trip of an electric vehicle has its way and its tiles, too",
    { category: 76, columns: getTripsCatwiseColumns(76, {}) },
    undefined,
    /Distance \(Km\)60.00.*Top Speed \(Km\/Hr\)72.00.*Way 18 18.5 19/,
  ],
  [
    "a vehicle that a partner has given to nobody is asked for in the partner's own name",
    { page: { ...page, application_id: 17 }, things: [{ id: 7, name: "Van", category: 67 }] },
    undefined,
    /Make: Tarrow · Model: X5.*Way 18 18.5 19/,
  ],
  [
    "all times are told on the clock that the user has chosen",
    { page: { ...page, user_preferences: { time_format: "12_hr" } } },
    undefined,
    /08:00 AM to 01 Mar 2026, 10:00 AM.*Start: 01 Mar 2026, 08:00 AM.*End: 01 Mar 2026, 10:00 AM.*Street 1808:00 AM/,
  ],
  [
    "a trip that goes on has a last position, and no end yet",
    { trip: { ...trip, EndDate: "NA" } },
    undefined,
    /08:00 to Ongoing(?!.*End:).*Last Position: 01 Mar 2026, 10:00Street 19/,
  ],
  [
    "without a start there are no readings that could be another trip's",
    { trip: { ...trip, StartDate: "" } },
    undefined,
    /^(?!.*(PDF|Way|Select Parameter)).*Tarrow.*- to 01 Mar 2026, 10:00.*Distance \(Km\)60.00.*It is not known when this trip began/,
  ],
  [
    "a trip without a position has no way, and says so",
    {},
    { status: "success", data: [] },
    /^(?!.*Way).*PDF.*Distance \(Km\)60.00.*No trip data available.*Select Parameter/,
  ],
  [
    "refused readings leave the figures of the list",
    {},
    refusal,
    /PDF.*Distance \(Km\)60.00.*Top Speed \(Km\/Hr\)72.00.*Access denied.*Select Parameter/,
  ],
])("%s", async (_, changes, answer, shown) => {
  if (answer) vi.mocked(getThingsParameterData).mockResolvedValue(answer as never);
  const { container } = render(
    <TripDetailsPanel
      page={page}
      // Rented from another, and driven by this customer.
      things={[{ id: 7, name: "Van", category: 67, customer_id: 11 }]}
      {...{ trip, row, columns, category: 67, isNarrow: false, goBack: () => {} }}
      {...changes}
    />,
  );
  await vi.waitFor(() => expect(container.textContent).toMatch(shown));
  for (const [ids] of vi.mocked(getThingsParameterData).mock.calls)
    expect(ids).toEqual({ client_id: 5, application_id: 16 });
});

test("the platform's staff see the way of a customer's trip, too, which is asked for in that customer's name", async () => {
  const things = [{ id: 7, name: "Van", category: 67, customer_id: 11 }];
  const ofStaff = { ...page, client_id: 1, application_id: 12 };
  const { container } = render(
    <TripDetailsPanel
      {...{ page: ofStaff, things, trip, row, columns, category: 67, isNarrow: true, goBack() {} }}
    />,
  );
  await vi.waitFor(() => expect(container.textContent).toContain("Way 18 18.5 19"));
  const owners = vi.mocked(getThingsParameterData).mock.calls.map(([ids]) => ids);
  expect(owners).toEqual([{ client_id: 11, application_id: 16 }]);
});

test("where nobody knows the address of a trip's start, only its end is told, and where none is known it says so", async () => {
  vi.mocked(shortAddressOf).mockImplementation(async ({ lat }) => (lat === 18 ? "" : `Street ${lat}`));
  const things = [{ id: 7, name: "Van", category: 67 }];
  const { container } = render(
    <TripDetailsPanel {...{ page, things, trip, row, columns, category: 67, isNarrow: true, goBack() {} }} />,
  );
  await vi.waitFor(() =>
    expect(container.textContent).toContain("Way 18 18.5 19End: 01 Mar 2026, 10:00Street 19Distance"),
  );
  // Those that are still looked up aren't missing.
  vi.mocked(shortAddressOf).mockReturnValue(new Promise(() => {}));
  const early = render(
    <TripDetailsPanel {...{ page, things, trip, row, columns, category: 67, isNarrow: true, goBack() {} }} />,
  );
  await vi.waitFor(() => expect(early.container.textContent).toContain("Way 18 18.5 19Distance"));
  vi.mocked(shortAddressOf).mockResolvedValue("");
  const other = render(
    <TripDetailsPanel {...{ page, things, trip, row, columns, category: 67, isNarrow: true, goBack() {} }} />,
  );
  await vi.waitFor(() =>
    expect(other.container.textContent).toContain("Way 18 18.5 19No addresses were foundDistance"),
  );
});

test("a tablet that is turned while a trip is open shows its trends, too", async () => {
  const panel = (isNarrow: boolean) => (
    <TripDetailsPanel
      page={page}
      things={[{ id: 7, name: "Van", category: 67 }]}
      {...{ trip, row, columns, category: 67, isNarrow, goBack: () => {} }}
    />
  );
  const { container, rerender } = render(panel(true));
  await vi.waitFor(() => expect(container.textContent).toMatch(/Way 18 18.5 19/));
  rerender(panel(false));
  await vi.waitFor(() =>
    expect(container.textContent).toMatch(/^VanMake: Tarrow · Model: X5.*Select Parameter.*Maximum72.00/),
  );
});

test("what a lost network took of a trip is there when it is tried again", async () => {
  const lost = new RequestFailure("failed", "No network");
  vi.mocked(getClientThingsList).mockRejectedValueOnce(lost);
  vi.mocked(getThingsParameterData).mockRejectedValueOnce(lost);
  const { container } = render(
    <TripDetailsPanel
      page={page}
      things={[{ id: 7, name: "Van", category: 67 }]}
      {...{ trip, row, columns, category: 67, isNarrow: false, goBack: () => {} }}
    />,
  );
  await vi.waitFor(() => expect(screen.getAllByText("No network")).toHaveLength(2));
  expect(container.textContent).not.toMatch(/Way|Select Parameter/);
  for (const again of screen.getAllByText("Try again")) fireEvent.click(again);
  await vi.waitFor(() =>
    expect(container.textContent).toMatch(/Tarrow.*Way 18 18.5 19.*Street 19.*Select Parameter/),
  );
});

test("of a generator's run the quantity that was pressed last is drawn in its unit, its phases together", async () => {
  setUserZone("Asia/Dubai");
  onTestFinished(() => setUserZone());
  const phases = ["gvol_r", "gvol_y"].map((key) => ({ key, name: key.slice(-1).toUpperCase(), unit: "V" }));
  const load = { key: "load_percentage", name: "Load", unit: "%", allowed_visualizations: ["raw"] };
  const parameters = [...phases, load];
  const set = { id: 7, name: "Set", category: 18, thing_details: { kva: "125" }, parameters };
  vi.mocked(getThingsParameterData).mockImplementation((async (_: object, { from_time }: ThingDataQuery) => ({
    status: "success",
    data: [0, 60].map((after) => ({
      thing_id: 7,
      time: from_time + after,
      parameter_values: { gvol_r: 230 + after, gvol_y: 231 + after, load_percentage: 40 + after / 6 },
    })),
  })) as never);
  render(
    <TripDetailsPanel
      page={page}
      things={[set]}
      {...{ trip, row, columns, category: 18, isNarrow: false, goBack: () => {} }}
    />,
  );
  const drawn = () => textsOf(".trip-trends > section").at(-1)!.trim();
  await vi.waitFor(() => expect(drawn()).toBe("Generator L-N VoltageR 230 290 ,Y 231 291"));
  screen.getByText("125 kva");
  // It stands still: there is no way, and no file of one.
  expect(screen.queryByText(/^Way|Download PDF/)).toBeNull();
  fireEvent.click(screen.getByRole("button", { name: /^Load/ }));
  const load40To50 = "Average45.00 Minimum40.00(On 01 Mar, 08:00) Maximum50.00(On 01 Mar, 08:01)Load 40 50";
  await vi.waitFor(() => expect(drawn()).toBe(`Load (%) ${load40To50}`));
  expect(screen.getByTitle("Asia/Dubai").textContent).toMatch(/^Load 40 50/);
  const lost = new RequestFailure("failed", "No network");
  vi.mocked(getThingsParameterData).mockRejectedValueOnce(lost);
  fireEvent.click(screen.getByRole("button", { name: /^Generator/ }));
  await vi.waitFor(() => expect(drawn()).toMatch(/No network/));
  fireEvent.click(screen.getByText("Try again"));
  await vi.waitFor(() => expect(drawn()).toBe("Generator L-N VoltageR 230 290 ,Y 231 291"));
  // Who presses on at once has the last one, also when the first one's readings come later.
  const answer = vi.mocked(getThingsParameterData).getMockImplementation()!;
  let arrive = () => {};
  const late = new Promise<void>((resolve) => (arrive = resolve));
  vi.mocked(getThingsParameterData).mockImplementationOnce((...asked) => late.then(() => answer(...asked)));
  for (const name of [/^Generator/, /^Load/]) fireEvent.click(screen.getByRole("button", { name }));
  await vi.waitFor(() => expect(drawn()).toBe(`Load (%) ${load40To50}`));
  await act(async () => arrive());
  expect(drawn()).toBe(`Load (%) ${load40To50}`);
});
