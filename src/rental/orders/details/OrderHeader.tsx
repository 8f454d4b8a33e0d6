import type { ReactNode } from "react";
import { compact } from "es-toolkit";
import { BackButton } from "@/kit/actions/BackButton";
import { StateTag } from "@/kit/text/StateTag";
import { OrderStatus } from "../OrderStatus";
import { isCustomerApproved } from "../rules";
import type { ShownOrder } from "./figures";
import type { HeaderData } from "./header";

export const BackToList = ({ listPath }: { listPath: string }) => (
  <BackButton label="Back to the orders" to={listPath} />
);

interface Props {
  shown: ShownOrder;
  header: HeaderData;
  listPath: string;
  /** The buttons. */
  children: ReactNode;
}

export function OrderHeader({ shown: { order, vendor }, header, listPath, children }: Props) {
  const line = vendor.isTestDrive
    ? [header.order_id && `Enquiry No: ${header.order_id}`, header.purpose]
    : [header.order_id && `Order ID: ${header.order_id}`, header.order_type, header.billing_cycle];
  const isDocVerified = isCustomerApproved(order);
  return (
    <header className="order-header">
      <BackToList listPath={listPath} />
      <div className="order-names">
        <div>
          <h1>
            {header.customer_name || "-"} {header.mobile_no && <small>({header.mobile_no})</small>}
          </h1>
          <OrderStatus order={order} vendor={vendor} />
          {header.update_text && <span className="order-quiet">{header.update_text}</span>}
          {vendor.isRentalStore && (
            <StateTag tone={isDocVerified ? "good" : "warning"}>
              {isDocVerified ? "Documents verified" : "Documents not verified"}
            </StateTag>
          )}
        </div>
        <p className="order-quiet">{compact(line).join("  |  ")}</p>
      </div>
      <div className="order-buttons">{children}</div>
    </header>
  );
}
