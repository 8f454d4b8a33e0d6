import { act, render } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList, getCustomerInfo } from "@/data/endpoints/customers";
import { getVendorRentalOrders } from "@/data/endpoints/rental";
import { OrdersList } from "./OrdersList";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/rental");

const texts = { zipparo_vendor_id: 2067, testdrive_vendor_id: [2149], inr: "₹" };
const path = "/rental-orders";
const page = {
  client_id: 1100,
  logged_in_user_role_type: 1,
  t: (key: keyof typeof texts) => texts[key],
  user_preferences: {},
  location: { pathname: path, search: "" },
  match: { path, params: {} },
} as unknown as PageProps;

const orders = [{ order_id: 1, customer_id: 30 }];
const customers = [{ id: 30, name: "Asha" }];
const asked = () => vi.mocked(getClientCustomersList).mock.calls.length;
const pass = (minutes: number) => act(() => vi.advanceTimersByTimeAsync(minutes * 60_000));

beforeEach(async () => {
  vi.useFakeTimers();
  vi.mocked(getClientCustomersList)
    .mockReset()
    .mockResolvedValue({ status: "success", customers } as never);
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" } as never);
  vi.mocked(getVendorRentalOrders).mockImplementation(
    async () => ({ status: "success", data: { orders: [...orders] } }) as never,
  );
  render(<OrdersList {...page} />, { wrapper: MemoryRouter });
  await pass(5);
});
afterEach(() => void vi.useRealTimers());

test("a customer whom a colleague has entered with an order is looked for, once", async () => {
  expect(asked()).toBe(1);
  orders.push({ order_id: 2, customer_id: 31 });
  await pass(5);
  expect(asked()).toBe(2);
});
