import { Component } from "react";
import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import { deleteRentalOrder, updateRentalOrder } from "@/data/endpoints/rental";
import type { RentalOrder } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { CommonModal } from "@/kit/dialogs/CommonModal";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { OrdersHost } from "../host";
import { orderIdsOf, type Vendor } from "../rules";

const removals = {
  cancel: {
    icon: <CloseCircleOutlined />,
    title: "Cancel Order",
    doneText: "Order cancelled successfully",
    send: (vendor: Vendor, { order_id, customer_id }: RentalOrder) =>
      updateRentalOrder(
        { ...orderIdsOf(vendor), order_id, client_id: customer_id ?? vendor.vendor_id },
        { rental_status: "cancelled" },
      ),
  },
  delete: {
    icon: <DeleteOutlined />,
    title: "Delete Order",
    doneText: "Order deleted successfully !",
    send: (vendor: Vendor, { order_id }: RentalOrder) =>
      deleteRentalOrder({ ...orderIdsOf(vendor), order_id }),
  },
};

interface Props {
  host: OrdersHost;
  order: RentalOrder;
  onClose(): void;
}

/** It stays when the platform refuses. */
export class RemoveOrderDialog extends Component<Props, { deleteLoading: boolean }> {
  override state = { deleteLoading: false };

  private readonly deleteOrder = async () => {
    const { host, order, onClose } = this.props;
    const { send, doneText } = removals[host.vendor.rentalConfig.removal];
    this.setState({ deleteLoading: true });
    const outcome = await outcomeOf(send(host.vendor, order));
    this.setState({ deleteLoading: false });
    if (!tellOutcome(outcome, (outcome.kind === "done" && outcome.reply.message) || doneText)) return;
    host.onChanged();
    onClose();
  };

  override render() {
    const { host, order, onClose } = this.props;
    const { removal } = host.vendor.rentalConfig;
    const { icon, title } = removals[removal];
    return (
      <CommonModal
        isVisible
        icon={icon}
        modalTitle={title}
        customBody={
          <p className="order-question">
            Are you sure you want to {removal} the order <strong>{order.custom_order_id}</strong>
            {order.customer_name && ` of ${order.customer_name}`}?
          </p>
        }
        cancelTitle="No"
        okTitle={`Yes, ${removal}`}
        closeLoading={this.state.deleteLoading}
        onOk={() => void this.deleteOrder()}
        onCancel={onClose}
      />
    );
  }
}
