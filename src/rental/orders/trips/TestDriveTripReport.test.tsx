import { notes, at, booked, closeDialog, driven, DRIVES, open, ORDERS, shows, signIn } from "../fake-orders";
import { act, cleanup, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { now, RENEWAL, toIsoTime } from "@/data/time";
import { chosenIn, choose, isDialogOpen, press, takeOut, textsOf } from "@/kit/fake-user";

const REPORT = "#test_drive_trip_reports";
const trips = () => textsOf(`${REPORT} .ant-table-row > td:first-child`);
const tripsCome = () => shows(`${REPORT} .ant-table-row`);

test("a test drive's page has the trips of its car, all or the chosen one, and their sums", async () => {
  signIn({ user_preferences: { time_format: "12_hr" } as PageProps["user_preferences"] });
  const start = at("11-16T10:00");
  const trip = (Id: number, began: number, km: number) => ({
    Id,
    StartDate: toIsoTime(began),
    EndDate: toIsoTime(began + 1800),
    Details: {
      aggregate_data: {
        distance_travelled: { sum: km },
        calculated_runhour: { sum: 1500 },
        fuel_litre: { initial: 30 + km, snapshot: 28 + km },
        fuel_consumption: { sum: 1.5 },
        distance_travelled_p_fuel_consumption: { snapshot: km / 1.5 },
        speed: { avg: 2 * km },
      },
    },
  });
  const drive: RentalOrder = {
    order_id: 6,
    purpose: "test_drive",
    rent_status: "completed",
    start_date: start,
    // The first trip had begun by then, and the last one goes on behind the end.
    actual_start_time: start + 60,
    end_date: start + 5000,
    order_data: {
      thing_wise_breakup: [
        { thing_id: 3, thing_name: "Car 3", is_iot_enabled: 1 },
        { thing_id: 4, thing_name: "Car 4", is_iot_enabled: 1 },
      ],
    },
  };
  const Missions = [trip(8, start + 3600, 12), trip(7, start, 8)];
  const speedAt = (time: number, speed: number) => ({
    thing_id: 3,
    time,
    parameter_values: { speed, lat: speed, long: 73 },
  });
  const page = await open(DRIVES, `${ORDERS}/6/details`, drive, {
    "/clients/2149/applications/17/things/data": {
      data: [speedAt(start + 60, 30), speedAt(start + 3660, 50)],
    },
    "/clients/2149/applications/17/trips/list": {
      response: {
        Status: "Success",
        Missions,
        total_mission_count: 3,
        trip_summary: { total_distance: 20, top_speed: 61.5 },
      },
    },
  });
  await tripsCome();
  const raw = { data_type: "raw", aggregation_period: 0, parameter_attributes: [] };
  const drivenTime = { from_time: start + 60, upto_time: start + 5000 };
  expect(page.taken()).toEqual([
    [
      "/clients/2149/applications/17/things/data",
      { ...raw, ...drivenTime, things: [3], parameters: ["fuel", "speed", "lat", "long"] },
    ],
  ]);
  expect(trips()).toEqual(["#2", "#1"]);
  const [latest] = document.querySelectorAll(`${REPORT} .ant-table-row`);
  const titles = textsOf(`${REPORT} th`);
  expect(textsOf("td", latest).map((text, place) => `${titles[place]}: ${text}`)).toEqual([
    ...["Sl No: #2", "Date: 16 Nov 2026", "On Time: 11:00 AM", "Off Time: 11:30 AM"],
    ...["Runhour(HH:MM:SS): 00 : 25 : 00", "Distance(Km): 12.00"],
    ...["Fuel Before Trip(L): 42.00", "Fuel Consumed(L): 1.50", "Fuel After Trip(L): 40.00"],
    ...["Mileage(Km/L): 8.00", "Average Speed(Km/Hr): 24.00"],
  ]);
  expect(textsOf(`${REPORT} .order-tiles`)).toEqual([
    "Total Trips3Total Runhour-Total Distance20.00 KmAvg Trip Distance (Km)6.67Fuel Consumed-Average Speed-Top Speed61.50 Km/Hr",
  ]);
  screen.getByText("The newest 2 of 3 trips are listed.");
  const remarks = [...document.querySelectorAll(`${REPORT} td button`)];
  expect(remarks.map((remark) => remark.getAttribute("aria-label"))).toEqual([
    "Trip ended after the order was stopped. Displayed data represents the entire trip duration.",
    "Trip started prior to order initiation. Displayed data represents the entire trip duration.",
  ]);
  const speeds = () => [...(textsOf("output")[0] ?? "").matchAll(/,(\d+)]/g)].map(([, speed]) => speed);
  expect(speeds()).toEqual(["30", "50"]);
  expect(textsOf("address")).toEqual(["40,Start 30,End 50,2"]);
  const stops = () => textsOf(".address-timeline li");
  expect(stops()).toEqual(["Street 30, Pune10:01", "Street 50, Pune11:01"]);
  await choose("Filter by trips", "Trip 2");
  expect(chosenIn("Filter by trips")).toBe("Trip 2 [12.00 Kms]");
  expect(trips()).toEqual(["#2"]);
  expect(speeds()).toEqual(["50"]);
  expect(stops()).toEqual(["Street 50, Pune11:01"]);
  expect(textsOf("address")).toEqual(["50,End 50,1"]);
  await takeOut("Filter by trips");
  expect(trips()).toEqual(["#2", "#1"]);
  // The other car has trips of its own.
  await press("Car 4");
  await waitFor(() => expect(page.taken()).toMatchObject([[/./, { ...drivenTime, things: [4] }]]));
});

test("who opens a drive that is over reads who has closed it, and who has written its notes", async () => {
  signIn({ user_preferences: { time_format: "12_hr" } as PageProps["user_preferences"] });
  const closed = { ...driven, update_by: 71, update_time: at("11-16T11:25") };
  const user_details = [{ contact_id: 71, first_name: "Sunil" }];
  const written = [{ note: "Calls back", added_by: 71, added_at: at("11-16T10:00") }];
  await open(DRIVES, `${ORDERS}/6/details`, closed, {
    "users/list": { user_details },
    "rental-orders/6/notes/list": { notes: written },
  });
  await screen.findByText("by Sunil at 16 Nov, 11:25");
  await press("Notes");
  expect(notes()).toEqual(["Calls backSunil, 16 Nov 10:00 AM"]);
  await closeDialog();
  expect(isDialogOpen()).toBe(false);
});

test("a drive without trips says why: it hasn't begun, was cancelled, or nobody drove", async () => {
  const order_data = { thing_wise_breakup: [{ thing_id: 3, thing_name: "Car 3", is_iot_enabled: 1 }] };
  const Missions = [{ Id: 7, StartDate: toIsoTime(now()), EndDate: "NA" }];
  await open(
    DRIVES,
    `${ORDERS}/6/details`,
    { ...booked, start_date: now() - 3600, order_data },
    {
      "trips/list": { response: { Status: "Success", Missions } },
    },
  );
  await shows(REPORT);
  expect(textsOf(REPORT)).toEqual(["The trips show once the order is started."]);
  cleanup();
  await open(
    DRIVES,
    `${ORDERS}/6/details`,
    { ...booked, rent_status: "cancelled", start_date: now() - 3600, order_data },
    { "trips/list": { response: { Status: "Success", Missions } } },
  );
  await shows(REPORT);
  expect(textsOf(REPORT)).toEqual(["The order was cancelled."]);
  cleanup();
  await open(DRIVES, `${ORDERS}/6/details`, driven, { "trips/list": { response: { Status: "Success" } } });
  await waitFor(() => expect(textsOf(REPORT)).toEqual(["No data available!"]));
});

test("a drive of more than three days has its trips, and neither a map nor charts", async () => {
  const Missions = [8, 7].map((Id) => ({ Id, StartDate: toIsoTime(at("11-16T10:00")), EndDate: "NA" }));
  const page = await open(
    DRIVES,
    `${ORDERS}/6/details`,
    { ...driven, start_date: at("11-13T10:00") },
    { "trips/list": { response: { Status: "Success", Missions } } },
  );
  await tripsCome();
  expect(trips()).toEqual(["#2", "#1"]);
  expect(document.querySelector(".drive-route")).toBeNull();
  // Their readings aren't even asked for.
  expect(page.taken()).toEqual([]);
});

test("a drive under way gets its new trips while its page is open", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const begun = [{ Id: 7, StartDate: toIsoTime(now() - 1800), EndDate: "NA" }];
  const order_data = { thing_wise_breakup: [{ thing_id: 3, thing_name: "Car 3", is_iot_enabled: 1 }] };
  await open(
    DRIVES,
    `${ORDERS}/6/details`,
    { ...booked, rent_status: "ongoing", start_date: now() - 3600, order_data },
    {
      "trips/list": {
        get response() {
          return { Status: "Success", Missions: begun };
        },
      },
    },
  );
  await tripsCome();
  expect(trips()).toEqual(["#1"]);
  // Its car has no GPS, and of a single trip there is no choice.
  screen.getByText("No positions were reported.");
  expect(screen.queryByLabelText("Filter by trips")).toBeNull();
  begun.unshift({ ...begun[0]!, Id: 8 });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(trips()).toEqual(["#2", "#1"]);
  // The chosen one stays when there are others.
  await choose("Filter by trips", "Trip 1");
  begun.unshift({ ...begun[0]!, Id: 9 });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(trips()).toEqual(["#1"]);
});
