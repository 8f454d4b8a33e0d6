import { afterEach, expect, test, vi } from "vitest";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getServicesList } from "@/data/endpoints/services";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { getClientUsersList } from "@/data/endpoints/users";
import { getWorkOrderDueText } from "@/data/maintenance";
import { now } from "@/data/time";
import { type FilterValues, keptRows } from "@/kit/filters/named";
import { closingOf, fuelFillStepOf } from "./changes";
import { renewalFilters, workOrderFilters } from "./filters";
import { fetchListHolding, initialType, loadChoices, noChoices, offeredTypes, type WorkOrder } from "./load";
import { assigneeOf, fuelLevelText, getAlertStageClass, getIssueDueInfo } from "./texts";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/services");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/endpoints/users");
afterEach(() => vi.resetAllMocks());

const DAY = 86_400;
const order = (fields: Partial<WorkOrder>): WorkOrder => ({
  id: 1,
  type: "maintenance",
  status: 0,
  ...fields,
});

test.each([
  ["Overdue", -12, -3.5, "12 Run Hrs or 3 days"],
  ["Overdue", 40, -2.1, "2 days"],
  ["Overdue", 40, 2, ""],
  ["Pre-Alert 1", 120, 10.5, "120 Run Hrs or 10 days"],
  ["Pre-Alert 1", undefined, 10.5, "10 days"],
])("at stage %s, %s run hours and %s days from due read %j", (alert_stage, due_hours, days, text) => {
  expect(getWorkOrderDueText(order({ alert_stage, due_hours, due_at: now() + days * DAY }))).toBe(text);
});

test.each([
  [3, "Pre-Alert 3", "alert_stage_FF3434"],
  [3, "Pre-Alert 1", "alert_stage_FC773C"],
  [7, "Pre-Alert 1", undefined],
  [3, "Soon", undefined],
  [3, "Overdue", "alert_stage_D40000"],
])("of %i pre-alerts, %s has the class %s", (pre_alert_count, alert_stage, name) => {
  expect(getAlertStageClass(order({ alert_stage, ticket_data: { pre_alert_count } }))).toBe(name);
});

test.each([
  [2.2 * DAY, "In 2 days"],
  [12_030, "In 3 hrs 20 minutes"],
  [-2400, "Overdue since 40 minutes"],
])("an issue that is due in %i seconds reads %s", (seconds, text) => {
  expect(getIssueDueInfo(now() + seconds)?.distance).toBe(text);
});

test("an empty tank has a level, and one of unknown size has none", () => {
  const tanks = [[0, 200], [25, 200], [undefined, 200], [25]];
  const levels = tanks.map(([current_fuel_percentage, tank_capacity]) =>
    fuelLevelText({ current_fuel_percentage, tank_capacity }),
  );
  expect(levels).toEqual(["0 L (0%)", "50 L (25%)", "-", "-"]);
});

test.each([[null], [{}], [[]]])("a fuel fill that is assigned to %j has no assignee", (assigned_to) => {
  expect(assigneeOf(order({ assigned_to: assigned_to as never }))).toBeUndefined();
});

test("a delivery is completed with whole litres above 0, and ignored without any", () => {
  const delivery = order({ type: "fuel_delivery" });
  expect(closingOf(delivery, 1, 45.9)).toEqual({ body: { status: 1, fuel_filled: 45 } });
  expect(closingOf(delivery, 1, 0.5)).toHaveProperty("problem");
  expect(closingOf(delivery, 2, 45)).toEqual({ body: { status: 2 } });
});

test.each([
  [0, null, "", { problem: "Please Enter Fuel Filled Value in Litres" }],
  [0, 80, "", { body: { status: 3, fuel_filled: 80 } }],
  [3, null, " ", { problem: "Please write your remarks!" }],
  [3, null, "Too much", { body: { status: 2, notes: "Too much" } }],
  [1, 80, "Again", { problem: "Invalid request!" }],
])("a fuel fill at status %i with %s litres and the remarks %j", (status, litres, remarks, change) => {
  expect(fuelFillStepOf(order({ type: "fuel_management", status }), { litres, remarks }, true)).toMatchObject(
    change,
  );
});

test.each([
  [16, 1381, true, "fuel_management", ["issue", "maintenance", "fuel_management"]],
  [16, 1381, false, "issue", ["issue", "maintenance"]],
  [17, 1804, false, "fuel_delivery", ["fuel_delivery"]],
  [12, 1, false, "maintenance", ["maintenance", "fuel_delivery"]],
])(
  "application %i, client %i, fuel fills %s: opens on %s",
  (application_id, client_id, hasFills, first, types) => {
    const viewer = {
      application_id,
      client_id,
      enabled_features: hasFills ? ["FuelManagement:FuelManagement" as const] : [],
    };
    expect([initialType(viewer), offeredTypes(viewer)]).toEqual([first, types]);
  },
);

test("a link to a work order of another type finds it", async () => {
  vi.mocked(getServicesList).mockImplementation(async (_, { type }) => ({
    status: "success",
    data: [{ id: type === "maintenance" ? 5 : 6 }],
  }));
  const typeHolding = async (id: string) =>
    (await fetchListHolding(1, ["fuel_management", "maintenance"], id)).type;
  expect([await typeHolding("5"), await typeHolding("9")]).toEqual(["maintenance", "fuel_management"]);
});

test("work orders are asked for by their type and the chosen days", async () => {
  const data = [{ id: 5, status: "3" }, { id: 6 }] as unknown as WorkOrder[];
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data });
  const type = "fuel_management";
  expect(await fetchListHolding(1, [type, "maintenance"], undefined, [100, 200])).toEqual({
    type,
    orders: [
      { id: 5, type, status: 3 },
      { id: 6, type, status: 0 },
    ],
  });
  const query = { type, start_time: 100, end_time: 200 };
  expect(vi.mocked(getServicesList).mock.calls).toEqual([[1, query]]);
});

test("a partner chooses among customers, and a customer among its users", async () => {
  const things = [{ id: 7, name: "DG 1", category: 18, customer_id: 3001, vendor_id: 1100 }];
  const customers = [
    { id: 1200, name: "Power", is_vendor: 1 },
    { id: 3001, name: "Mills", vendor_id: 1100 },
  ];
  const user = (contact_id: number, first_name: string, is_active: number) => ({
    ...{ contact_id, first_name, last_name: "Moor" },
    activation_status_details: [{ application_id: 16, is_active }],
  });
  vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success", things });
  const ownThings = [{ id: 8, name: "DG 2", category: 18 }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: ownThings });
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", customers });
  const user_details = [user(21, "Ann", 1), user(22, "Bob", 0)];
  vi.mocked(getClientUsersList).mockResolvedValue({ status: "success", user_details } as never);
  const dg = { title: "DG 1", value: 7, customer_id: 3001, vendor_id: 1100 };
  const own = { title: "DG 2", value: 8 };
  const viewer = { enabled_features: [] };
  expect(await loadChoices({ ...viewer, client_id: 1100, application_id: 17 })).toEqual({
    vendors: [{ title: "Power", value: 1200 }],
    customers: [{ title: "Mills", value: 3001, vendor_id: 1100 }],
    things: [dg],
    users: [],
  });
  expect(await loadChoices({ ...viewer, client_id: 3001, application_id: 16 })).toEqual({
    vendors: [],
    customers: [],
    things: [own],
    users: [
      { title: "Ann Moor", value: 21, isInactive: false },
      { title: "Bob Moor", value: 22, isInactive: true },
    ],
  });
  const lite = { lite: true };
  const [partner, customer] = [
    { vendor_id: 1100, application_id: 17 },
    { client_id: 3001, application_id: 16 },
  ];
  expect(vi.mocked(getVendorThingsList).mock.calls).toEqual([[partner, lite]]);
  expect(vi.mocked(getClientCustomersList).mock.calls).toEqual([[1100]]);
  expect(vi.mocked(getClientThingsList).mock.calls).toEqual([[customer, lite]]);
  expect(vi.mocked(getClientUsersList).mock.calls).toEqual([[customer]]);
  // What can't be had is missing alone, and said to be.
  vi.mocked(getClientUsersList).mockResolvedValue({ status: "failure", message: "No users today" } as never);
  expect(await loadChoices({ ...viewer, client_id: 3001, application_id: 16 })).toEqual({
    vendors: [],
    customers: [],
    things: [own],
    users: [],
    failure: { kind: "failed", message: "No users today" },
  });
});

const choices = {
  vendors: [
    { title: "Hire", value: 1100 },
    { title: "Power", value: 1200 },
  ],
  customers: [
    { title: "Mills", value: 3001, vendor_id: 1100 },
    { title: "Dairy", value: 3002, vendor_id: 1100 },
    { title: "City", value: 3003, vendor_id: 1200 },
  ],
  things: [
    { title: "DG 1", value: 7, customer_id: 3001, vendor_id: 1100 },
    { title: "DG 2", value: 8, customer_id: 3002, vendor_id: 1100 },
    { title: "DG 3", value: 9, customer_id: 3003, vendor_id: 1200 },
    // Of the partner itself.
    { title: "Spare DG", value: 10, customer_id: 1100, vendor_id: 1 },
  ],
  users: [{ title: "Ann", value: 21 }],
};
const filtersFor = (values: FilterValues) =>
  workOrderFilters(values, {
    type: "fuel_management",
    types: ["maintenance", "fuel_management"],
    choices,
    areChoicesLoading: false,
    hasSites: true,
    isDesk: true,
  });

test.each<[FilterValues, number[]]>([
  [{}, [1, 2, 3]],
  [{ customer: 3001 }, [1, 2]],
  [{ thing: 8 }, [3]],
  [{ site_id: 2 }, [2]],
  [{ status: 0 }, [1, 3]],
  [{ status: 3 }, [2]],
  [{ user: 21 }, [2]],
  [{ date_filter: "150-250" }, [2]],
  [{ customer: 3001, status: 0 }, [1]],
])("the work orders that %j leaves", (values, ids) => {
  const orders = [
    order({ id: 1, customer_id: 3001, entity_id: 7, site_id: 1, generated_at: 100 }),
    order({
      id: 2,
      customer_id: 3001,
      entity_id: 7,
      site_id: 2,
      generated_at: 200,
      status: 3,
      assigned_to: [{ id: 21, name: "Ann" }],
    }),
    order({ id: 3, customer_id: 3002, entity_id: 8, generated_at: 300 }),
  ];
  expect(keptRows(orders, filtersFor(values), values).map(({ id }) => id)).toEqual(ids);
});

test("a partner narrows the customers, and both narrow the things", () => {
  const offered = (values: FilterValues) =>
    filtersFor(values)
      .filter(({ name }) => name === "customer" || name === "thing" || name === "status")
      .map(({ item }) => item.optionData?.map(({ title }) => title));
  const statuses = ["Open", "Approved", "Rejected", "Approval Pending"];
  expect(offered({ vendor: 1100 })).toEqual([["Mills", "Dairy"], ["DG 1", "DG 2", "Spare DG"], statuses]);
  expect(offered({ vendor: 1100, customer: 3002 })).toEqual([["Mills", "Dairy"], ["DG 2"], statuses]);
});

test.each([
  [undefined, false],
  ["Last Month", true],
])("a narrow window shows the dates %s that the list is asked by: %s", (date_filter, isShown) => {
  const filters = workOrderFilters(
    { date_filter },
    {
      type: "fuel_management",
      types: [],
      choices: noChoices,
      areChoicesLoading: false,
      hasSites: false,
      isDesk: false,
    },
  );
  expect(filters.some(({ name }) => name === "date_filter")).toBe(isShown);
});

test.each<[FilterValues, number[]]>([
  [{}, [1, 2, 3]],
  [{ owner: 1100 }, [1, 2]],
  [{ customer: 3002 }, [2]],
  [{ thing_type: 18 }, [1, 3]],
  [{ billing_cycle: "monthly" }, [1, 3]],
  [{ status: "Overdue" }, [2]],
  [{ status: "due_within" }, [1, 2, 3]],
  [{ status: "due_within", months: "150-250" }, [2]],
  [{ owner: 1100, status: "Due" }, [1]],
])("the subscriptions to renew that %j leaves", (values, ids) => {
  const renewal = (
    id: number,
    customer_id: number,
    alert_stage: string,
    ticket_data: WorkOrder["ticket_data"],
  ) => order({ id, customer_id, entity_id: 3000 + id, alert_stage, ticket_data, due_at: id * 100 });
  const orders = [
    renewal(1, 1100, "Due", { thing_type: 18, billing_cycle: "monthly" }),
    renewal(2, 1100, "Overdue", { thing_type: 20, billing_cycle: "yearly" }),
    renewal(3, 1200, "Due", {}),
  ];
  const customer_list = [
    { id: 1100, name: "Hire", is_vendor: 1 },
    { id: 3002, name: "Dairy", is_vendor: 0 },
  ];
  const filters = renewalFilters(values, { customer_list }, true);
  expect(keptRows(orders, filters, values).map(({ id }) => id)).toEqual(ids);
  const offered = filters.slice(0, 2).map(({ item }) => item.optionData?.map(({ title }) => title));
  expect(offered).toEqual([["Hire", "Dairy"], ["Dairy"]]);
});
