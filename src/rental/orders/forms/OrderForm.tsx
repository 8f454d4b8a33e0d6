import { lazy } from "react";
import { LazyDrawer } from "@/kit/feedback/LazyDrawer";
import type { OrderFormProps } from "../host";

const OrderFormDrawer = lazy(async () => ({ default: (await import("./OrderFormDrawer")).OrderFormDrawer }));
const TestDriveOrderForm = lazy(async () => ({
  default: (await import("./TestDriveOrderForm")).TestDriveOrderForm,
}));

/** The form of this kind of vendor. */
export const OrderForm = (props: OrderFormProps) => (
  <LazyDrawer name="The form" onClose={props.onClose}>
    {props.host.vendor.isTestDrive ? <TestDriveOrderForm {...props} /> : <OrderFormDrawer {...props} />}
  </LazyDrawer>
);
