import { act, cleanup, fireEvent, render, screen, within } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { Customer, Device } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { FakeSocket } from "@/data/socket/fake-socket";
import { LIST_RENEWAL } from "@/data/time";
import { choose, chosenIn, press, textsOf, type } from "@/kit/fake-user";
import type { DevicePageProps } from "../shared/paths";
import { DeviceList } from "./DeviceList";
import { type Clientele, loadClientele, loadDevices } from "./load";
import { catalogueOf } from "./rows";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));
vi.mock("./load", () => ({
  loadDevices: vi.fn<typeof loadDevices>(),
  loadClientele: vi.fn<typeof loadClientele>(),
}));

beforeEach(() => {
  vi.useFakeTimers();
  socket = new FakeSocket();
});
afterEach(() => {
  cleanup();
  // A question stands outside the page, and the next test would still read it.
  for (const question of document.querySelectorAll(".ant-modal-root")) question.parentElement!.remove();
  vi.resetAllMocks();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const location = { pathname: "/iot-platform/devices/assigned", search: "" };
const page = {
  client_id: 5,
  application_id: 17,
  location,
  history: { location, name() {}, push() {}, replace() {} },
  match: { params: {} },
  enabled_features: [],
  getViewAccess: () => false,
} as unknown as DevicePageProps;

const listOf = (...names: string[]) => ({
  devices: names.map((qr_code, id) => ({ id, qr_code }) as Device),
  catalogue: catalogueOf({ status: "success" }),
});

const inSight = (...serials: string[]) => serials.filter((serial) => screen.queryByText(serial));

it("renews the list after a lost connection, until it has worked, and keeps what is told meanwhile", async () => {
  const shown = () => inSight("a", "b", "older", "newer");
  const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));
  const shakeHands = () => {
    socket.connect();
    socket.receive("dashboard_successfully_connected");
  };
  vi.mocked(loadClientele).mockResolvedValue({ customers: [], applications: [] });
  vi.mocked(loadDevices).mockResolvedValueOnce(listOf("a", "b"));
  const { unmount } = render(
    <MemoryRouter>
      <DeviceList page={page} assignment="assigned" />
    </MemoryRouter>,
  );
  await wait(0);
  shakeHands();
  expect(loadDevices).toHaveBeenCalledTimes(1);
  socket.receive("unsubscribe_from_devices_successful");
  // Else nothing would be told of them.
  expect(socket.sent.at(-1)).toEqual({ name: "subscribe_to_devices", payload: { device_ids: [0, 1] } });
  const built = { id: 9, qr_code: "built" } as Device;
  for (let told = 0; told < 2; told++) act(() => socket.receive("new_station_added_successfully", built));
  screen.getByText("built");
  expect(shown()).toEqual(["a", "b"]);

  vi.mocked(loadDevices).mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  vi.mocked(loadDevices).mockImplementation(
    () => new Promise((answer) => setTimeout(() => answer(listOf("a", "older")), 500)),
  );
  socket.drop();
  shakeHands();
  await wait(1100);
  expect(shown()).toEqual(["a", "b"]);
  screen.getByText(/This list could not be loaded/);
  socket.receive("update_location_details_in_dashboard", { device_id: "1", qr_code: "newer" });
  await wait(500);
  expect(shown()).toEqual(["a", "newer"]);
  expect(screen.queryByText(/This list could not be loaded/)).toBeNull();
  // It is also renewed by itself.
  vi.mocked(loadDevices).mockResolvedValue(listOf("b", "older"));
  await wait(LIST_RENEWAL);
  expect(shown()).toEqual(["b", "older"]);
  unmount();
});

/** The stock of devices, on a page that follows its address only later. */
const nobody: Clientele = { customers: [], applications: [] };

async function openStock(application_id: number, clientele = Promise.resolve(nobody)) {
  const present = { search: "" };
  const go = (path: string) => void (present.search = /\?.*|$/.exec(path)![0]);
  const stock = {
    ...page,
    application_id,
    location: { pathname: "/devices/unassigned", search: "", hash: "" },
    history: { ...page.history, location: present, push: go, replace: go },
  };
  vi.mocked(loadClientele).mockReturnValue(clientele);
  vi.mocked(loadDevices).mockResolvedValue({
    ...listOf("a", "b"),
    catalogue: catalogueOf({ status: "success", device_types: [{ id: 4, name: "Gateway" }] } as never),
  });
  render(
    <MemoryRouter>
      <DeviceList page={stock} assignment="unassigned" />
    </MemoryRouter>,
  );
  await act(() => vi.advanceTimersByTimeAsync(0));
  return present;
}
const search = (text: string) => type(/^Search/, text);

it("the owner's staff clear the filters of the stock, and its ticks stay", async () => {
  await openStock(12);
  fireEvent.click(screen.getAllByRole("checkbox")[1]!);
  search("a");
  fireEvent.click(screen.getByText("Clear All Filters"));
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(screen.getByText(/Devices Selected/)).toBeTruthy();
  expect(screen.getByLabelText<HTMLInputElement>(/^Search/).value).toBe("");
  // A search that finds nothing takes them away.
  search("z");
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(screen.queryByText(/Devices Selected/)).toBeNull();
});

it("a link to one customer's devices shows those alone, until that customer is taken out of the filter", async () => {
  const present = { search: "?customer=[30]" };
  const go = (path: string) => void (present.search = /\?.*|$/.exec(path)![0]);
  const linked = {
    ...page,
    location: { ...location, search: present.search, hash: "" },
    history: { ...page.history, location: present, push: go },
  };
  vi.mocked(loadClientele).mockResolvedValue(nobody);
  vi.mocked(loadDevices).mockResolvedValue({
    devices: [
      { id: 1, qr_code: "a", client_id: 30 },
      { id: 2, qr_code: "b", client_id: 31 },
    ],
    catalogue: catalogueOf({
      status: "success",
      clients: [
        { id: 30, name: "Mill" },
        { id: 31, name: "Dairy" },
      ],
    }),
  });
  render(
    <MemoryRouter>
      <DeviceList page={linked} assignment="assigned" />
    </MemoryRouter>,
  );
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(inSight("a", "b")).toEqual(["a"]);
  await choose("Customer", "Mill");
  expect([present.search, inSight("a", "b")]).toEqual(["", ["a", "b"]]);
});

it("the devices of the shown page are live, and a search or filter begins at the first page of what it finds", async () => {
  vi.mocked(loadClientele).mockResolvedValue(nobody);
  const { devices, catalogue } = listOf(...Array.from({ length: 21 }, (_, at) => `KQ${at + 10}`));
  vi.mocked(loadDevices).mockResolvedValue({
    devices: devices.map((device) => ({ ...device, status_code: 3 })),
    catalogue,
  });
  render(
    <MemoryRouter>
      <DeviceList page={{ ...page, client_id: 392 }} assignment="assigned" />
    </MemoryRouter>,
  );
  await act(() => vi.advanceTimersByTimeAsync(0));
  await press("Page 2");
  expect(inSight("KQ10", "KQ30")).toEqual(["KQ30"]);
  socket.connect();
  for (const answer of ["dashboard_successfully_connected", "unsubscribe_from_devices_successful"])
    act(() => socket.receive(answer));
  expect(socket.sent.at(-1)).toEqual({ name: "subscribe_to_devices", payload: { device_ids: [20] } });
  // Who reads on there stays when the list is renewed.
  await act(() => vi.advanceTimersByTimeAsync(LIST_RENEWAL));
  expect(inSight("KQ10", "KQ30")).toEqual(["KQ30"]);
  search("kq");
  expect(inSight("KQ10", "KQ30")).toEqual(["KQ10"]);
  await press("Page 2");
  await choose("Connectivity Status", "Offline");
  expect(inSight("KQ10", "KQ30")).toEqual(["KQ10"]);
});

it("a type that was just chosen stays while somebody types on", async () => {
  const present = await openStock(17);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Device Type" }));
  fireEvent.click(screen.getByTitle("Gateway"));
  search("a");
  expect(present.search).toBe("?type=[4]&search=a");
});

const asha: Clientele = {
  customers: [{ id: 30, name: "Asha Mills", status: "active" } as Customer],
  applications: [],
};
async function assignFirst() {
  fireEvent.click(screen.getAllByRole("checkbox")[1]!);
  fireEvent.click(screen.getByText("Assign To Customer"));
  await act(() => vi.advanceTimersByTimeAsync(0));
}

it("a device can be assigned to a customer who was added since the page was opened", async () => {
  await openStock(12);
  vi.mocked(loadClientele).mockResolvedValue(asha);
  await assignFirst();
  fireEvent.mouseDown(screen.getByRole("combobox", { name: /^Customer/ }));
  expect(screen.getByTitle("Asha Mills")).toBeTruthy();
});

it("who is quicker than the customers doesn't wait for them any longer", async () => {
  let answer = (_: Clientele) => {};
  await openStock(12, new Promise((resolve) => (answer = resolve)));
  vi.mocked(loadClientele).mockReturnValue(new Promise(() => {}));
  await assignFirst();
  fireEvent.mouseDown(screen.getByRole("combobox", { name: /^Customer/ }));
  screen.getByText("Loading...");
  await act(async () => answer(asha));
  expect(screen.getByTitle("Asha Mills")).toBeTruthy();
});

it("who assigns devices while the customers are missing is told so, and has them loaded there", async () => {
  const lost = Promise.reject(new RequestFailure("failed", "No network"));
  await openStock(12, lost);
  await assignFirst();
  vi.mocked(loadClientele).mockResolvedValue(asha);
  const drawer = within(document.querySelector<HTMLElement>("[role=dialog]")!);
  drawer.getByText(/The customers could not be loaded/);
  fireEvent.click(drawer.getByText("Try again"));
  await choose("Customer *", "Asha Mills");
  expect(drawer.queryByText(/The customers could not be loaded/)).toBeNull();
  // What is chosen there stays when the list below is renewed.
  await act(() => vi.advanceTimersByTimeAsync(LIST_RENEWAL));
  expect(chosenIn("Customer *")).toBe("Asha Mills");
  const mayAssign = () => !drawer.getByText("Assign").closest("button")!.disabled;
  expect(mayAssign()).toBe(true);
  // A device that a colleague has assigned meanwhile isn't assigned again.
  const { devices, catalogue } = listOf("a", "b");
  vi.mocked(loadDevices).mockResolvedValue({ devices: devices.slice(1), catalogue });
  await act(() => vi.advanceTimersByTimeAsync(LIST_RENEWAL));
  expect(mayAssign()).toBe(false);
});

it("the customers' selects have their places before the customers come, and lose them if none come", async () => {
  vi.mocked(loadDevices).mockResolvedValue(listOf("a"));
  let refuse = (_: Error) => {};
  vi.mocked(loadClientele).mockReturnValue(new Promise((_, reject) => (refuse = reject)));
  render(
    <MemoryRouter>
      <DeviceList page={page} assignment="assigned" />
    </MemoryRouter>,
  );
  await act(() => vi.advanceTimersByTimeAsync(0));
  // What the devices tell of themselves is known.
  expect(textsOf(".ant-select-disabled")).toEqual(["All Clients", "All Applications"]);
  await act(async () => refuse(new RequestFailure("failed", "No network")));
  expect(screen.queryByRole("combobox", { name: "All Clients" })).toBeNull();
  screen.getByText(/The customers could not be loaded/);
  screen.getByText("a");
  vi.mocked(loadClientele).mockResolvedValue(asha);
  fireEvent.click(screen.getByText("Try again"));
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(screen.queryByText(/The customers could not be loaded/)).toBeNull();

  // A customer of the platform has none to choose from, and misses nothing.
  cleanup();
  vi.mocked(loadClientele).mockRejectedValue(new RequestFailure("refused", "Not yours"));
  render(
    <MemoryRouter>
      <DeviceList page={{ ...page, application_id: 16 }} assignment="assigned" />
    </MemoryRouter>,
  );
  await act(() => vi.advanceTimersByTimeAsync(0));
  screen.getByText("a");
  expect(screen.queryByText(/The customers could not be loaded/)).toBeNull();
});

it("a phone that is turned shows all devices again, as it has no select for the account type", async () => {
  const owners = { ...page, application_id: 12, client_id: 1 };
  vi.mocked(loadClientele).mockResolvedValue({ customers: [], applications: [] });
  vi.mocked(loadDevices).mockResolvedValue(listOf("a", "b"));
  const list = () => (
    <MemoryRouter>
      <DeviceList page={{ ...owners }} assignment="assigned" />
    </MemoryRouter>
  );
  const asked = () => vi.mocked(loadDevices).mock.lastCall![2].account_type;
  const { rerender } = render(list());
  await act(() => vi.advanceTimersByTimeAsync(0));
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Account Type" }));
  fireEvent.click(screen.getByTitle("Sandbox"));
  expect(asked()).toBe("sandbox");
  // Clearing the other filters doesn't lead to other accounts.
  search("a");
  fireEvent.click(screen.getByText("Clear All Filters"));
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect([asked(), inSight("a", "b")]).toEqual(["sandbox", ["a", "b"]]);
  const width = vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  rerender(list());
  expect(asked()).toBe("production");
  await act(() => vi.advanceTimersByTimeAsync(0));
  // An edit looks for its device among those that are shown.
  fireEvent.click(screen.getByText("a"));
  fireEvent.click(screen.getByRole("button", { name: "SIM details of a" }));
  expect(asked()).toBe("production");
  width.mockReturnValue(844);
  rerender(list());
  expect(asked()).toBe("sandbox");
});

it.each(["Update Firmware", "Un-assign"])(
  "a phone that was turned asks about all that is ticked: %s",
  async (action) => {
    const { devices, catalogue } = listOf("a", "b");
    vi.mocked(loadClientele).mockResolvedValue({ customers: [], applications: [] });
    vi.mocked(loadDevices).mockResolvedValue({
      devices: devices.map((device) => ({ ...device, application_id: 16 })),
      catalogue,
    });
    const width = vi.spyOn(window, "innerWidth", "get").mockReturnValue(844);
    render(
      <MemoryRouter>
        <DeviceList page={{ ...page, application_id: 12 }} assignment="assigned" />
      </MemoryRouter>,
    );
    await act(() => vi.advanceTimersByTimeAsync(0));
    fireEvent.click(screen.getAllByRole("checkbox")[0]!);
    width.mockReturnValue(390);
    fireEvent.click(screen.getByText(action));
    await act(() => vi.advanceTimersByTimeAsync(0));
    expect(screen.getByText("2 selected")).toBeTruthy();
  },
);
