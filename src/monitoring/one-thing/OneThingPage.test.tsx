import { act, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList, getThingCategoryDetails } from "@/data/endpoints/things";
import type { LatestRow } from "@/data/live";
import type { Thing } from "@/data/records";
import { openSocket, SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { now } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { CustomerOfThing } from "@/kit/generator/CustomerOfThing";
import type { SubViewProps } from "../pieces/sub-view-props";
import { textOf } from "../pieces/text-of";
import { headerdataFunction } from "./header-record";
import * as kinds from "./kinds";
import { OneThingPage } from "./OneThingPage";
import type { OneThingOptions } from "./options";
import {
  getFaultPreference,
  getThingPreference,
  setFaultPreference,
  setThingPreference,
} from "./stored-choices";

let socket: SubscribedSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: vi.fn(() => socket), closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: vi.fn(),
  getThingCategoryDetails: vi.fn(() => Promise.reject(new Error("no makes today"))),
}));

const thingOf = (id: number, category = 18): Thing => ({
  id,
  name: `Machine ${id}`,
  category,
  last_data_received_time: now(),
  parameters: [{ key: "rpm", name: "rpm", value: 0 }],
});

const history = { push: vi.fn<(path: string) => void>(), name: vi.fn<(path: string) => void>() };
const pageAt = (search: string) =>
  ({
    user_id: 3,
    client_id: 5,
    application_id: 16,
    logged_in_user_client_id: 5,
    user_preferences: {},
    location: { pathname: "/real-time", search, hash: "" },
    history,
    getRemoteAccess: () => true,
    getRemoteLockAccess: () => true,
  }) as unknown as PageProps;

const options: OneThingOptions = {
  id: "page",
  view: "real-time",
  things: kinds.generatorThings,
  header: kinds.generatorHeader,
};
/** It goes on with what it has begun with, as trends and events do. */
function Details({ thing, row }: SubViewProps) {
  const [begunWith] = useState(thing.id);
  return <output>{`${begunWith} ${row.data["rpm"]}`}</output>;
}
const body = vi.fn((subject: SubViewProps) => <Details {...subject} />);
const at = (search: string, view = options.view) => (
  <OneThingPage page={pageAt(search)} options={{ ...options, view }}>
    {body}
  </OneThingPage>
);
const headerText = () => textOf(screen.getByRole("banner"));
const settle = () => act(async () => void (await vi.advanceTimersByTimeAsync(300)));

beforeEach(() => {
  socket = new SubscribedSocket();
  localStorage.clear();
  vi.useFakeTimers();
  const things = [thingOf(9, 71), thingOf(1), thingOf(2)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
});
afterEach(() => {
  vi.clearAllMocks();
  vi.useRealTimers();
});

const makes = {
  status: "success",
  thing_category_details: {
    sections: [{ form_items: [{ name: "make", data: [{ value: "3", name: "Corvane" }] }] }],
  },
};

const networkReturns = async () => {
  for (const event of ["offline", "online"]) window.dispatchEvent(new Event(event));
  await act(() => vi.advanceTimersByTimeAsync(1300));
};

test.each([
  ["another try", () => press("Try again")],
  ["there is a network again", networkReturns],
])("a make that can't be named stands as it is set up, and the page says so until %s", async (_, bring) => {
  const things = [{ ...thingOf(1), thing_details: { make: "3" } }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  render(at("?thing_id=1"));
  await settle();
  expect(screen.getByText("Make -").textContent).toBe("Make - 3");
  expect(screen.getByText(/could not be loaded/)).toBeTruthy();
  vi.mocked(getThingCategoryDetails).mockResolvedValueOnce(makes);
  await bring();
  expect(screen.getByText("Make -").textContent).toBe("Make - Corvane");
  expect(screen.queryByText(/could not be loaded/)).toBeNull();
  const ofGenerators = { client_id: 5, application_id: 16, category_id: 18 };
  expect(vi.mocked(getThingCategoryDetails).mock.lastCall![0]).toEqual(ofGenerators);
});

test.each(["real-time", "detailed-view"] as const)(
  "who comes to the %s of a machine that is gone is led to that of another one, with its make named",
  async (view) => {
    const things = [{ ...thingOf(1), thing_details: { make: "3" } }];
    vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
    vi.mocked(getThingCategoryDetails).mockResolvedValueOnce(makes);
    const { rerender } = render(at("?thing_id=77", view));
    await settle();
    await press("Show Machine 1");
    expect(history.push.mock.calls).toEqual([[`/${view}/?thing_id=1`]]);
    rerender(at("?thing_id=1", view));
    await settle();
    expect(screen.getByText("Make -").textContent).toBe("Make - Corvane");
  },
);

test.each([
  ["the first that is no tank", "", undefined, 1, ["/real-time/?thing_id=1"]],
  ["the stored one", "", 2, 2, ["/real-time/?thing_id=2"]],
  ["the first where the stored one is gone", "", 77, 1, ["/real-time/?thing_id=1"]],
  ["that of the address before the stored one", "?thing_id=1", 2, 1, []],
  ["none for an unlisted one, and the stored choice stays", "?thing_id=77", 2, 2, []],
])("shows %s", async (_name, search, stored, storedAfter, replaced) => {
  if (stored) setThingPreference(pageAt(""), stored);
  render(at(search));
  await settle();
  screen.getByText(search.includes("77") ? "No Thing Found" : `${storedAfter} 0`);
  expect(getThingPreference(pageAt(""))).toBe(storedAfter);
  expect([history.name.mock.calls.flat(), history.push.mock.calls]).toEqual([replaced, []]);
});

test("who has no machine yet is told so, and led nowhere", async () => {
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [] });
  render(at(""));
  await settle();
  expect(screen.getByText("No Thing Found")).toBeTruthy();
  expect([screen.queryByText(/^Show/), history.name.mock.calls]).toEqual([null, []]);
});

test("another machine keeps list and socket, and has what it said meanwhile", async () => {
  const running = thingOf(2);
  running.parameters!.push({ key: "mc_st", name: "mc_st", value: 1 });
  const silent = { ...thingOf(3), last_data_received_time: now() - 86_400 };
  const things = [running, thingOf(1), silent];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const { rerender, unmount } = render(at("?thing_id=1"));
  await settle();
  act(() => socket.connect());
  body.mockClear();
  socket.receive(SocketMessage.newData, {
    thing_id: 2,
    time: now(),
    type: "raw",
    data: { rpm: 1500, mc_st: 1 },
  });
  await settle();
  expect(body).not.toHaveBeenCalled();

  fireEvent.click(screen.getByRole("button", { name: "Other things" }));
  const listed = () => textsOf("[aria-label=Things] [aria-current]");
  expect(listed()).toEqual(["Machine 1Stopped", "Machine 2Running", "Machine 3Not Connected"]);
  expect(textsOf("[aria-label=Things] [aria-current=true]")).toEqual(["Machine 1Stopped"]);
  socket.receive(SocketMessage.newData, { thing_id: 3, time: now(), type: "raw", data: { rpm: 0 } });
  await settle();
  expect(listed()).toEqual(["Machine 1Stopped", "Machine 2Running", "Machine 3Stopped"]);
  const search = () => screen.getByPlaceholderText<HTMLInputElement>("Search Thing");
  fireEvent.change(search(), { target: { value: "2" } });
  expect(listed()).toEqual(["Machine 2Running"]);
  fireEvent.click(screen.getByText("Machine 2"));
  expect(history.push.mock.calls).toEqual([["/real-time/?thing_id=2"]]);
  rerender(at("?thing_id=2"));
  await settle();
  screen.getByText("2 1500");
  // A message may tell of some values alone. A sensor's own reading of the fuel is its level.
  const data = { mc_st: 0, fuel: 40, fuel_raw: 41 };
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now(), type: "raw", data });
  await settle();
  expect(body.mock.lastCall![0].row.data).toEqual({ rpm: 1500, mc_st: 0, fuel: 41 });
  expect(getThingPreference(pageAt(""))).toBe(2);
  expect([vi.mocked(openSocket).mock.calls.length, vi.mocked(getClientThingsList).mock.calls.length]).toEqual(
    [1, 1],
  );

  // The drawer has made room for the machine, and its search outlasts the page.
  expect(listed()).toEqual([]);
  unmount();
  render(at("?thing_id=1"));
  await settle();
  await press("Other things");
  expect([search().value, ...listed()]).toEqual(["2", "Machine 2Running"]);
  fireEvent.change(search(), { target: { value: "" } });
});

test("beside the details of a machine, the drawer keeps its search from one opening to the next", async () => {
  render(at("?thing_id=1", "detailed-view"));
  await settle();
  await press("Other things");
  fireEvent.change(screen.getByPlaceholderText("Search Thing"), { target: { value: "2" } });
  fireEvent.click(document.querySelector(".ant-drawer-mask")!);
  expect(textsOf("[aria-label=Things] [aria-current]")).toEqual([]);
  await press("Other things");
  expect(screen.getByPlaceholderText<HTMLInputElement>("Search Thing").value).toBe("2");
  expect(textsOf("[aria-label=Things] [aria-current]")).toEqual(["Machine 2Stopped"]);
});

test("partners read whose machine the plain switch starts, and it starts that one, also after another was chosen", async () => {
  const ask = vi.fn(() => Promise.resolve({ status: "success" }));
  Object.assign(socket, { ask });
  const thing_details = { is_start_stop_control_enabled: "enable" };
  const commands = { dg_start: { status: "allowed" as const } };
  const things = [1, 2].map((id) => ({ ...thingOf(id), thing_details, commands }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const pageOf = (id: number) => (
    <CustomerOfThing value={(thing_id) => (thing_id === 1 ? "Skyline Towers" : "Old Dairy")}>
      <OneThingPage page={pageAt(`?thing_id=${id}`)} options={{ ...options, header: kinds.cellTowerHeader }}>
        {body}
      </OneThingPage>
    </CustomerOfThing>
  );
  const { rerender } = render(pageOf(1));
  await settle();
  act(() => socket.connect());
  for (const [id, name] of [
    [1, "Machine 1, Skyline Towers"],
    [2, "Machine 2, Old Dairy"],
  ] as const) {
    rerender(pageOf(id));
    await settle();
    fireEvent.click(screen.getByRole("switch"));
    expect(screen.getByText(name)).toBeTruthy();
    fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
    // Machines report all the time, also while somebody types.
    socket.receive(SocketMessage.newData, { thing_id: id, time: now(), type: "raw", data: { rpm: id } });
    await settle();
    await press("Apply Changes");
    await settle();
  }
  const command = { command: "dg_start", password: "secret", client_id: 5, application_id: 16 };
  expect(ask.mock.calls).toEqual([
    ["trigger_thing_command", { ...command, thing_id: 1 }],
    ["trigger_thing_command", { ...command, thing_id: 2 }],
  ]);
});

test("the header tells of its machine, which is started and locked for whoever knows the password", async () => {
  const ask = vi.fn(() => Promise.resolve({ status: "success" }));
  Object.assign(socket, { ask });
  vi.setSystemTime("2026-01-10T10:07Z");
  const thing: Thing = {
    ...thingOf(1),
    parameters: Object.entries({ rnhr: 1234.5, au_m_stat: 1, dg_lock_status: 1 }).map(([key, value]) => ({
      key,
      name: key,
      value,
    })),
    thing_details: {
      make: "Norval",
      model: "N9",
      serial_no: "S7",
      kva: 125,
      operation_mode: "manual",
      is_start_stop_control_enabled: "enable",
      is_lock_unlock_control_enabled: "enable",
    },
    commands: { dg_start: { status: "allowed" }, dg_unlock: { status: "allowed" } },
  };
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing] });
  // Whoever looks in from above commands it in its customer's name.
  const page = { ...pageAt("?thing_id=1"), logged_in_user_client_id: 50 };
  render(
    <OneThingPage page={page} options={options}>
      {body}
    </OneThingPage>,
  );
  await settle();
  const header = (time: string, mode: string) =>
    `Machine 1 10 Jan 2026, ${time} Make - Norval Model - N9 125 KVA Lifetime Runhour - 1234 : 30 Hrs ${mode} Mode Stopped`;
  expect(headerText()).toBe(header("10:07", "Auto"));
  const questions: (string | null)[] = [];
  for (const control of screen.getAllByRole("switch")) {
    fireEvent.click(control);
    questions.push(screen.getByLabelText(/^Please/).closest("[role=dialog]")!.textContent);
    fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
    await act(async () => fireEvent.click(screen.getByText("Apply Changes")));
    await settle();
  }
  act(() => socket.connect());
  socket.receive(SocketMessage.newData, {
    thing_id: 1,
    time: now() + 120,
    type: "raw",
    data: { au_m_stat: 0, dg_lock_status: 0 },
  });
  await settle();
  expect(headerText()).toBe(header("10:09", "Manual"));
  expect(screen.getAllByRole("switch").map(({ ariaLabel }) => ariaLabel)).toEqual([
    "DG Status: Unlocked",
    "DG Status: Stopped",
  ]);
  const question = "Machine 1Please enter your password to";
  expect(questions).toEqual([
    `Password Authentication${question} unlock the DG.CloseApply Changes`,
    `DG Switch On${question} switch on the DG.CloseApply Changes`,
  ]);
  const confirmed = { password: "secret", thing_id: 1, client_id: 5, application_id: 16 };
  expect(ask.mock.calls).toEqual(
    ["dg_unlock", "dg_start"].map((command) => ["trigger_thing_command", { command, ...confirmed }]),
  );
});

test("who has started a machine sees it start, and stops it with the next press", async () => {
  const ask = vi.fn(() => Promise.resolve({ status: "success" }));
  Object.assign(socket, { ask });
  const thing: Thing = {
    ...thingOf(1),
    parameters: [{ key: "mc_st", name: "mc_st", value: 0 }],
    thing_details: { is_start_stop_control_enabled: "enable" },
    commands: { dg_start: { status: "allowed" }, dg_stop: { status: "disallowed" } },
  };
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing] });
  render(at("?thing_id=1"));
  await settle();
  act(() => socket.connect());
  const command = async (label: string) => {
    await press(label);
    fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
    await press("Apply Changes");
    await settle();
  };
  const hearOfCommands = async (commands: Thing["commands"]) => {
    const details = { commands };
    socket.receive(SocketMessage.detailsUpdated, { entity_type: "thing", entity_id: 1, details });
    await settle();
  };
  await command("DG Status: Stopped");
  await hearOfCommands({ dg_start: { status: "in_process" } });
  expect(screen.getByLabelText("Loading...").ariaDisabled).toBe("true");
  await hearOfCommands({ dg_start: { status: "disallowed" }, dg_stop: { status: "allowed" } });
  socket.receive(SocketMessage.newData, { thing_id: 1, time: now(), type: "raw", data: { mc_st: 1 } });
  await settle();
  await command("DG Status: Running");
  const confirmed = { password: "secret", thing_id: 1, client_id: 5, application_id: 16 };
  expect(ask.mock.calls).toEqual([
    ["trigger_thing_command", { command: "dg_start", ...confirmed }],
    ["trigger_thing_command", { command: "dg_stop", ...confirmed }],
  ]);
});

const named = "Make - Norval Model - N9";
const hours = "Lifetime Runhour - 02 : 30 Hrs";
const [rating, serial, ofGenerator] = ["125 KVA", "Serial Number - S7", "DG Status:"];

test.each([
  ["generator", kinds.template24DetailedHeader, [named, hours, rating], "Running", "Not Connected"],
  [
    "generator with dials",
    kinds.template24RealTimeHeader,
    [named, hours, rating],
    "Running",
    "Not Connected",
  ],
  ["compressor", kinds.compressorHeader, [named, hours], "Running", "Not Connected"],
  ["tank", kinds.fuelTankHeader, [named, hours, rating], "Switched On ON OFF", "Offline ON OFF"],
  ["tower", kinds.cellTowerHeader, [ofGenerator], "Switched On ON OFF", "Offline ON OFF"],
  ["mains meter", kinds.mainsHeader, [hours, serial], "Running", "Not Connected"],
])("the header of a %s, also once it has fallen silent", async (_name, header, details, state, silent) => {
  vi.setSystemTime("2026-01-10T10:07Z");
  const thing_details = { make: "Norval", model: "N9", serial_no: "S7", kva: 125 };
  const parameters = [
    { key: "mc_st", name: "mc_st", value: 1 },
    { key: "rnhr", name: "rnhr", value: 2.5 },
  ];
  const things = [{ ...thingOf(1), thing_details, parameters }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  render(
    <OneThingPage page={pageAt("?thing_id=1")} options={{ ...options, header }}>
      {body}
    </OneThingPage>,
  );
  await settle();
  const told = [named, hours, rating, serial, ofGenerator].filter((one) => headerText().includes(one));
  expect(told).toEqual(details);
  expect(headerText()).toMatch(new RegExp(`^Machine 1 10 Jan 2026, 10:07 .*${state}$`));
  await act(() => vi.advanceTimersByTimeAsync(16 * 60_000));
  expect(headerText()).toMatch(new RegExp(`^Machine 1 10 Jan 2026, 10:07 .*${silent}$`));
  // The drawer calls it the same.
  await press("Other things");
  expect(textsOf("[aria-label=Things] [aria-current]")).toEqual([
    `Machine 1${silent.replace(" ON OFF", "")}`,
  ]);
  // Who stays with it needs no step back.
  fireEvent.click(document.querySelector("[aria-label=Things] [aria-current]")!);
  expect([textsOf("[aria-label=Things] [aria-current]"), history.push.mock.calls]).toEqual([[], []]);
});

test.each([
  ["of a partner with plain switches", 1140, false, "22:07", "02 : 30 Hrs Stopped ON OFF"],
  ["of one that counts in its own unit", 1062, true, "10:07 PM", "02 : 30 SMU Stopped"],
  ["of the same, where times and hours are everybody's", 1062, false, "22:07", "02 : 30 Hrs Stopped"],
])("the header of a machine %s", async (_name, vendor_id, hasUserFormats, time, told) => {
  vi.setSystemTime("2026-01-10T22:07Z");
  const things = [{ ...thingOf(1), parameters: [{ key: "rnhr", name: "rnhr", value: 2.5 }] }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const page = { ...pageAt("?thing_id=1"), vendor_id, user_preferences: { time_format: "12_hr" as const } };
  render(
    <OneThingPage page={page} options={{ ...options, hasUserFormats }}>
      {body}
    </OneThingPage>,
  );
  await settle();
  expect(headerText()).toMatch(new RegExp(`10 Jan 2026, ${time} .*Runhour - ${told}$`));
});

test("of a machine whose details nobody has entered, the header says so", async () => {
  render(at("?thing_id=1"));
  await settle();
  expect(headerText()).toContain("Make - NA Model - NA - ");
});

test("choices are those of one user among one customer's machines, and one partner's users begin with the active faults alone", () => {
  const page = pageAt("");
  setThingPreference(page, 2);
  const others = [{ user_id: 4 }, { client_id: 6 }, { application_id: 17 }];
  expect([{}, ...others].map((other) => getThingPreference({ ...page, ...other }))).toEqual([
    2,
    undefined,
    undefined,
    undefined,
  ]);
  const faultChoices = () => [getFaultPreference(page), getFaultPreference({ ...page, vendor_id: 1140 })];
  expect(faultChoices()).toEqual([false, true]);
  // They, too, may choose to see all.
  setFaultPreference(page, false);
  expect(faultChoices()).toEqual([false, false]);
  setFaultPreference(page, true);
  expect(faultChoices()).toEqual([true, true]);
});

const without = { getRemoteAccess: () => false, getRemoteLockAccess: () => false };
const withoutLock = { getRemoteLockAccess: () => false };
const plain = { vendor_id: 1140 };

test.each([
  ["a generator", kinds.generatorHeader, {}, "normal", "1", [false, "round", true]],
  ["no rights", kinds.generatorHeader, without, "normal", "1", [false, "round", false]],
  ["the right to start alone", kinds.generatorHeader, withoutLock, "normal", "1", [false, "round", false]],
  ["a mechanical set", kinds.generatorHeader, {}, "mechanical", "1", [true, undefined, false]],
  ["the plain switch", kinds.generatorHeader, plain, "normal", "", [true, "plain", true]],
  ["the plain switch, not connected", kinds.generatorHeader, plain, "normal", "2", [true, "plain", true]],
  ["the same beside live dials", kinds.realTimeHeader, plain, "normal", "2", [true, undefined, true]],
  [
    "the plain switch, no rights",
    kinds.generatorHeader,
    { ...plain, ...without },
    "normal",
    "1",
    [true, undefined, false],
  ],
  [
    "a customer without the box",
    kinds.compressorHeader,
    { client_id: 326 },
    "normal",
    "1",
    [false, undefined, false],
  ],
  ["a tank sensor's set", kinds.fuelTankHeader, {}, "mechanical", "1", [true, "plain", false]],
  ["a tower, no rights", kinds.cellTowerHeader, without, "normal", "1", [true, undefined, false]],
] as const)("box, switch and lock of %s", (_name, header, page, dg_parameter_type, OnOffStatus, expected) => {
  const thing = { ...thingOf(1), thing_details: { dg_parameter_type } };
  const row: LatestRow = { thing_id: 1, time: 0, type: "raw", data: {}, OnOffStatus };
  const record = headerdataFunction({ ...pageAt(""), ...page }, header, thing, row, {});
  expect([record.hasStatusBox, record.runSwitch, record.hasLock]).toEqual(expected);
  expect(record.date).toBe("No Data Received");
});

test.each([
  ["what its controller reports, whatever it is set up with", "manual", { au_m_stat: 1 }, "Auto Mode"],
  ["what it is set up with where the controller says nothing", "auto", {}, "Auto Mode"],
  ["the same where the report means nothing", "manual", { au_m_stat: 5 }, "Manual Mode"],
  ["the same where the report is empty", "auto", { au_m_stat: "" }, "Auto Mode"],
  ["none where nobody knows it", undefined, {}, undefined],
] as const)("the mode of a machine is %s", (_name, operation_mode, data, mode) => {
  const parameters = Object.keys(data).map((key) => ({ key, name: key }));
  const thing: Thing = { ...thingOf(1), parameters, thing_details: { operation_mode } };
  const row: LatestRow = { thing_id: 1, time: 0, type: "raw", data, OnOffStatus: "1" };
  expect(headerdataFunction(pageAt(""), kinds.generatorHeader, thing, row, {}).mode).toBe(mode);
});
