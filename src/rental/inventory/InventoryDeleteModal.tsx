import { useState } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import { deleteInventoryItem } from "@/data/endpoints/inventory";
import type { InventoryItem } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { tellOutcome } from "@/kit/feedback/notify-user";

interface Props {
  customer_id: number;
  item: InventoryItem;
  /** Also after a refusal: somebody else may have changed the item. */
  onDone(): void;
  onClose(): void;
}

export function InventoryDeleteModal({ customer_id, item, onDone, onClose }: Props) {
  const [isBusy, setBusy] = useState(false);
  const remove = async () => {
    setBusy(true);
    const outcome = await outcomeOf(deleteInventoryItem({ customer_id, item_id: item.id }));
    tellOutcome(outcome, "Inventory item deleted successfully !");
    onClose();
    onDone();
  };
  const close = () => !isBusy && onClose();
  return (
    <AntPasswordModal
      isVisible
      icon={<DeleteOutlined />}
      title="Delete"
      hideDivider
      customBody={
        <p className="inventory-question">
          Do you want to delete the item <strong>{item.name}</strong> from the inventory ?
        </p>
      }
      cancelTitle="No"
      okTitle="Yes"
      closeLoading={isBusy}
      onOk={remove}
      onCancel={close}
      onClose={close}
    />
  );
}
