import { act, cleanup, fireEvent, render, screen, within } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { AccessKey, PageProps } from "@/data/access";
import { getServicesList, updateService } from "@/data/endpoints/services";
import type { ServiceTicket } from "@/data/records";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { settings } from "@/data/settings";
import { lastDays, now, RENEWAL } from "@/data/time";
import { showToastsWith } from "@/data/toast";
import { choose, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import { loadChoices, noChoices } from "./load";
import { ServiceModule } from "./ServiceModule";

vi.mock("@/data/endpoints/services");
vi.mock("./load", async (actual) => ({
  ...(await actual<object>()),
  loadChoices: vi.fn(async () => undefined),
}));
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const order = { id: 5, title: "Service", status: 0 } as ServiceTicket;
const listed = (...data: ServiceTicket[]) =>
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data });
const details = () => document.querySelector("#service_details_id")!.textContent;
const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));

/** The messages from now on. */
function told() {
  const toasts: unknown[] = [];
  showToastsWith(() => {});
  showToastsWith((...toast) => toasts.push(toast.join(": ")));
  return toasts;
}

async function openDetails(enabled_features: AccessKey[]) {
  vi.useFakeTimers();
  listed(order);
  const page = {
    client_id: 1,
    application_id: 16,
    enabled_features,
    location: { pathname: "/dg-monitoring/work-orders/5/details", search: "" },
    match: { params: { id: "5" } },
  } as unknown as PageProps;
  render(<ServiceModule {...page} />);
  await wait(0);
}

test("an open work order follows what a colleague does with it, and stays when it is too old for the list", async () => {
  await openDetails([]);
  listed();
  await wait(RENEWAL);
  expect(details()).toContain("IgnoreComplete");
  // Below a question nothing moves.
  await press("Complete");
  const { length } = vi.mocked(getServicesList).mock.calls;
  await wait(RENEWAL);
  expect(getServicesList).toHaveBeenCalledTimes(length);
  await press("Cancel");
  listed({ ...order, status: 1, update_by: "Ann" });
  await wait(RENEWAL);
  expect(details()).toContain("by Ann");
  vi.mocked(getServicesList).mockResolvedValue(failure as never);
  await wait(RENEWAL);
  expect(details()).toMatch(/^This work order could not be refreshed. The database is down..*by Ann/);
  listed({ ...order, status: 1, update_by: "Ben" });
  await press("Try again");
  expect(details()).toMatch(/^(?!This work order could not be refreshed).*by Ben/);
});

test("so does a fuel fill, but not below what is typed into it", async () => {
  await openDetails(["FuelManagement:FuelManagement"]);
  listed({ ...order, assigned_to: [{ id: 21, name: "Ann" }] });
  await wait(RENEWAL);
  expect(details()).toContain("Assigned toAnnTasks Associated");
  const litres = screen.getByPlaceholderText<HTMLInputElement>("Enter value");
  fireEvent.change(litres, { target: { value: "55" } });
  listed({ ...order, status: 3 });
  await wait(RENEWAL);
  expect(litres.value).toBe("55");
  expect(details()).toContain("Complete Ticket");
  fireEvent.change(litres, { target: { value: "" } });
  await wait(0);
  expect(details()).toContain("Approval Pending");
});

test.each([
  ["Complete", "DG 1", 1100, "Yes", "", { customer_id: 3001, service_id: 5 }, { status: 1 }],
  ["Ignore", "DG 1", 1100, "Yes", "", { customer_id: 3001, service_id: 5 }, { status: 2 }],
  [
    "Complete",
    "DG 1 of Mills",
    1804,
    "Confirm",
    "45",
    { customer_id: 1804, service_id: 5 },
    { status: 1, fuel_filled: 45 },
  ],
])("a partner is asked first: %s for %s", async (action, about, client_id, yes, litres, ids, body) => {
  const asked = { ...order, customer_id: 3001, customer_name: "Mills", entity_name: "DG 1" };
  const other = { ...order, id: 4, customer_id: 3002, customer_name: "Dairy", entity_name: "DG 4" };
  listed(other, asked);
  vi.mocked(updateService).mockReset().mockResolvedValue({ status: "success" });
  const address = { location: { pathname: "/iot-platform/work-orders", search: "" }, match: { params: {} } };
  const page = { client_id, application_id: 17, enabled_features: [], ...address };
  render(<ServiceModule {...(page as unknown as PageProps)} />);
  fireEvent.click((await screen.findAllByText(action))[1]!);
  const question = screen.getByText(/^Are you sure to/);
  expect(question.textContent).toBe(`Are you sure to ${action.toLowerCase()} - Service for ${about}?`);
  // Where the question doesn't say whose machine it is, a line below it does.
  expect(textsOf(".question-about")).toEqual(litres ? [] : ["Mills"]);
  const field = "Enter Fuel Filled in (Litres)";
  expect(screen.queryAllByLabelText(field)).toHaveLength(litres ? 1 : 0);
  const toasts = told();
  // Without its litres a delivery isn't completed.
  if (litres) await press(yes);
  expect(toasts).toEqual(litres ? ["error: Please Enter Valid Fuel Filled in Litres"] : []);
  if (litres) {
    type(field, litres);
    screen.getByDisplayValue(litres);
  }
  expect(updateService).not.toHaveBeenCalled();
  listed(other, { ...asked, status: body.status });
  fireEvent.click(screen.getByText(yes));
  await screen.findByText(`${action}d`);
  expect(updateService).toHaveBeenLastCalledWith(ids, body);
});

async function openList(page: object, id?: string) {
  const address = { location: { pathname: "/work-orders", search: "" }, match: { params: { id } } };
  render(<ServiceModule {...({ enabled_features: [], ...address, ...page } as unknown as PageProps)} />);
  await screen.findAllByText(/Service/);
}

test("work orders of other days and of another type are asked for, whatever the status of the others was", async () => {
  listed({ ...order, generated_at: now() });
  vi.mocked(loadChoices).mockResolvedValue(noChoices);
  const enabled_features = ["FuelManagement:FuelManagement"];
  const push = vi.fn<(path: string) => void>();
  await openList({ client_id: 3001, application_id: 16, enabled_features, history: { push } });
  fireEvent.click(document.querySelector(".work-order-title")!);
  expect(push.mock.calls).toEqual([["/dg-monitoring/work-orders/5/details"]]);
  await choose("Date range", "Last 30 Days");
  const [start_time, end_time] = lastDays(30);
  const ofThoseDays = { type: "fuel_management", start_time, end_time };
  await vi.waitFor(() => expect(getServicesList).toHaveBeenLastCalledWith(3001, ofThoseDays));
  // So they are whenever the list is loaded anew.
  vi.mocked(getServicesList).mockClear();
  await act(async () => tellLostAnswer());
  expect(vi.mocked(getServicesList).mock.calls).toEqual([[3001, ofThoseDays]]);
  await choose("Status", "Rejected");
  await screen.findByText("No work order matches.");
  await choose("Work-Order Type", "Maintenance");
  await screen.findAllByText(/Service/);
  expect(vi.mocked(getServicesList).mock.lastCall).toEqual([3001, { type: "maintenance" }]);
});

test("a customer with several sites begins with the issues of all, and can look at those of one", async () => {
  listed(
    { ...order, title: "Door open", site_id: 1 },
    { ...order, id: 6, title: "No light", site_id: 2 },
    { ...order, id: 7, title: "Noise" },
  );
  vi.mocked(loadChoices).mockResolvedValue(noChoices);
  const address = { location: { pathname: "/work-orders", search: "" }, match: { params: {} } };
  const page = { client_id: 1381, application_id: 16, enabled_features: [], ...address };
  render(<ServiceModule {...(page as unknown as PageProps)} />);
  await screen.findByText("No light");
  expect(vi.mocked(getServicesList).mock.lastCall).toEqual([1381, { type: "issue" }]);
  const titles = () => textsOf(".work-order-title strong");
  expect(titles()).toEqual(["Door open", "No light", "Noise"]);
  await choose("Sites", settings.SITE_NAMES[1]!);
  expect(titles()).toEqual(["No light"]);
  // So it stays when the list is loaded anew.
  listed(
    { ...order, title: "Door open", site_id: 1 },
    { ...order, id: 6, title: "No light", site_id: 2 },
    { ...order, id: 8, title: "No water", site_id: 2 },
  );
  await act(async () => tellLostAnswer());
  await vi.waitFor(() => expect(titles()).toEqual(["No light", "No water"]));
});

test("each notification that is pressed leads to its work order, also to one of another type", async () => {
  const orders = {
    maintenance: [order, { ...order, id: 6, title: "Oil change" }],
    fuel_management: [{ ...order, id: 7, title: "Fuel filled" }],
  };
  vi.mocked(getServicesList).mockImplementation(async (_, { type }) => ({
    status: "success",
    data: orders[type as keyof typeof orders],
  }));
  vi.mocked(loadChoices).mockResolvedValue(noChoices);
  const enabled_features = ["FuelManagement:FuelManagement"];
  const push = vi.fn();
  const pageAt = (id: string) => {
    const address = { location: { pathname: "/work-orders", search: `?id=${id}` }, match: { params: {} } };
    const page = { client_id: 3001, application_id: 16, enabled_features, ...address, history: { push } };
    return <ServiceModule {...(page as unknown as PageProps)} />;
  };
  const { rerender } = render(pageAt("6"));
  for (const [id, title] of [
    ["6", "Oil change"],
    ["7", "Fuel filled"],
    ["5", "Service"],
  ] as const) {
    rerender(pageAt(id));
    await vi.waitFor(() => expect(textsOf(".work-order-title")).toEqual([expect.stringContaining(title)]));
    // What the filters said before doesn't hide the next one.
    if (id === "6") await choose("Status", "Completed");
  }
  // Who has read its details comes back to it, and can look at all from there.
  fireEvent.click(document.querySelector(".work-order-title")!);
  await press("Show All");
  expect(push.mock.calls).toEqual([
    ["/dg-monitoring/work-orders/5/details?id=5"],
    ["/dg-monitoring/work-orders"],
  ]);
});

test("the owner looks into one partner after another", async () => {
  listed({ ...order, customer_id: 3001, customer_name: "Mills", entity_id: 7 });
  vi.mocked(loadChoices).mockResolvedValue({
    ...noChoices,
    vendors: [
      { title: "Hire", value: 1100 },
      { title: "Power", value: 1200 },
    ],
    customers: [
      { title: "Mills", value: 3001, vendor_id: 1100 },
      { title: "Dairy", value: 3002, vendor_id: 1200 },
    ],
    things: [
      { title: "DG 1", value: 7, customer_id: 3001, vendor_id: 1100 },
      { title: "DG 2", value: 8, customer_id: 3001, vendor_id: 1100 },
    ],
  });
  await openList({ client_id: 1, application_id: 12 });
  await choose("Things", "DG 2");
  screen.getByText("No work order matches.");
  // Another customer has other things.
  await choose("Customers", "Mills");
  await screen.findAllByText(/Service/);
  await choose("Customers", "Dairy");
  screen.getByText("No work order matches.");
  // Another partner lets go of the chosen customer.
  await choose("Partners", "Power");
  await screen.findAllByText(/Service/);
  expect(textsOf(".ant-select-content-has-value").slice(0, 2)).toEqual(["Power", "Maintenance"]);
  const query = { type: "maintenance", start_time: undefined, end_time: undefined };
  await vi.waitFor(() => expect(getServicesList).toHaveBeenLastCalledWith(1200, query));
});

test.each([
  ["Approve", 1, "Approved Successfully!"],
  ["Reject", 2, "Rejected Successfully!"],
])("%s is what a manager says of a fuel fill, with the reason", async (verdict, status, done) => {
  const ticket_data = { fuel_filled: 45, system_fuel_filled: 30.5 };
  const closed = { requested_by: "Will", request_time: Date.parse("2026-11-02T07:00Z") / 1000 };
  listed({ ...order, customer_id: 3001, entity_name: "DG 1", status: 3, ticket_data, ...closed });
  vi.mocked(updateService).mockResolvedValue({ status: "success" });
  const enabled_features = ["FuelManagement:FuelManagement"];
  await openList({ client_id: 3001, application_id: 16, enabled_features, logged_in_user_role_type: 2 }, "5");
  expect(within(screen.getByRole("dialog")).getByLabelText("Assigned to")).toHaveProperty("disabled", true);
  fireEvent.click(screen.getByText("Approve / Reject"));
  expect(textsOf(".work-order-dialog .question-about")).toEqual(["Thing: DG 1"]);
  const filled = [
    "Fuel Filled by Technician45 L",
    "System fill30.50 L",
    "StatusApproval PendingClosed by Will on 02 Nov, 07:00",
  ];
  expect(textsOf(".work-order-dialog dl > *")).toEqual(filled);
  fireEvent.change(screen.getByPlaceholderText("Write your remarks"), { target: { value: "Receipt" } });
  // A refused verdict waits with its reason for another try.
  const toasts = told();
  vi.mocked(updateService).mockResolvedValueOnce({ status: "403", message: "Access denied" } as never);
  await press(verdict);
  await vi.waitFor(() => expect(toasts).toEqual(["error: Access denied"]));
  vi.mocked(updateService).mockClear();
  const notes = { note: "Receipt" };
  listed({ ...order, customer_id: 3001, entity_name: "DG 1", status, ticket_data, ...closed, notes });
  await press(verdict);
  const ids = { customer_id: 3001, service_id: 5 };
  await vi.waitFor(() => expect(updateService).toHaveBeenLastCalledWith(ids, { status, notes: "Receipt" }));
  await vi.waitFor(() => expect(toasts).toEqual(["error: Access denied", `success: DG 1: ${done}`]));
  // Its details stay open, with the verdict.
  await vi.waitFor(() => expect(details()).toContain("Remarks:Receipt"));
});

test("who is asked about a work order that a colleague has done meanwhile is told so", async () => {
  const mine = { ...order, customer_id: 3001, entity_name: "DG 1" };
  listed(mine);
  vi.mocked(loadChoices).mockResolvedValue(noChoices);
  await openList({ client_id: 3001, application_id: 16 });
  await press("Complete");
  screen.getByText(/^Are you sure to/);
  listed({ ...mine, status: 2, update_by: "Ann", update_time: Date.parse("2026-11-02T09:00Z") / 1000 });
  await act(async () => tellLostAnswer());
  await screen.findByText("DG 1: Ignored by Ann on 02 Nov, 09:00");
  await vi.waitFor(() => expect(isDialogOpen()).toBe(false));

  cleanup();
  listed(mine);
  await openList({ client_id: 3001, application_id: 16 });
  await press("Complete");
  listed();
  await act(async () => tellLostAnswer());
  await screen.findByText("This work order is no longer in the list.");
});

test("a phone finds a work order by its title, its thing and its number, and opens it", async () => {
  vi.stubGlobal("innerWidth", 390);
  listed(
    { ...order, entity_name: "DG 1" },
    { ...order, id: 6, entity_name: "DG 2" },
    { ...order, id: 7, title: "Door open", entity_name: "Gate" },
  );
  const push = vi.fn<(path: string) => void>();
  await openList({ client_id: 3001, application_id: 16, history: { push } });
  const things = () => textsOf(".work-order-thing");
  const found = (value: string) => {
    fireEvent.change(screen.getByPlaceholderText("Search Work Orders"), { target: { value } });
    return things();
  };
  expect([found(""), found("service"), found("dg 2"), found("#7")]).toEqual([
    ["DG 1", "DG 2", "Gate"],
    ["DG 1", "DG 2"],
    ["DG 2"],
    ["Gate"],
  ]);
  // What is searched stays when the list is loaded anew.
  listed({ ...order, entity_name: "DG 1" }, { ...order, id: 7, title: "Door open", entity_name: "Gate 2" });
  await act(async () => tellLostAnswer());
  await vi.waitFor(() => expect(things()).toEqual(["Gate 2"]));
  fireEvent.click(screen.getByText("Door open"));
  expect(push.mock.calls).toEqual([["/dg-monitoring/work-orders/7/details"]]);
});

test("who has turned the page stays there when the list is loaded anew, and a search begins with the first", async () => {
  vi.stubGlobal("innerWidth", 390);
  const orders = Array.from({ length: 12 }, (_, place) => ({
    ...order,
    id: place + 1,
    entity_name: `DG ${place + 1}`,
  }));
  listed(...orders);
  await openList({ client_id: 3001, application_id: 16 });
  const things = () => textsOf(".work-order-thing");
  await press("Next Page");
  expect(things()).toEqual(["DG 11", "DG 12"]);
  listed(...orders.with(11, { ...orders[11]!, entity_name: "DG 12 B" }));
  await act(async () => tellLostAnswer());
  await vi.waitFor(() => expect(things()).toEqual(["DG 11", "DG 12 B"]));
  fireEvent.change(screen.getByPlaceholderText("Search Work Orders"), { target: { value: "DG" } });
  expect([things().length, things()[0]]).toEqual([10, "DG 1"]);
});

test("a manager gives a fuel fill to somebody who can sign in, and others only say how much was filled", async () => {
  listed({ ...order, customer_id: 3001, entity_name: "DG 1", assigned_to: [{ id: 21, name: "Ann" }] });
  const users = [
    { title: "Ann", value: 21 },
    { title: "Bob", value: 22, isInactive: true },
    { title: "Cy", value: 23 },
  ];
  vi.mocked(loadChoices).mockResolvedValue({ ...noChoices, users });
  const page = {
    client_id: 3001,
    application_id: 16,
    enabled_features: ["FuelManagement:FuelManagement"],
    logged_in_user_role_type: 1,
  };
  await openList(page, "5");
  const assignee = () => within(screen.getByRole("dialog")).getByLabelText("Assigned to");
  fireEvent.mouseDown(assignee());
  const cy = await screen.findByTitle("Cy");
  expect([...cy.parentElement!.children].map(({ textContent }) => textContent)).toEqual(["Ann", "Cy"]);
  fireEvent.click(cy);
  const shown = () => screen.getByRole("dialog").querySelector(".ant-select")!.textContent;
  expect(shown()).toBe("Cy");
  await press("Cancel");
  expect([shown(), screen.queryByText("Save")]).toEqual(["Ann", null]);
  fireEvent.mouseDown(assignee());
  fireEvent.click(cy);
  const toasts = told();
  const refusal = { status: "403", message: "Access denied" };
  vi.mocked(updateService).mockResolvedValue(refusal as never);
  await press("Save");
  await vi.waitFor(() => expect(toasts).toEqual(["error: Access denied"]));
  expect(shown()).toBe("Cy");
  vi.mocked(updateService).mockClear().mockResolvedValue({ status: "success" });
  listed({ ...order, customer_id: 3001, entity_name: "DG 1", assigned_to: [{ id: 23, name: "Cy" }] });
  await press("Save");
  const ids = { customer_id: 3001, service_id: 5 };
  await vi.waitFor(() => expect(updateService).toHaveBeenLastCalledWith(ids, { assigned_to: [23] }));
  // The list says so at once.
  await vi.waitFor(() => expect([shown(), screen.queryByText("Save")]).toEqual(["Cy", null]));

  cleanup();
  await openList({ ...page, logged_in_user_role_type: 5 }, "5");
  expect(assignee()).toHaveProperty("disabled", true);
  type("Fuel Filled (L)*", "1.200");
  screen.getByText("Saved as 1 L");
  vi.mocked(updateService).mockClear();
  await press("Save");
  screen.getByText("Are you sure you want to complete the work-order?");
  await press("Cancel");
  await vi.waitFor(() => expect(isDialogOpen()).toBe(false));
  expect(updateService).not.toHaveBeenCalled();
  type("Fuel Filled (L)*", "55");
  await press("Save");
  expect(screen.getByPlaceholderText<HTMLInputElement>("Enter Fuel Fill Amount").value).toBe("55");
  listed({ ...order, customer_id: 3001, status: 3 });
  await press("Complete");
  await vi.waitFor(() => expect(updateService).toHaveBeenLastCalledWith(ids, { status: 3, fuel_filled: 55 }));
  // Nor do they approve it.
  await vi.waitFor(() => expect(screen.queryByText("Complete Ticket")).toBeNull());
  expect([details().includes("Approval Pending"), screen.queryByText("Approve / Reject")]).toEqual([
    true,
    null,
  ]);
  expect(toasts).toEqual([
    "error: Access denied",
    "success: DG 1: Assigned Successfully!",
    "success: DG 1: Ticket Completed Successfully!",
  ]);
});

test("who delivers fuel chooses among the customers that wait for it", async () => {
  const waiting = (id: number, customer_id: number, customer_name: string) => ({
    ...{ ...order, id, customer_id, customer_name },
    entity_name: `Tank ${id}`,
  });
  listed(waiting(5, 3001, "Mills"), waiting(6, 3002, "Dairy"));
  vi.mocked(loadChoices).mockResolvedValue({ ...noChoices, customers: [{ title: "Own", value: 9 }] });
  await openList({ client_id: 1804, application_id: 17 });
  await choose("Customers", "Dairy");
  expect(screen.getByText("Tank 6")).toBeTruthy();
  expect(screen.queryByText("Tank 5")).toBeNull();
});

const failure = { status: "failure", message: "The database is down." };

test.each([
  ["the list", undefined],
  ["an opened work order", "5"],
])("while work orders can't be loaded, %s says why, and another try brings them", async (_name, id) => {
  vi.mocked(getServicesList).mockResolvedValue(failure as never);
  vi.mocked(loadChoices).mockResolvedValue(noChoices);
  const address = { location: { pathname: "/work-orders", search: "" }, match: { params: { id } } };
  const page = { client_id: 3001, application_id: 16, enabled_features: [], ...address };
  render(<ServiceModule {...(page as unknown as PageProps)} />);
  await screen.findAllByText("The database is down.");
  const part = document.querySelector(id ? "#service_details_id" : "#services_module")!;
  expect(part.textContent).toContain("The database is down.");
  listed(order);
  await press("Try again");
  await screen.findAllByText(/Service$/);
  expect(screen.queryByText("The database is down.")).toBeNull();
});

test("a refused change leaves its question open, and a done one leads back to the list; filters without choices say so", async () => {
  listed({ ...order, customer_id: 3001, entity_name: "DG 1" });
  vi.mocked(loadChoices).mockResolvedValue({
    ...noChoices,
    failure: { kind: "failed", message: "The database is down." },
  });
  const toasts = told();
  const returnTo = vi.fn();
  // The list keeps what its address said.
  const location = { pathname: "/work-orders/5/details", search: "?id=5" };
  await openList({ client_id: 3001, application_id: 16, location, history: { returnTo } }, "5");
  const missing = "Some choices of the filters could not be loaded. The database is down.";
  screen.getByText(missing);
  vi.mocked(loadChoices).mockResolvedValue(noChoices);
  await press("Try again");
  await vi.waitFor(() => expect(screen.queryByText(missing)).toBeNull());
  expect(textsOf(".ant-drawer-title")).toEqual(["#5 Service"]);
  await press("Back");
  expect(returnTo.mock.calls.splice(0)).toEqual([["/dg-monitoring/work-orders?id=5"]]);
  vi.mocked(updateService)
    .mockClear()
    .mockResolvedValue({ status: "failure", message: "It was done already." } as never);
  await press("Complete");
  await press("Yes");
  await vi.waitFor(() => expect(toasts).toEqual(["error: It was done already."]));
  vi.mocked(updateService).mockResolvedValue({ status: "success" });
  listed({ ...order, customer_id: 3001, entity_name: "DG 1", status: 1 });
  expect(returnTo).not.toHaveBeenCalled();
  expect(updateService).toHaveBeenCalledOnce();
  await press("Yes");
  await vi.waitFor(() => expect(returnTo).toHaveBeenCalledExactlyOnceWith("/dg-monitoring/work-orders?id=5"));
  expect(toasts.slice(1)).toEqual(["success: DG 1: Updated Successfully!"]);
});

const address = { location: { pathname: "/work-orders", search: "" }, match: { params: {} } };

test("the owner renews a subscription that is overdue, in the name of who pays for it", async () => {
  const renewal = (
    id: number,
    entity_name: string,
    alert_stage: string,
    thing_count: number,
    thing_type = 18,
  ) => ({
    ...{ id, customer_id: 1100, customer_name: "Hire", entity_id: 3000 + id, entity_name, alert_stage },
    ...{ status: 0, ticket_data: { thing_type, thing_count, billing_cycle: "monthly" } },
  });
  const due = renewal(5, "Mills", "Due", 9);
  listed(due, renewal(6, "Dairy", "Overdue", 10), renewal(7, "City", "Overdue", 2, 71));
  vi.mocked(loadChoices).mockClear();
  vi.mocked(updateService).mockClear().mockResolvedValue({ status: "success" });
  const thing_types = [
    { value: 18, name: "DG Set" },
    { value: 71, name: "Fuel Tank" },
  ];
  const page = { client_id: 1, application_id: 12, type: "subscription", thing_types, ...address };
  const { rerender } = render(<ServiceModule {...(page as unknown as PageProps)} />);
  await screen.findByText("Mills");
  expect(vi.mocked(getServicesList).mock.lastCall).toEqual([1, { type: "subscription" }]);
  // Its filters know all that they offer.
  expect(loadChoices).not.toHaveBeenCalled();
  await press("Quantity");
  expect(textsOf("tr.ant-table-row td:nth-child(2)")).toEqual(["City", "Mills", "Dairy"]);
  await choose("Status", "Overdue");
  expect(screen.queryByText("Mills")).toBeNull();
  screen.getByText("City");
  await choose("Thing Type", "DG Set");
  expect(screen.queryByText("City")).toBeNull();
  await choose("Billing Frequency", "Annual");
  screen.getByText("No work order matches.");
  await choose("Billing Frequency", "Monthly");
  await press("Renew");
  expect(screen.getByText(/^Are you sure to/).textContent).toBe(
    "Are you sure to Renew Subscription for Dairy?",
  );
  listed(due, { ...renewal(6, "Dairy", "Overdue", 10), status: 1 });
  await press("Yes");
  await screen.findByText("Renewed");
  // A phone has a card for each.
  vi.stubGlobal("innerWidth", 390);
  rerender(<ServiceModule {...(page as unknown as PageProps)} />);
  expect(textsOf(".row-card").join()).toMatch(/HireDairyThing TypeDG Set.*Renewed/);
  vi.unstubAllGlobals();
  expect(vi.mocked(updateService).mock.calls).toEqual([
    [{ customer_id: 1100, service_id: 6 }, { status: 1 }],
  ]);
});

test.each([
  ["work orders", undefined, undefined, "No services generated yet !"],
  ["renewals", "subscription", undefined, "No Tickets generated yet !"],
  ["work orders with the number of a link", undefined, "99", "Invalid service id !"],
])("where there are no %s, it says so", async (_, type, id, text) => {
  listed();
  vi.mocked(loadChoices).mockResolvedValue(noChoices);
  const page = {
    client_id: 1,
    application_id: 12,
    enabled_features: [],
    type,
    ...address,
    match: { params: { id } },
  };
  render(<ServiceModule {...(page as unknown as PageProps)} />);
  expect(await screen.findByText(text)).toBeTruthy();
});
