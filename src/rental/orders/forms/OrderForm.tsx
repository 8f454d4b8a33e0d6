import { lazy, Suspense } from "react";
import type { RentalOrder } from "@/data/records";
import type { OrdersHost } from "../host";

export interface OrderFormProps {
  host: OrdersHost;
  /** The one to edit; without it an order is added. */
  order?: RentalOrder;
  /** Comes before `onClose`. */
  onSaved(hasNewCustomer: boolean): void;
  onClose(): void;
}

const OrderFormDrawer = lazy(async () => ({ default: (await import("./OrderFormDrawer")).OrderFormDrawer }));
const TestDriveOrderForm = lazy(async () => ({
  default: (await import("./TestDriveOrderForm")).TestDriveOrderForm,
}));

/** The form of this kind of vendor. */
export const OrderFormOfVendor = (props: OrderFormProps) =>
  props.host.vendor.isTestDrive ? <TestDriveOrderForm {...props} /> : <OrderFormDrawer {...props} />;

export const OrderForm = (props: OrderFormProps) => (
  <Suspense>
    <OrderFormOfVendor {...props} />
  </Suspense>
);
