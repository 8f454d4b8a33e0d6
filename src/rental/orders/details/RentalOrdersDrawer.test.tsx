import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getVendorRentalOrders } from "@/data/endpoints/rental";
import { setUserZone } from "@/data/time";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import type { OrdersHost } from "../host";
import { nobody } from "../people";
import { vendorOfType } from "../rules";
import { RentalOrdersDrawer } from "./RentalOrdersDrawer";

vi.mock("@/data/endpoints/rental");

test("the other orders are listed by when they were given, of the chosen customer and state, and open at a press", async () => {
  setUserZone("UTC");
  const order = { customer_name: "Mill", start_date: Date.parse("2026-11-16") / 1000 };
  vi.mocked(getVendorRentalOrders).mockResolvedValue({
    status: "success",
    data: {
      total_order_count: 40,
      orders: [
        { ...order, order_id: 4, custom_order_id: "A/4", assigned_on: 10 },
        { ...order, order_id: 5, custom_order_id: "A/5", assigned_on: 20 },
      ],
    },
  });
  const customerOptions = ["Mill", "Quarry"].map((label, at) => ({ value: 30 + at, label, isActive: true }));
  const people = { ...nobody, customerOptions };
  const host = { people, vendor: vendorOfType("others", { vendor_id: 5 }), links: { page: 2, pageSize: 10 } };
  const open = vi.fn<(id: number) => void>();
  await act(async () =>
    render(
      <RentalOrdersDrawer
        host={host as unknown as OrdersHost}
        order_id={4}
        floatVisible
        onFloatClick={open}
        onFloatClose={noop}
      />,
    ),
  );
  const asked = () => vi.mocked(getVendorRentalOrders).mock.lastCall![1];
  expect(asked()).toEqual({ page_no: 2, results_per_page: 10 });
  const orders = screen.getAllByRole("button", { name: /Order Id/ });
  expect(orders.map(({ textContent }) => textContent)).toEqual([
    "MMillOrder Id: A/5 (16 Nov 2026)",
    "MMillOrder Id: A/4 (16 Nov 2026)",
  ]);
  expect(textsOf("[aria-current=true] small")).toEqual(["Order Id: A/4 (16 Nov 2026)"]);
  fireEvent.click(orders[0]!);
  expect(open).toHaveBeenCalledWith(5);
  // What narrows the list begins with its first page.
  await press("Completed Rent");
  expect(asked()).toEqual({ page_no: 1, results_per_page: 10, rental_status: "completed" });
  await press("Page 3");
  type("Customer", "mil");
  expect(["Mill", "Quarry"].filter((name) => screen.queryByTitle(name))).toEqual(["Mill"]);
  await choose("Customer", "Mill");
  const filters = { rental_status: "completed", client_id: 30 };
  expect(asked()).toEqual({ page_no: 1, results_per_page: 10, ...filters });
  await press("Page 4");
  expect(asked()).toEqual({ page_no: 4, results_per_page: 10, ...filters });
  await press("Ongoing Rent");
  expect(textsOf(".ant-segmented-item-selected, .ant-select-content").slice(0, 2)).toEqual([
    "Mill",
    "Ongoing Rent",
  ]);
  expect(asked()).toEqual({ page_no: 1, results_per_page: 10, rental_status: "ongoing", client_id: 30 });
  await act(async () => void fireEvent.click(document.querySelector(".ant-select-clear")!));
  expect(asked()).toEqual({ page_no: 1, results_per_page: 10, rental_status: "ongoing" });
  vi.mocked(getVendorRentalOrders).mockResolvedValue({ status: "failure", message: "Not now." } as never);
  await press("All");
  screen.getByText("Not now.");
  expect([screen.queryByText("No orders match."), screen.queryByText(/^Order Id/)]).toEqual([null, null]);
});

test("who opens the list once more finds it narrowed as before, with the orders that have come since", async () => {
  const haveOrdersOf = (...names: string[]) => {
    const orders = names.map((customer_name, order_id) => ({ order_id, customer_name }));
    vi.mocked(getVendorRentalOrders).mockResolvedValue({ status: "success", data: { orders } });
  };
  haveOrdersOf("Mill");
  const host = {
    people: nobody,
    vendor: vendorOfType("others", { vendor_id: 5 }),
    links: { page: 1, pageSize: 10 },
  };
  const drawer = (floatVisible: boolean) => (
    <RentalOrdersDrawer
      host={host as unknown as OrdersHost}
      order_id={4}
      floatVisible={floatVisible}
      onFloatClick={noop}
      onFloatClose={noop}
    />
  );
  const { rerender } = await act(async () => render(drawer(true)));
  expect(textsOf("li strong")).toEqual(["Mill"]);
  await press("Ongoing Rent");
  haveOrdersOf("Mill", "Quarry");
  await act(async () => rerender(drawer(false)));
  // A browser tells when it has slid out.
  await vi.waitFor(() => expect(textsOf("[class*=-leave-active]")).toHaveLength(2));
  for (const part of document.querySelectorAll("[class*=-leave-active]"))
    await act(async () => void fireEvent.transitionEnd(part));
  await act(async () => rerender(drawer(true)));
  expect(textsOf(".ant-segmented-item-selected, li strong")).toEqual(["Ongoing Rent", "Mill", "Quarry"]);
  expect(vi.mocked(getVendorRentalOrders).mock.lastCall![1]).toEqual({
    page_no: 1,
    results_per_page: 10,
    rental_status: "ongoing",
  });
});
