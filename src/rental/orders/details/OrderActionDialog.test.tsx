import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { RentStatus } from "@/data/records";
import type { OrdersHost } from "../host";
import { nobody } from "../people";
import { vendorOfType } from "../rules";
import { OrderActionDialog } from "./OrderActionDialog";

test.each([
  ["stays when the appointment passes", "delayed", 0],
  ["closes when somebody else has started the drive", "ongoing", 1],
] as const)("the question for the code %s", (_, next, times) => {
  const onClose = vi.fn<() => void>();
  const vendor = vendorOfType("test_drive", { vendor_id: 5 });
  const question = (rent_status: RentStatus) => (
    <OrderActionDialog
      host={{ people: nobody } as OrdersHost}
      action="start"
      shown={{ order: { order_id: 1, rent_status }, vendor, people: nobody, currency: "Rs" }}
      onDone={() => {}}
      onClose={onClose}
    />
  );
  const { rerender } = render(question("upcoming"));
  rerender(question(next));
  expect(onClose).toHaveBeenCalledTimes(times);
});
