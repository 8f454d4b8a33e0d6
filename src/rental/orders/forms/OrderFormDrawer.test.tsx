import { act, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getInventoryList } from "@/data/endpoints/inventory";
import { calculateRentalBill, getAvailableRentalAssets, updateRentalOrder } from "@/data/endpoints/rental";
import type { RentalOrder } from "@/data/records";
import type { OrdersHost } from "../host";
import { nobody } from "../people";
import { type RentalPageType, vendorOfType } from "../rules";
import { OrderAssetAssign } from "../steps/OrderAssetAssign";
import { OrderFormDrawer } from "./OrderFormDrawer";

vi.mock("@/data/endpoints/inventory");
vi.mock("@/data/endpoints/rental");

const window = { start_date: 1_793_500_200, end_date: 1_793_586_600 };
const order: RentalOrder = {
  order_id: 4,
  custom_order_id: "A/1",
  customer_id: 30,
  customer_name: "Mill",
  order_type: "closed",
  billing_cycle: "one_time",
  billing_structure: { one_time: 900 },
  assets: [{ thing_id: 1, thing_name: "Bike 7", group_id: 21, group_name: "Zip City" }],
  things: [{ id: 1, thing_name: "Bike 7" }],
  ...window,
};
const ids = { vendor_id: 5, application_id: 16 };
const free = { from_time: window.start_date, upto_time: window.end_date, customer_id: 30 };

async function open(Form: typeof OrderFormDrawer, type: RentalPageType) {
  const status = "success";
  vi.mocked(getInventoryList).mockResolvedValue({ status, data: [] });
  vi.mocked(getAvailableRentalAssets).mockResolvedValue({
    status,
    things: [{ id: 1, name: "Bike 7" }],
    groups: [],
  });
  vi.mocked(calculateRentalBill).mockResolvedValue({
    status,
    total_hour: 24,
    hourly_rate: 60,
    grand_total_bill: 900,
  });
  vi.mocked(updateRentalOrder).mockResolvedValue({ status });
  const page = { t: () => "₹" };
  const host = { vendor: vendorOfType(type, { vendor_id: 5, role_type: 1 }), people: nobody, page };
  const ask = async () => order;
  render(<Form host={host as unknown as OrdersHost} ask={ask} onSaved={noop} onClose={noop} />);
  await screen.findByRole("button", { name: /^Save/ });
  await act(async () => {});
}

test.each([
  ["others", { ...free, order_id: 4 }],
  ["bike_rental", { ...free, order_id: 4, available_things: true }],
] as const)(
  "an order of %s is offered what is free at its own time, and its own things",
  async (type, asked) => {
    await open(OrderFormDrawer, type);
    expect(vi.mocked(getAvailableRentalAssets).mock.lastCall).toEqual([ids, asked]);
  },
);

test("a booking gets a bike of its product that is free in its hours, and tells what was booked", async () => {
  await open(OrderAssetAssign, "bike_rental");
  expect(vi.mocked(getAvailableRentalAssets).mock.lastCall).toEqual([ids, { ...free, group_id: 21 }]);
  const facts = [...document.querySelectorAll(".facts > div")].map(({ textContent }) => textContent);
  expect(facts).toEqual([
    "CustomerMill",
    "Start date & time01 Nov 2026, 02:30",
    "End date & time02 Nov 2026, 02:30",
    "ProductZip City",
    "Duration24 hrs",
    "Hourly RateRs 60",
    "Total CostRs 900",
  ]);
  expect(document.querySelector("[role=alert]")).toBeNull();
  await act(async () => screen.getByRole("button", { name: "Save" }).click());
  expect(vi.mocked(updateRentalOrder).mock.lastCall).toEqual([
    { ...ids, client_id: 30, order_id: 4 },
    { custom_order_id: "A/1", order_type: "closed", ...window, things: [1], inventory_items: [] },
  ]);
});
