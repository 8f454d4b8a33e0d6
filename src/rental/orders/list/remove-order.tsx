import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import { deleteRentalOrder, updateRentalOrder } from "@/data/endpoints/rental";
import type { RentalOrder } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { againIfRefused, askFirst } from "@/kit/feedback/ask-first";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { OrdersHost } from "../host";
import { orderIdsOf, orderText, type Vendor } from "../rules";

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

export function removeOrder({ vendor, onChanged }: OrdersHost, order: RentalOrder) {
  const { removal } = vendor.rentalConfig;
  const { send, doneText, ...look } = removals[removal];
  const remove = async () => {
    const outcome = await outcomeOf(send(vendor, order));
    const text = (outcome.kind === "done" && outcome.reply.message) || doneText;
    if (tellOutcome(outcome, `${orderText(order)}: ${text}`)) onChanged();
    return againIfRefused(outcome);
  };
  askFirst({
    ...look,
    about: orderText(order),
    content: `Are you sure you want to ${removal} the order ${orderText(order)}?`,
    okText: `Yes, ${removal}`,
    cancelText: "No",
    isDangerous: true,
    onOk: remove,
  });
}
