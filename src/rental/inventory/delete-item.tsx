import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import { deleteInventoryItem } from "@/data/endpoints/inventory";
import type { InventoryItem } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { askFirst } from "@/kit/feedback/ask-first";
import { tellOutcome } from "@/kit/feedback/notify-user";

export const deleteItem = (customer_id: number, { id: item_id, name }: InventoryItem, onDone: () => void) =>
  askFirst({
    icon: <DeleteOutlined />,
    title: "Delete",
    about: name,
    content: (
      <>
        Do you want to delete the item <strong>{name}</strong> from the inventory ?
      </>
    ),
    okText: "Yes",
    cancelText: "No",
    isDangerous: true,
    onOk: async () => {
      const outcome = await outcomeOf(deleteInventoryItem({ customer_id, item_id }));
      if (tellOutcome(outcome, `${name}: Inventory item deleted successfully !`)) onDone();
    },
  });
