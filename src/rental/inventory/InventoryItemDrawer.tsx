import { useState } from "react";
import { addInventoryItem, editInventoryItem } from "@/data/endpoints/inventory";
import type { InventoryItem } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { AntInput } from "@/kit/controls/AntInput";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { AntSelect } from "@/kit/controls/AntSelect";
import { notifyUser } from "@/kit/feedback/notify-user";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { wholeProblem } from "../whole";
import { askItem } from "./stored-item";

interface Props {
  customer_id: number;
  /** Without one, an item is added. */
  item?: InventoryItem;
  onDone(): void;
  onClose(): void;
}

const inventoryUnits = ["Count", "kgs", "gm", "ft", "inch", "m", "mm", "cm", "km", "L", "cm3", "mm3"];
const unitOptions = inventoryUnits.map((value) => ({ value, label: value }));
const stockFields = [
  ["stock_in_hand", "Opening Stock *"],
  ["stock_on_rent", "Stock on Rent"],
] as const;

/** Stocks are entered once; afterwards they change by adjustments and orders. */
function ItemForm({ customer_id, item, onDone, onClose }: Props) {
  const [draft, setDraft] = useState({
    name: item?.name ?? "",
    unit: item?.unit,
    stock_in_hand: null as number | null,
    stock_on_rent: null as number | null,
  });
  const change = (changes: Partial<typeof draft>) => setDraft({ ...draft, ...changes });
  const problemOf = (key: "stock_in_hand" | "stock_on_rent") => wholeProblem(draft[key] ?? undefined);

  const submit = async () => {
    const { unit } = draft;
    const name = draft.name.trim();
    if (!name || !unit || (!item && draft.stock_in_hand === null))
      return void notifyUser("warning", "Fill all mandatory fields (*)");
    if (item) return outcomeOf(editInventoryItem({ customer_id, item_id: item.id }, { name, unit }));
    const fraction = stockFields.map(([key]) => problemOf(key)).find(Boolean);
    if (fraction) return void notifyUser("warning", fraction);
    const stocks = { stock_in_hand: Number(draft.stock_in_hand), stock_on_rent: Number(draft.stock_on_rent) };
    return outcomeOf(addInventoryItem(customer_id, { name, unit, ...stocks }));
  };

  return (
    <FormDrawer
      title={item ? `Edit ${item.name}` : "Add Item"}
      okText={item ? "Update Item" : "Add Item"}
      doneText={`Inventory item ${item ? "edited" : "added"} successfully`}
      submit={submit}
      onDone={onDone}
      onClose={onClose}
    >
      <Field label="Item Name *">
        <AntInput
          placeholder="Enter item name"
          value={draft.name}
          onChange={(event) => change({ name: event.target.value })}
        />
      </Field>
      <Field label="Unit *">
        <AntSelect
          placeholder="Select unit"
          options={unitOptions}
          value={draft.unit}
          onChange={(unit: string) => change({ unit })}
        />
      </Field>
      {!item &&
        stockFields.map(([key, label]) => (
          <Field key={key} label={label} error={problemOf(key)}>
            <AntInputNumber
              placeholder="Enter amount"
              inputMode="numeric"
              controls={false}
              min={0}
              maxLength={15}
              suffix={draft.unit ?? "Units"}
              value={draft[key]}
              onChange={(amount) => change({ [key]: amount })}
            />
          </Field>
        ))}
    </FormDrawer>
  );
}

export const InventoryItemDrawer = ({ item, ...props }: Props) => (
  <RecordDrawer
    title={`Edit ${item?.name}`}
    ask={item && askItem(props.customer_id, item)}
    onClose={props.onClose}
  >
    {(stored) => <ItemForm {...props} item={stored} />}
  </RecordDrawer>
);
