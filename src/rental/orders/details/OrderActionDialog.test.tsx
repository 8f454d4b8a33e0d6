import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { RentalOrder } from "@/data/records";
import type { OrdersHost } from "../host";
import { nobody } from "../people";
import { vendorOfType } from "../rules";
import { OrderActionDialog } from "./OrderActionDialog";

const onClose = vi.fn<() => void>();
const loadPeople = vi.fn<() => void>();

const question = (order: Partial<RentalOrder>) => (
  <OrderActionDialog
    host={{ people: nobody, hasPeople: true, loadPeople } as unknown as OrdersHost}
    action="start"
    shown={{
      order: { order_id: 1, ...order },
      vendor: vendorOfType("test_drive", { vendor_id: 5 }),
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
