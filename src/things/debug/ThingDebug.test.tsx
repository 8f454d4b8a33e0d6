import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { getThingDataAvailability, getThingDebugData } from "@/data/endpoints/data";
import type { DevicePageProps } from "@/devices";
import { choose, press, textsOf } from "@/kit/fake-user";
import { ThingDebug } from "./ThingDebug";

interface Debugged {
  deviceDetails: { device_id: number };
  is_rental_asset?: boolean;
}

vi.mock("@/data/endpoints/data");
vi.mock("@/devices", async (original) => ({
  ...(await original<object>()),
  DeviceDebug: ({ deviceDetails, is_rental_asset }: Debugged) =>
    `Debug of ${deviceDetails.device_id}${is_rental_asset ? ", a rental asset's" : ""}`,
}));
afterEach(() => {
  vi.resetAllMocks();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const settle = () => act(() => vi.advanceTimersByTimeAsync(100));

test("a thing tells which devices it has, and how much of its data came on a day and in an hour", async () => {
  const at = (time: string) => Date.parse(`2026-03-${time}+05:30`) / 1000;
  vi.useFakeTimers({ now: at("10T15:00") * 1000 });
  vi.mocked(getThingDebugData).mockResolvedValue({
    status: "success",
    data_availability: [
      { timestamp: at("10T00:00"), data_availability: 62.5 },
      { timestamp: at("09T00:00"), data_availability: 97 },
    ],
  } as never);
  vi.mocked(getThingDataAvailability).mockResolvedValue({
    status: "success",
    data_availability: [
      { timestamp: at("10T07:00"), data_availability: 90 },
      { timestamp: at("10T08:00"), data_availability: 40 },
    ],
  } as never);
  const location = { pathname: "/iot-platform/things", search: "", hash: "" };
  const replace = vi.fn<(path: string) => void>();
  const page = {
    client_id: 5,
    application_id: 17,
    location,
    history: { location, replace },
    match: { params: { device_id: "72" } },
  } as unknown as DevicePageProps;
  const thing = {
    thing_id: 9,
    thing_name: "Boiler",
    type_name: "DG",
    customer_id: 30,
    application_id: 16,
    devices: [
      { id: 71, qr_code: "KQ71" },
      { id: 72, qr_code: "KQ72" },
    ],
  };
  render(<ThingDebug page={page} thingDetails={thing} closeDebug={() => {}} />);
  await settle();
  expect(replace).toHaveBeenCalledWith("/iot-platform/things/9/devices/72/debug?tab=offline_trend");
  screen.getByText("Debug of 72");
  expect(document.querySelector(".thing-debug-title")!.textContent).toBe(
    " Boiler (DG) 2 Devices Connected KQ71, KQ72",
  );
  const ids = { client_id: 30, application_id: 16, thing_id: 9 };
  const tonight = at("11T00:00") - 1;
  expect(vi.mocked(getThingDebugData).mock.calls).toMatchObject([
    [ids, { from_time: Date.parse("2026-01-01T00:00+05:30") / 1000, upto_time: tonight }],
  ]);
  expect(vi.mocked(getThingDataAvailability).mock.calls).toEqual([
    [ids, { from_time: at("10T00:00"), upto_time: tonight }],
  ]);
  const tile = () => document.querySelector(".thing-debug-tile")!.textContent;
  expect(tile()).toBe("62.50% Data Availability");
  fireEvent.click(screen.getByLabelText("08:00 Data Availability: 40.00%"));
  expect(tile()).toBe("40.00% Data Availability");
  const day = () => textsOf(".thing-debug-hours .date-text");
  expect(day()).toEqual(["10 March, 2026", "(Avg Data Availability : 62.50%)"]);
  fireEvent.click(screen.getByLabelText(/^09 Mar 2026: 97/));
  await settle();
  expect(tile()).toBe("97.00% Data Availability");
  expect(day()).toEqual(["09 March, 2026", "(Avg Data Availability : 97.00%)"]);
  expect(vi.mocked(getThingDataAvailability).mock.lastCall).toEqual([
    ids,
    { from_time: at("09T00:00"), upto_time: at("10T00:00") - 1 },
  ]);
  await choose("Date range", "This Month");
  expect(vi.mocked(getThingDebugData).mock.lastCall![1]).toMatchObject({
    from_time: at("01T00:00"),
    upto_time: tonight,
  });
  expect(tile()).toBe("62.50% Data Availability");
  // The next device shows the tab that was open for this one.
  location.search = "?tab=network_details";
  fireEvent.click(screen.getByText("Device - KQ71"));
  expect(replace).toHaveBeenLastCalledWith("/iot-platform/things/9/devices/71/debug?tab=network_details");
  // Whoever leaves it open over night sees the new day's hours.
  await act(() => vi.advanceTimersByTimeAsync(10 * 3600 * 1000));
  expect(day()).toEqual(["11 March, 2026", "(Avg Data Availability : 0%)"]);
  expect(vi.mocked(getThingDataAvailability).mock.lastCall).toEqual([
    ids,
    { from_time: at("11T00:00"), upto_time: at("12T00:00") - 1 },
  ]);
});

test("days or hours of a thing's data that didn't come say so beside its devices, and come with the next attempt", async () => {
  vi.stubGlobal("innerWidth", 390);
  vi.useFakeTimers({ now: Date.parse("2026-03-10T15:00+05:30") });
  const midnight = Date.parse("2026-03-10T00:00+05:30") / 1000;
  const answer = (data_availability: number) =>
    ({ status: "success", data_availability: [{ timestamp: midnight, data_availability }] }) as never;
  const [days, hours] = [vi.mocked(getThingDebugData), vi.mocked(getThingDataAvailability)];
  days.mockReset().mockResolvedValue({ status: "failure", message: "No days" } as never);
  hours.mockReset().mockResolvedValue({ status: "failure", message: "No hours" } as never);
  const location = { pathname: "/iot-platform/things", search: "", hash: "" };
  const page = {
    client_id: 5,
    application_id: 17,
    location,
    match: { params: {} },
    history: { location, replace: () => {} },
  } as unknown as DevicePageProps;
  const thing = { thing_id: 9, thing_name: "Boiler", customer_id: 30, application_id: 16 };
  const closeDebug = vi.fn();
  const devices = [{ id: 71, qr_code: "KQ71" }];
  const debugOf = (fitted: typeof devices, thing_id = 9) => (
    <ThingDebug page={page} thingDetails={{ ...thing, thing_id, devices: fitted }} closeDebug={closeDebug} />
  );
  const { rerender } = render(debugOf(devices));
  await settle();
  const told = () => [...textsOf("[role=alert] p"), ...textsOf(".thing-debug-tile")];
  expect(told()).toEqual(["No days"]);
  // A phone begins with this month alone.
  const from_time = Date.parse("2026-03-01T00:00+05:30") / 1000;
  expect(days.mock.lastCall![1]).toMatchObject({ from_time });
  screen.getByText("Debug of 71");
  days.mockResolvedValue(answer(60));
  await press("Try again");
  expect(told()).toEqual(["No hours"]);
  screen.getByLabelText(/^10 Mar 2026: 60/);
  hours.mockResolvedValue(answer(40));
  await press("Try again");
  expect(told()).toEqual(["60.00% Data Availability"]);
  await press("Close");
  expect(closeDebug).toHaveBeenCalledOnce();
  days.mockResolvedValue(answer(70));
  rerender(debugOf(devices, 10));
  await settle();
  expect(told()).toEqual(["70.00% Data Availability"]);
  rerender(debugOf([]));
  expect(textsOf(".thing-debug-title")).toEqual([" Boiler No Device Connected"]);
  screen.getByText("No device");
});

test("a rental asset is looked up as one. One that is refused says so in place of its devices, and the next one shows its own", async () => {
  vi.useFakeTimers();
  const refusal = { status: "403", message: "It is another partner's" };
  vi.mocked(getThingDebugData)
    .mockReset()
    .mockResolvedValue(refusal as never);
  vi.mocked(getThingDataAvailability)
    .mockReset()
    .mockResolvedValue({ status: "success" } as never);
  const location = { pathname: "/iot-platform/rental-assets", search: "?rental_status=on_rent", hash: "" };
  const replace = vi.fn();
  const page = {
    client_id: 5,
    application_id: 17,
    location,
    history: { location, replace },
    match: { params: {} },
    is_application_filter: true,
    customer_id: 30,
  } as unknown as DevicePageProps;
  const thing = { thing_id: 9, thing_name: "Boiler", customer_id: 30, application_id: 16 };
  const devices = [{ id: 71, qr_code: "KQ71" }];
  const debugOf = (one: object) => (
    <ThingDebug
      is_rental_asset
      page={page}
      thingDetails={{ ...thing, devices, ...one }}
      closeDebug={() => {}}
    />
  );
  const { rerender } = render(debugOf({}));
  await settle();
  const title = () => document.querySelector(".thing-debug-title")!.textContent;
  expect(title()).toBe(" Boiler 1 Device Connected KQ71");
  screen.getByText("It is another partner's");
  expect(screen.queryByText(/^Debug of/)).toBeNull();
  const options = vi.mocked(getThingDebugData).mock.calls.map(([, { rental }]) => rental);
  expect(options).toEqual([true]);
  // The list below keeps its filters.
  expect(replace.mock.calls).toEqual([
    ["/iot-platform/customer-management/30/rental-assets/9/devices/71/debug?rental_status=on_rent"],
  ]);

  vi.mocked(getThingDebugData).mockResolvedValue({ status: "success" } as never);
  page.location.search = "?selected-range=01-03-2026to05-03-2026";
  rerender(debugOf({ thing_id: 10, thing_name: "Lift", devices: [{ id: 72, qr_code: "KQ72" }] }));
  await settle();
  screen.getByText("Debug of 72, a rental asset's");
  expect(title()).toBe(" Lift 1 Device Connected KQ72");
  // The hours, too, are those of a rental asset, and of the last day that the address names.
  const ids = { client_id: 30, application_id: 16, thing_id: 10 };
  for (const request of [getThingDebugData, getThingDataAvailability])
    expect(vi.mocked(request).mock.lastCall).toMatchObject([ids, { rental: true }]);
  const from_time = Date.parse("2026-03-05T00:00+05:30") / 1000;
  expect(vi.mocked(getThingDataAvailability).mock.lastCall![1]).toMatchObject({ from_time });
});

test("a thing that is debugged inside a customer stays there, in its application and on the open tab, also with its next device", async () => {
  vi.useFakeTimers();
  for (const request of [getThingDebugData, getThingDataAvailability])
    vi.mocked(request)
      .mockReset()
      .mockResolvedValue({ status: "success" } as never);
  const search = "?application_id=4&tab=device_error";
  const location = { pathname: "/iot-platform/customer-management/30/things", search, hash: "" };
  const replace = vi.fn<(path: string) => void>();
  const page = {
    client_id: 5,
    application_id: 17,
    location,
    history: { location, replace },
    match: { params: {} },
    is_application_filter: true,
    customer_id: 30,
  } as unknown as DevicePageProps;
  const devices = [71, 72].map((id) => ({ id, qr_code: `KQ${id}` }));
  const thing = { thing_id: 9, thing_name: "Boiler", customer_id: 30, application_id: 4, devices };
  render(<ThingDebug page={page} thingDetails={thing} closeDebug={() => {}} />);
  await settle();
  fireEvent.click(screen.getByText("Device - KQ72"));
  const within = "/iot-platform/customer-management/30/things/9/devices";
  expect(replace.mock.calls).toEqual([[`${within}/71/debug${search}`], [`${within}/72/debug${search}`]]);
});
