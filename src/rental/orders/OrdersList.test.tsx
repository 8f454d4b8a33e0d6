import { act, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getVendorRentalOrders } from "@/data/endpoints/rental";
import { getClientUsersList } from "@/data/endpoints/users";
import { setUserZone } from "@/data/time";
import { choose, press, takeOut, textsOf, type } from "@/kit/fake-user";
import { pressAdd } from "../fake-list";
import type { OrderFormProps } from "./host";
import { OrdersList } from "./OrdersList";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/users");
vi.mock("./forms/OrderForm", () => ({
  OrderForm: ({ onSaved }: OrderFormProps) => (
    <>
      <button onClick={() => onSaved()}>Done</button>
      <button onClick={() => onSaved(true)}>Unsure</button>
    </>
  ),
}));

const texts = { zipparo_vendor_id: 2067, testdrive_vendor_id: [2149, 2325], inr: "₹" };
const path = "/rental-orders";
const page = {
  client_id: 2149,
  logged_in_user_role_type: 1,
  t: (key: keyof typeof texts) => texts[key],
  user_preferences: {},
  location: { pathname: path, search: "" },
  match: { path, params: {} },
} as unknown as PageProps;

const customers = [{ id: 30, name: "Asha" }];
const asked = () => vi.mocked(getClientCustomersList).mock.calls.length;
const pass = (minutes: number) => act(() => vi.advanceTimersByTimeAsync(minutes * 60_000));

const haveOrdersOf = (...ids: number[]) =>
  vi.mocked(getVendorRentalOrders).mockImplementation(async () => {
    const orders = ids.map((customer_id) => ({ order_id: 500 + customer_id, customer_id }));
    return { status: "success", data: { orders } } as never;
  });

const answer = async () => ({ status: "success", customers });

async function open(answerCustomers: () => Promise<unknown>, search = "") {
  vi.mocked(getClientCustomersList)
    .mockReset()
    .mockImplementation(answerCustomers as never);
  const location = { ...page.location, search };
  render(<OrdersList {...page} location={location} />, { wrapper: MemoryRouter });
  await pass(5);
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.mocked(getClientUsersList).mockResolvedValue({ status: "success" } as never);
  haveOrdersOf(30);
});
afterEach(() => void vi.useRealTimers());

test("a customer whom a colleague has entered with an order is looked for, once", async () => {
  await open(answer);
  expect(asked()).toBe(1);
  haveOrdersOf(30, 31);
  await pass(5);
  expect(screen.getAllByText(/^#53/).map(({ textContent }) => textContent)).toEqual(["#530", "#531"]);
  expect(asked()).toBe(2);
});

test.each([
  ["as they are by now", answer, 2],
  ["that are still on their way, and no later ones", () => new Promise(() => {}), 1],
])("who adds an order gets the customers %s", async (_, answerCustomers, times) => {
  await open(answerCustomers);
  await pressAdd();
  expect(asked()).toBe(times);
});

test("orders that are the first page of an application get the address of their menu entry", async () => {
  vi.mocked(getClientCustomersList).mockImplementation(answer as never);
  const replace = vi.fn<(path: string) => void>();
  const location = { pathname: "/iot-platform", search: "" };
  const start = { application_id: 17, location, history: { replace } };
  render(<OrdersList {...page} {...(start as unknown as PageProps)} />, { wrapper: MemoryRouter });
  await pass(0);
  expect(replace.mock.calls).toEqual([["/iot-platform/rental-orders"]]);
});

test("customers who have come are not said to be missing when no newer ones do", async () => {
  await open(answer);
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "failure" } as never);
  await pressAdd();
  expect(asked()).toBe(2);
  expect(screen.queryByRole("alert")).toBeNull();
});

test.each([
  ["finds it in the list", "Done", "approval_pending"],
  ["and got no answer, finds it whatever its status", "Unsure", undefined],
])("whoever has added an order %s", async (_, button, rental_status) => {
  await open(answer, "?page=3&pageSize=25");
  await pressAdd();
  haveOrdersOf(30, 31);
  await act(async () => screen.getByText(button).click());
  await pass(0);
  expect(screen.getAllByText(/^#53/).map(({ textContent }) => textContent)).toEqual(["#530", "#531"]);
  expect(vi.mocked(getVendorRentalOrders).mock.lastCall![1]).toMatchObject({ page_no: 1, rental_status });
});

test("an order is sought by what was typed, once somebody pauses, until the search is cleared", async () => {
  await open(answer, "?page=3&pageSize=50");
  const box = () => screen.getByLabelText<HTMLInputElement>("Search by Order ID").value;
  const asked = () => {
    const { page_no, results_per_page, search_query } = vi.mocked(getVendorRentalOrders).mock.lastCall![1]!;
    return [box(), page_no, results_per_page, search_query];
  };
  type("Search by Order ID", "R&D ");
  expect(asked()).toEqual(["R&D ", 3, 50, undefined]);
  await pass(0.1);
  expect(asked()).toEqual(["R&D ", 1, 50, "R&D"]);
  await press("Clear All Filters");
  await pass(0);
  expect(asked()).toEqual(["", 1, 50, undefined]);
  // Nor is it sought later if somebody clears it at once.
  type("Search by Order ID", "NPR");
  await press("Clear All Filters");
  await pass(0.1);
  expect(asked()).toEqual(["", 1, 50, undefined]);
});

test("orders can be narrowed to a customer and a representative at once, and each of these taken back alone", async () => {
  const sunil = { contact_id: 71, first_name: "Sunil", role_details: [{ role_type: 7 }] };
  vi.mocked(getClientUsersList).mockResolvedValue({ status: "success", user_details: [sunil] } as never);
  await open(answer, "?page=3&pageSize=50");
  type("Search by Order ID", "ENQ");
  await pass(0.1);
  await choose("Customer", "Asha");
  await choose("Assigned To", "Sunil");
  const asked = () => vi.mocked(getVendorRentalOrders).mock.lastCall![1];
  const search = {
    page_no: 1,
    results_per_page: 50,
    user_details: true,
    rental_status: "approval_pending",
    search_query: "ENQ",
  };
  expect(asked()).toEqual({ ...search, client_id: 30, assigned_to: 71 });
  await takeOut("Customer");
  expect(asked()).toEqual({ ...search, assigned_to: 71 });
  await takeOut("Assigned To");
  expect(asked()).toEqual(search);
});

test("who has chosen last month's orders gets those of the month that has just ended, on a page that is still open", async () => {
  setUserZone("Asia/Kolkata");
  vi.setSystemTime("2026-11-30T23:50+05:30");
  await open(answer);
  await choose("Date range", "Last Month");
  const days = () => {
    const { from_time, upto_time } = vi.mocked(getVendorRentalOrders).mock.lastCall![1]!;
    return [from_time, upto_time];
  };
  const at = (time: string) => Date.parse(`2026-${time}+05:30`) / 1000;
  expect(days()).toEqual([at("10-01T00:00:00"), at("10-31T23:59:59")]);
  await pass(10);
  expect(days()).toEqual([at("11-01T00:00:00"), at("11-30T23:59:59")]);
  await takeOut("Date range");
  expect(days()).toEqual([undefined, undefined]);
});

test("a hub whose test drives are approved first reads how many wait for that, and how many for their car", async () => {
  const summary = {
    total_orders: 17,
    approval_pending: 2,
    customer_approved: 1,
    upcoming: 3,
    delayed: 2,
    ongoing: 4,
    completed: 3,
    cancelled: 2,
  };
  const orders = [{ order_id: 530, customer_id: 30, rent_status: "approval_pending" }];
  vi.mocked(getVendorRentalOrders).mockResolvedValue({
    status: "success",
    data: { orders, summary },
  } as never);
  vi.mocked(getClientCustomersList).mockImplementation(answer as never);
  render(<OrdersList {...page} client_id={2325} />, { wrapper: MemoryRouter });
  await pass(0);
  expect(textsOf(".order-kpis")).toEqual([
    "OrdersTotal 17 New Orders (Pending)2 New Orders (Approved)1 Upcoming 5 Ongoing 4 Completed 3 Cancelled 2 ",
  ]);
});

test("customers and users who can't be had are said to be missing, and why, until another try brings them all", async () => {
  vi.mocked(getClientUsersList).mockResolvedValue({ status: "failure" } as never);
  await open(async () => ({ status: "failure", message: "Not now" }));
  expect(textsOf("[role=alert]")).toEqual(["Customers or users could not be loaded. Not nowTry again"]);
  vi.mocked(getClientCustomersList).mockImplementation(answer as never);
  vi.mocked(getClientUsersList).mockResolvedValue({ status: "success" } as never);
  await press("Try again");
  expect(textsOf("[role=alert]")).toEqual([]);
});

test("who may not see the customers misses nothing beside the orders", async () => {
  await open(async () => ({ status: 403 }));
  expect(textsOf("[role=alert]")).toEqual([]);
  expect(screen.getAllByText(/^#53/)).toHaveLength(1);
});

test("orders that another filter has found don't stand under one whose answer failed", async () => {
  await open(answer);
  expect(textsOf(".ant-table-row")).toHaveLength(1);
  vi.mocked(getVendorRentalOrders).mockResolvedValue({ status: "failure", message: "Not now" } as never);
  await choose("Order Status", "Ongoing");
  await pass(0);
  expect(textsOf(".ant-table-row")).toEqual([]);
  screen.getByText(/Not now/);
  haveOrdersOf(31);
  await press("Try again");
  expect(screen.getAllByText(/^#53/).map(({ textContent }) => textContent)).toEqual(["#531"]);
});

test("a filter that no order fits stays in sight, and only who has no order at all is asked to add one", async () => {
  haveOrdersOf();
  await open(answer);
  const none = () => screen.queryByText(/^No orders !/);
  await choose("Order Status", "Ongoing");
  await pass(0);
  expect([none(), textsOf(".ant-table-row")]).toEqual([null, []]);
  await choose("Order Status", "All");
  await pass(0);
  expect(none()).not.toBeNull();
});

test("whose page of the list has no orders any more gets the last one that has", async () => {
  const orders = [{ order_id: 530, customer_id: 30 }];
  vi.mocked(getVendorRentalOrders).mockImplementation(
    async (_, { page_no }: { page_no?: number }) =>
      ({ status: "success", data: { total_order_count: 50, orders: page_no === 2 ? orders : [] } }) as never,
  );
  await open(answer, "?page=3&pageSize=25");
  expect(screen.getAllByText(/^#53/).map(({ textContent }) => textContent)).toEqual(["#530"]);
});
