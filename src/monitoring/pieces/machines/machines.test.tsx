import { act, render, screen } from "@testing-library/react";
import { mapValues, pick } from "es-toolkit";
import { useState } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { processThingsList } from "@/data/digest";
import { getFaultsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import type { LatestRow } from "@/data/live";
import type { Thing, ThingParameter } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import type { ClientApplication } from "@/data/requests/endpoint";
import { RENEWAL, setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import type { Position } from "@/kit/maps/geometry";
import { MapGoogleLive } from "@/kit/maps/MapGoogleLive";
import type { TimedPoint } from "@/kit/maps/trip-path";
import { phone } from "@/phone";
import { getThingPreference } from "../../one-thing/stored-choices";
import { FuelPanelCard } from "../panel-card/FuelPanelCard";
import { reading } from "../sample-reading";
import { linesOf, saidOf, textOf } from "../text-of";
import { generatorOptions } from "./generator-options";
import { ListArea } from "./ListArea";
import { MapArea } from "./MapArea";
// Here already, so that no test waits for it.
import "../tank-trend/TankTrend";

vi.mock("@/data/endpoints/data", () => ({
  getThingsParameterData: vi.fn(),
  getFaultsList: vi.fn(),
  getMissionList: vi.fn(),
}));
vi.mock("@/data/endpoints/services", () => ({ getServicesList: vi.fn() }));
vi.mock("@/kit/maps/places", () => ({
  formattedAddressOf: async ({ lat }: Position) => `Road ${lat}, Old Town`,
  reverseGeocode: () => {},
}));
vi.mock("@/kit/maps/MapGoogleLive", () => ({ MapGoogleLive: vi.fn(() => <div id="map_id" />) }));
/** In whose time zone charts are drawn. */
const zones = new Set<unknown>();
/** Says what it draws: "Fuel Level 40,35". */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    zones.add(graphData.config!.timezone);
    return (graphData.series_data as { name: string; data: number[][] }[]).map(({ name, data }) => (
      <output key={name}>{`${name} ${data.flatMap(([, value]) => value ?? []).join()}`}</output>
    ));
  },
}));

const now = Date.parse("2026-03-10T10:00:00Z") / 1000;
const fault = (key: string, name: string, value = 0): ThingParameter => ({ key, name, value, type: "fault" });
const thingOf = (id: number, parameters: ThingParameter[], more: Partial<Thing> = {}): Thing => ({
  id,
  name: `Machine ${id}`,
  category: 18,
  last_data_received_time: now - id * 60,
  latitude: 18 + id,
  longitude: 73 + id,
  parameters: [
    reading("mc_st", "State", 0),
    ...parameters,
    fault("oil", "Low Oil"),
    fault("heat", "Fault Overheat"),
  ],
  ...more,
});
const things = [
  thingOf(
    1,
    [
      reading("fuel", "Fuel", 50, "%"),
      reading("rnhr", "Hours", 10),
      reading("vbat", "Battery", 12.5, "V"),
      reading("load_percentage", "Load", 0, "%"),
      reading("enrg", "Energy", 900, "kWh"),
      reading("fuel_consumption", "Burnt", 0, "L"),
    ],
    {
      thing_details: {
        kva: 125,
        capacity: 200,
        is_start_stop_control_enabled: "enable",
        is_lock_unlock_control_enabled: "enable",
      },
      commands: { dg_start: { status: "allowed" } },
    },
  ),
  // It can't tell of its fuel.
  thingOf(2, [reading("rnhr", "Hours", 20), reading("vbat", "Battery", 24, "V")], {
    thing_details: { kva: 60 },
  }),
  thingOf(3, [reading("fuel", "Fuel", 80, "%")], {
    category: 71,
    thing_details: { capacity: 1000 },
    latest_events: { tags: { "Fuel Filled": { event_time: now - 7200, data: { fuel_filled: 500 } } } },
  }),
  thingOf(4, [reading("ain_press", "Air Pressure", 7, "bar"), reading("rnhr", "Hours", 100)], {
    category: 73,
    thing_details: { commissioning_date: "2026-01-01" },
  }),
];

/** For those who watch generators by their tanks alone. */
const tankOptions: typeof generatorOptions = { ...generatorOptions, hasUpkeep: false, Card: FuelPanelCard };

let socket: FakeSocket;
const goTo = vi.fn<(thing_id: number, page: string) => void>();
const goToRealTime = vi.fn<(thing_id: number) => void>();
const page = {
  user_id: 3,
  client_id: 5,
  application_id: 16,
  user_preferences: { time_format: "12_hr", timezone: "Asia/Kolkata" },
  // It has an order of its own.
  plan_description: {
    detailed_view: true,
    realtime: true,
    estimated_runhour: true,
    dashboard_view_section: {
      map_gps_path: true,
      last_dg_run: true,
      last_dg_run_parameters: ["load_percentage", "rnhr", "fuel_consumption", "enrg"],
    },
  },
  location: { search: "" },
  getRemoteAccess: () => false,
} as unknown as PageProps;

/** Map and list beside each other, as on a dashboard. */
function Machines({
  type = "all_things",
  data = {},
  shown = things.map(({ id }) => id),
  state = "0",
  options = generatorOptions,
  own = {} as Partial<PageProps>,
}) {
  const [listId, setListId] = useState<number>();
  const [points, setPoints] = useState<TimedPoint[]>([]);
  const digest = processThingsList({ status: "success", things });
  const rows = digest.latest_parameter_data.map((row) => ({
    ...row,
    OnOffStatus: "0",
    data: { ...row.data, ...(row.thing_id === listId && data) },
  }));
  // Tanks are connected.
  const statusOf = ({ thing_id }: LatestRow) => (thing_id === 3 ? "1" : state);
  const common = {
    page: { ...page, ...own },
    options,
    fleet: { things, rows, digest, shown, statusOf },
    listId,
  };
  return (
    <>
      <MapArea {...common} type={type} way={{ points }} onOpen={setListId} />
      <ListArea
        {...common}
        socket={socket.asPlatformSocket}
        onOpen={setListId}
        onClose={() => setListId(undefined)}
        onPath={setPoints}
        goTo={goTo}
        goToRealTime={goToRealTime}
        canGoTo={(view) => view !== "real-time"}
      />
    </>
  );
}

/** Who asks for another customer's machines gets nothing. */
const isOwn = ({ client_id, application_id }: ClientApplication) =>
  Number(client_id) === 5 && Number(application_id) === 16;

const settle = () => act(async () => void (await vi.advanceTimersByTimeAsync(300)));
const map = () => vi.mocked(MapGoogleLive).mock.lastCall![0];
const pressPin = async (id: number) => {
  act(() => map().mapOnClick!("", {}, {}, id, 0, 0, false));
  await settle();
};
const pagesOffered = () =>
  [...document.querySelectorAll("[aria-label='Pages of this machine'] button")].map((one) => one.ariaLabel);
const cards = () => screen.queryAllByRole("region", { name: /^Machine \d$/ });
/** What the open card says of these. */
const said = (...names: string[]) => saidOf(cards()[0]!, names);

beforeEach(() => {
  setUserZone("UTC");
  socket = new FakeSocket();
  vi.useFakeTimers({ now: now * 1000 });
  // Each machine ran, and failed, at an hour of its own.
  vi.mocked(getMissionList).mockImplementation(({ thing_list: [id] = [], ...ids }) => {
    const sums = { fuel_consumption: 10, enrg: 40, load_percentage: 55, rpm: 1500 };
    const aggregate_data = {
      ...mapValues(sums, (value) => ({ sum: value + id!, avg: value + id! })),
      calculated_runhour: { sum: 7200 * id! },
    };
    const run = { StartDate: `2026-03-0${id}T08:00:00Z`, EndDate: `2026-03-0${id}T09:00:00Z`, Devices: [id] };
    const Missions = isOwn(ids) ? [{ Id: id, ...run, Details: { aggregate_data } }] : [];
    return Promise.resolve({ response: { Status: "success", Missions } }) as never;
  });
  const orderOf = (entity_id: number) => ({
    id: entity_id,
    entity_id,
    status: 0,
    due_at: now + 90_000 * entity_id,
  });
  const orders = [orderOf(2), { ...orderOf(1), due_hours: 12 }];
  vi.mocked(getServicesList).mockImplementation(async (client_id) => {
    const data = client_id === 5 ? orders : [];
    return { response: { status: "success", data } } as never;
  });
  vi.mocked(getFaultsList).mockImplementation(async (ids, { thing_id }) => {
    const one = { thing_id, fault: "oil", start_time: now - 3600 * Number(thing_id), end_time: now };
    return { response: { status: "success", data: { faults: isOwn(ids) ? [one] : [] } } } as never;
  });
});
afterEach(() => {
  setUserZone();
  localStorage.clear();
  vi.resetAllMocks();
  vi.useRealTimers();
});

/** What is each machine's own. */
const figures = [
  ...["Estimated Runhour", "Battery", "Maintenance", "Last fault"],
  ...["Last DG Run Details", "Run Hour", "Burnt"],
];
const firstCard = {
  "Estimated Runhour": "18 : 10 Hrs",
  Battery: "12.50 V",
  Maintenance: "due at 12 Run Hrs or 1 day",
  "Last fault": "Low Oil at 10 Mar 2026, 09:00 AM (01:00)",
  "Last DG Run Details": "01 Mar 2026, 08:00 AM to 09:00 AM",
  "Run Hour": "02 : 00 Hrs",
  Burnt: "11.00 L",
};
const secondCard = {
  Battery: "24.00 V",
  Maintenance: "due at 2 days",
  "Last fault": "Low Oil at 10 Mar 2026, 08:00 AM (02:00)",
  "Last DG Run Details": "02 Mar 2026, 08:00 AM to 09:00 AM",
  "Run Hour": "04 : 00 Hrs",
};

test("one machine after the other is opened from list and map, each with a card of its own", async () => {
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  render(<Machines />);
  await settle();
  // While one is open, the map tells a machine on the move apart from all others.
  const open = () => [getThingPreference(page), map().panelView && map().listId, said(...figures)];
  const isListShown = () => !document.querySelector<HTMLElement>(".generator-list-view")!.hidden;
  for (const [id, card] of [
    [1, firstCard],
    // Who has closed a card opens it again, or another.
    [1, firstCard],
    [2, secondCard],
  ] as const) {
    expect(isListShown()).toBe(true);
    await press(`Machine ${id}`);
    expect(open()).toEqual([id, id, card]);
    // The plan has no reports, and the user no real-time page.
    expect(pagesOffered()).toEqual(["Detailed View"]);
    // Its last fault is over.
    expect(textsOf(".faulty")).toEqual([]);
    expect(isListShown()).toBe(false);
    await press("Open in maps");
    await press("Detailed View");
    // A browser takes the focus from what is hidden.
    (document.activeElement as HTMLElement).blur();
    await press("Close");
    expect(map().panelView).toBe(false);
    // Who came by keyboard goes on there.
    expect(document.activeElement!.closest("li")!.textContent).toContain(`Machine ${id}`);
  }
  expect(goTo.mock.calls).toEqual([1, 1, 2].map((id) => [id, "detailed-view"]));
  for (const link of screen.getAllByLabelText("Go to real time")) link.click();
  // A tank has no such page.
  expect(goToRealTime.mock.calls).toEqual([[1], [2], [4]]);
  expect(openOutside.mock.calls).toEqual(
    ["19,74", "19,74", "20,75"].map((place) => [expect.stringContaining(`=${place}`)]),
  );
  await pressPin(2);
  expect([map().listId, said(...figures)]).toEqual([2, secondCard]);
  await pressPin(1);
  expect([map().listId, said(...figures)]).toEqual([1, firstCard]);
  // The figures of the last run have the order of the plan.
  const ofRun = linesOf(cards()[0]!).filter((line) => /^(Load|Run Hour|Burnt|Energy) /.test(line));
  expect(ofRun).toEqual(["Load 56.00 %", "Run Hour 02 : 00 Hrs", "Burnt 11.00 L", "Energy 41.00 kWh"]);
});

test("the card of a connected tank says so, and draws what was burnt and filled in the chosen time", async () => {
  const days: [at: number, level: number, burnt: number, filled: number][] = [
    [now - 100_000, 60, 30, 0],
    [now - 7200, 80, 20, 500],
  ];
  vi.mocked(getThingsParameterData).mockImplementation(async (ids, query) => {
    const { aggregation_period, from_time, things } = query;
    const asked = days.filter(([time]) => isOwn(ids) && things.includes(3) && time >= from_time);
    const data = asked.map(([time, fuel, burnt, filled]) => ({
      thing_id: 3,
      time,
      parameter_values: aggregation_period
        ? { fuel_consumption: { sum: burnt }, fuel_filled: { sum: filled } }
        : { fuel },
    }));
    return { status: "success", data } as never;
  });
  const { rerender } = render(<Machines />);
  await settle();
  await press("Machine 3");
  expect(linesOf(cards()[0]!)).toContain("Connected Machine 3");
  expect(said("Last Fuel Filled", "Lifetime Runhour")).toEqual({
    "Last Fuel Filled": "500.00 L (Filled on 10 Mar 2026, 08:00 AM )",
  });
  // The machines' pages have nothing of a tank.
  expect(pagesOffered()).toEqual([]);
  expect(textsOf("output")).toEqual(["Fuel Level 60,80", "Fuel Consumption 30,20", "Fuel Filled 0,500"]);
  await choose("Range of Fuel Trend", "Last 24 hour");
  expect(textsOf("output")).toEqual(["Fuel Level 80", "Fuel Consumption 20", "Fuel Filled 500"]);
  socket.receive(SocketMessage.newData, { thing_id: 3, time: now, type: "raw", data: { fuel: 75 } });
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(textsOf("output")[0]).toBe("Fuel Level 80,75");
  // No message tells what it burns, nor of a work order.
  days[1]![2] = 25;
  const data = [{ id: 9, entity_id: 3, status: 0, due_at: now + 200_000 }];
  vi.mocked(getServicesList).mockResolvedValue({ response: { status: "success", data } } as never);
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(textsOf("output")).toEqual(["Fuel Level 80,75", "Fuel Consumption 25", "Fuel Filled 500"]);
  expect(said("Maintenance")).toEqual({ Maintenance: "due at 2 days" });
  await choose("Range of Fuel Trend", "Today");
  expect(textsOf("output")).toEqual(["Fuel Level 80", "Fuel Consumption 25", "Fuel Filled 500"]);
  expect([...zones]).toEqual(["Asia/Kolkata"]);
  // The next morning nothing of it is today's.
  vi.setSystemTime((now + 86_400) * 1000);
  rerender(<Machines />);
  await settle();
  expect(textsOf(".trend-part figure")).toEqual(["Fuel Level", "Fuel"]);
});

test("an open card tells of the next fault, of what it missed without a network, and of the way that it takes", async () => {
  const { rerender } = render(<Machines />);
  await settle();
  await press("Machine 1");
  act(() => socket.connect());
  const fail = (key: string) => {
    const faults = [{ thing_id: 1, fault: key, start_time: now, end_time: 0 }];
    const answer = { response: { status: "success", data: { faults } } };
    vi.mocked(getFaultsList).mockResolvedValue(answer as never);
  };
  const lastFault = async (data: object) => {
    rerender(<Machines data={data} />);
    await settle();
    // A fault that goes on stands out.
    return textsOf(".faulty").join().trim();
  };
  fail("oil");
  expect(await lastFault({ oil: 1 })).toBe("Last fault Low Oil at 10 Mar 2026, 10:00 AM (Ongoing)");
  fail("heat");
  const both = { oil: 1, heat: 1 };
  expect(await lastFault(both)).toBe("Last fault Overheat at 10 Mar 2026, 10:00 AM (Ongoing)");
  fail("oil");
  // The first attempt may come before the network works again.
  vi.mocked(getFaultsList).mockRejectedValueOnce("Unable to load data!");
  socket.drop();
  act(() => socket.connect());
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(await lastFault(both)).toBe("Last fault Low Oil at 10 Mar 2026, 10:00 AM (Ongoing)");

  // The platform takes a while to see that a run has ended.
  const run = (EndDate: string) => {
    const Missions = [{ Id: 9, StartDate: "2026-03-10T08:00:00Z", EndDate, Devices: [1] }];
    vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions } } as never);
  };
  run("NA");
  rerender(<Machines />);
  await settle();
  run("2026-03-10T09:30:00Z");
  await act(() => vi.advanceTimersByTimeAsync(90_000));
  const lastRun = () => said("Last DG Run Details")["Last DG Run Details"];
  expect(lastRun()).toBe("10 Mar 2026, 08:00 AM to 09:30 AM");
  // It stays when nobody can say whether there is a newer one, and the card says so.
  vi.mocked(getMissionList).mockRejectedValueOnce("Unable to load data!");
  rerender(<Machines state="1" />);
  await settle();
  expect(lastRun()).toBe("10 Mar 2026, 08:00 AM to 09:30 AM");
  expect(screen.getByRole("alert").textContent).toContain("Some details could not be loaded.");

  // It has left the day before.
  const moving_start_time = now - 86_400;
  const drive = async (...places: number[]) => {
    const points = places.map((lat, at) => ({
      thing_id: 1,
      time: moving_start_time + 600 * at,
      parameter_values: { lat, long: 74 },
    }));
    vi.mocked(getThingsParameterData).mockImplementation(async (ids, { from_time, things }) => {
      const data = points.filter(({ time }) => isOwn(ids) && things.includes(1) && time >= from_time);
      return { status: "success", data };
    });
    // The card asks for the way again when a fault comes or goes.
    const data = { is_moving: 1, moving_start_time, oil: places.length % 2, lat: places.at(-1), long: 74 };
    rerender(<Machines data={data} />);
    await settle();
    const { latLngData, isGpsPathEnabled, calculateSpeed, calculateDistance, calculateDuration } = map();
    const way = [calculateSpeed, calculateDistance, calculateDuration].map((figure) => figure!());
    // Map and card tell the same, and the card where it came by.
    expect(Object.values(said("Speed", "Distance", "Duration"))).toEqual(way);
    expect(textsOf("[aria-label=Route] strong")).toEqual(places.map((lat) => `Road ${lat}, Old Town`));
    return [isGpsPathEnabled && latLngData?.length, ...way];
  };
  expect(await drive(18, 18.1)).toEqual([2, "66.78 Kmph", "11.13 Km", "00:10 Hrs"]);
  expect(await drive(18, 18.1, 18.2)).toEqual([3, "66.78 Kmph", "22.26 Km", "00:20 Hrs"]);
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  await press("Open in maps");
  expect(openOutside.mock.lastCall).toEqual([expect.stringContaining("=18.2,74")]);
  // Once it has arrived, its way is neither on the map nor on its card.
  const followed = () => [map().latLngData, Object.keys(said("Speed", "Last DG Run Details"))];
  rerender(<Machines data={{ is_moving: 0, lat: 18.2, long: 74 }} />);
  await settle();
  expect(followed()).toEqual([[], ["Last DG Run Details"]]);

  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  rerender(<Machines data={{ is_moving: 1, moving_start_time, heat: 1 }} />);
  await settle();
  expect(screen.getByRole("alert").textContent).toContain("Some details could not be loaded.");
  // They come by themselves once there is a network.
  for (const event of ["offline", "online"]) window.dispatchEvent(new Event(event));
  await act(() => vi.advanceTimersByTimeAsync(1300));
  expect(screen.queryByRole("alert")).toBeNull();

  // One that doesn't say since when it moves is followed for the last hour.
  for (const data of [{ oil: 1 }, { moving_start_time: 0 }]) {
    vi.mocked(getThingsParameterData).mockClear();
    rerender(<Machines data={{ is_moving: 1, ...data }} />);
    await settle();
    const { from_time, upto_time } = vi.mocked(getThingsParameterData).mock.lastCall![1];
    expect(upto_time - from_time).toBe(3600);
  }

  // Nobody knows where a silent one is.
  rerender(<Machines data={{ is_moving: 1, moving_start_time: now }} state="2" />);
  await settle();
  expect(followed()).toEqual([[], ["Last DG Run Details"]]);
  // Nor is one followed where the plan doesn't include it.
  const { map_gps_path: _, ...others } = page.plan_description!.dashboard_view_section!;
  const own = { plan_description: { ...page.plan_description, dashboard_view_section: others } };
  rerender(<Machines data={{ is_moving: 1, moving_start_time: now - 600 }} own={own} />);
  await settle();
  expect(followed()).toEqual([[], ["Last DG Run Details"]]);
});

/** Where nobody looks after the fuel. */
const fuelless: typeof generatorOptions = { ...generatorOptions, is_fuel_remove: true };
const missing = "Could not be loaded";
const noRun = { "Estimated Runhour": missing, "Last DG Run Details": missing };
const noFault = { "Last fault": "could not be loaded" };
const noService = { Maintenance: "could not be loaded" };
const run = pick(firstCard, ["Estimated Runhour", "Last DG Run Details", "Burnt"]);

test.each([
  ["the last run", getMissionList, generatorOptions, noRun, run],
  ["the last run of a generator that is watched by its tank", getMissionList, tankOptions, noRun, run],
  [
    "the last run, where fuel is of no interest",
    getMissionList,
    fuelless,
    noRun,
    { ...run, Burnt: undefined },
  ],
  ["the last fault", getFaultsList, generatorOptions, noFault, pick(firstCard, ["Last fault"])],
  ["the next service", getServicesList, generatorOptions, noService, pick(firstCard, ["Maintenance"])],
])(
  "a card that could not load %s does so once it can be had, and closing it leads back to the searched list",
  async (_name, ask, options, lacking, whole) => {
    vi.mocked(ask)
      .mockRejectedValueOnce("Unable to load data!")
      .mockRejectedValueOnce("Unable to load data!");
    render(<Machines options={options} />);
    await settle();
    type(/^Search/, "77");
    expect(screen.getByText("No results!")).toBeTruthy();
    type(/^Search/, "1");
    await press("Machine 1");
    const told = () => said(...Object.keys(whole));
    expect(told()).toEqual(lacking);
    await press("Try again");
    await settle();
    expect(told()).toEqual(lacking);
    await press("Try again");
    await settle();
    expect(told()).toEqual(whole);
    expect(screen.queryByText("Try again")).toBeNull();
    await press("Close");
    expect(cards()).toEqual([]);
    expect(textsOf("[aria-label=Machines] li")).toEqual([expect.stringContaining("Machine 1")]);
  },
);

const may = () => true;
const start = "DG Status: Stopped";
const noStart = "Remote ON/OFF access not available";
const lock = "DG Status: Unlocked";
const plain = "Start and stop the DG";

test.each<[string, Partial<PageProps>, inList: string[], onCard: string[], hours: string]>([
  ["somebody who may start machines", { getRemoteAccess: may }, [start], [start], "Hrs"],
  ["somebody who may lock them", { getRemoteLockAccess: may }, [lock], [noStart], "Hrs"],
  [
    "customers of a partner with plain switches",
    { vendor_id: 1140, getRemoteAccess: may },
    [plain],
    [plain],
    "Hrs",
  ],
  ["customers of one that counts in its own unit", { vendor_id: 1062 }, [], [noStart], "SMU"],
  // Their cards tell what those of others do.
  ["customers without a plan", { plan_description: undefined }, [], [noStart], "Hrs"],
])("list and card have the switches and units for %s", async (_name, own, inList, onCard, hours) => {
  render(<Machines own={own} shown={[1]} />);
  await settle();
  const switchesIn = (part: Element) =>
    [...part.querySelectorAll("[role=switch]")].map((one) => one.ariaLabel ?? textOf(one));
  expect(switchesIn(screen.getByRole("list", { name: "Machines" }))).toEqual(inList);
  await press("Machine 1");
  expect(switchesIn(cards()[0]!)).toEqual(onCard);
  expect(textOf(cards()[0]!).match(/(?<=\d\d : \d\d )\w+/g)).toEqual([hours, hours, hours]);
});

test("who closes a card finds the list as he searched it, with the machines as they are by now", async () => {
  const { rerender } = render(<Machines shown={[1, 2]} />);
  await settle();
  type(/^Search/, "1");
  const listed = () => [...document.querySelectorAll("[aria-label=Machines] li")].map(textOf);
  expect(listed()).toEqual([expect.stringMatching(/^Stopped Machine 1 /)]);
  await press("Machine 1");
  rerender(<Machines shown={[1, 2]} state="1" />);
  await settle();
  await press("Close");
  expect(listed()).toEqual([expect.stringMatching(/^Running Machine 1 /)]);
});

test("a card says nothing of what is still on its way", async () => {
  vi.mocked(getMissionList).mockReturnValue(new Promise(() => {}));
  vi.mocked(getFaultsList).mockReturnValue(new Promise(() => {}));
  render(<Machines />);
  await settle();
  // A run of no time would be one that never was.
  const told = () => said("Estimated Runhour", "Last fault", "Last DG Run Details");
  const awaited = { "Estimated Runhour": "…", "Last fault": "…" };
  await press("Machine 1");
  expect(told()).toEqual(awaited);
  // Nor, while somebody tries again, of what has failed before.
  await press("Close");
  vi.mocked(getMissionList).mockRejectedValueOnce("Unable to load data!");
  vi.mocked(getFaultsList).mockRejectedValueOnce("Unable to load data!");
  await press("Machine 1");
  expect(told()).toMatchObject({
    "Estimated Runhour": "Could not be loaded",
    "Last fault": "could not be loaded",
  });
  await press("Try again");
  expect(told()).toEqual(awaited);
  expect(screen.queryByRole("alert")).toBeNull();
});

test("a machine is started from the list and from its card", async () => {
  const ask = vi.fn(() => Promise.resolve({ status: "success" }));
  Object.assign(socket, { ask });
  const { rerender } = render(<Machines own={{ getRemoteAccess: may }} shown={[1]} />);
  await settle();
  const startIt = async () => {
    await press(start);
    type(/^Please enter/, "secret");
    // Machines report all the time, also while somebody types.
    rerender(<Machines own={{ getRemoteAccess: may }} shown={[1]} data={{ vbat: 12 }} />);
    await settle();
    await press("Apply Changes");
    await settle();
  };
  await startIt();
  await press("Machine 1");
  await startIt();
  const command = {
    command: "dg_start",
    password: "secret",
    thing_id: 1,
    client_id: 5,
    application_id: 16,
  };
  expect(ask.mock.calls).toEqual(Array(2).fill(["trigger_thing_command", command]));
});

test("the map goes to the machines of each tile that is chosen, and tells what their colours mean", () => {
  const { rerender } = render(<Machines />);
  const choices: [string, number][] = [
    ["running", 1],
    ["switch_off", 2],
    ["all_things", 4],
  ];
  const views = choices.map(([type, id]) => {
    rerender(<Machines type={type} shown={[id]} />);
    return [
      map().mapPointers!.length,
      map().viewTurn,
      map().centerValue,
      map()
        .legends!.map(({ name }) => name)
        .join(),
    ];
  });
  expect(views).toEqual([
    [1, 1, { lat: 19, lng: 74 }, "Running/\u200bOnline"],
    [1, 2, { lat: 20, lng: 75 }, "Stopped,Moving"],
    [1, 3, { lat: 22, lng: 77 }, "Running/\u200bOnline,Moving,Stopped,Not Connected"],
  ]);
  // Who has moved the map since keeps it so, whatever the machines report.
  rerender(<Machines type="all_things" shown={[1, 4]} state="1" />);
  expect([map().mapPointers!.length, map().viewTurn]).toEqual([2, 3]);
});
