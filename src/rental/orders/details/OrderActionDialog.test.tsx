import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { RentalOrder } from "@/data/records";
import { textsOf } from "@/kit/fake-user";
import type { OrdersHost } from "../host";
import { nobody } from "../people";
import { vendorOfType } from "../rules";
import { OrderActionDialog } from "./OrderActionDialog";

const onClose = vi.fn<() => void>();
const loadPeople = vi.fn<() => void>();

const vendor = vendorOfType("test_drive", { vendor_id: 5 });

const question = (order: Partial<RentalOrder>, customers: Partial<OrdersHost> = { hasPeople: true }) => (
  <OrderActionDialog
    host={{ people: nobody, vendor, loadPeople, ...customers } as unknown as OrdersHost}
    action="start"
    shown={{
      order: { order_id: 1, ...order },
      vendor,
      people: nobody,
      currency: "Rs",
    }}
    onDone={() => {}}
    onClose={onClose}
  />
);

test.each([
  ["stays when the appointment passes", "delayed", 0],
  ["closes when somebody else has started the drive", "ongoing", 1],
] as const)("the question for the code %s", (_, next, times) => {
  onClose.mockClear();
  const { rerender } = render(question({ rent_status: "upcoming" }));
  rerender(question({ rent_status: next }));
  expect(onClose).toHaveBeenCalledTimes(times);
});

test("a number that was entered after the page was opened can be asked for", () => {
  render(question({ purpose: "test_drive", customer_id: 30 }));
  screen.getByRole("button", { name: "Try again" }).click();
  expect(loadPeople).toHaveBeenCalledOnce();
});

test("the question for the code waits for the customers' numbers, and says why these can't be had", () => {
  const drive: Partial<RentalOrder> = { purpose: "test_drive", customer_id: 30 };
  const { rerender } = render(question(drive, { hasPeople: false }));
  expect(textsOf("[role=alert]")).toEqual([]);
  rerender(question(drive, { hasPeople: false, peopleFailure: { kind: "failed", message: "Not now." } }));
  expect(textsOf("[role=alert]")).toEqual(["Customers or users could not be loaded. Not now.Try again"]);
});
