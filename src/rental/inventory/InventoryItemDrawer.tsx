import type { InputEvent } from "react";
import { addInventoryItem, editInventoryItem } from "@/data/endpoints/inventory";
import type { InventoryItem } from "@/data/records";
import { AntInput } from "@/kit/controls/AntInput";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { AntSelect } from "@/kit/controls/AntSelect";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import type { Edited } from "@/kit/forms/Editing";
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

const draftOf = (item?: InventoryItem) => ({
  name: item?.name ?? "",
  unit: item?.unit,
  stock_in_hand: null as number | null,
  stock_on_rent: null as number | null,
});

type Draft = ReturnType<typeof draftOf>;

const MISSING = "This field is mandatory";

/** No letter or minus can be typed. A pasted text is judged as a whole when the field is left. */
const refuseSigns = (event: InputEvent<HTMLInputElement>) =>
  void (/^[^\p{Nd}.,\s]$/u.test(event.data) && event.preventDefault());

/** Stocks are entered once; afterwards they change by adjustments and orders. */
function ItemForm({
  customer_id,
  onDone,
  onClose,
  edited,
}: Omit<Props, "item"> & { edited: Edited<InventoryItem, Draft> }) {
  const { stored: item, draft, change, save } = edited;
  const problemOf = (key: "stock_in_hand" | "stock_on_rent") => wholeProblem(draft[key] ?? undefined);

  const problems = {
    name: !draft.name.trim() && MISSING,
    unit: !draft.unit && MISSING,
    ...(!item && {
      stock_in_hand: draft.stock_in_hand === null ? MISSING : problemOf("stock_in_hand"),
      stock_on_rent: problemOf("stock_on_rent"),
    }),
  };

  const submit: Job = (endIfLeft) =>
    save(({ name, unit, stock_in_hand, stock_on_rent }, now) => {
      const record = { name: name.trim(), unit: unit! };
      if (now) return editInventoryItem({ customer_id, item_id: now.id }, record);
      const stocks = { stock_in_hand: Number(stock_in_hand), stock_on_rent: Number(stock_on_rent) };
      return addInventoryItem(customer_id, { ...record, ...stocks });
    }, endIfLeft);

  return (
    <FormDrawer
      title={item ? `Edit ${item.name}` : "Add Item"}
      okText={item ? "Update Item" : "Add Item"}
      busyText={item && "Update"}
      doneText={`Inventory item ${item ? "edited" : "added"} successfully`}
      problems={problems}
      onStopped={(problem) =>
        notifyUser("warning", problem === MISSING ? "Fill all mandatory fields (*)" : problem)
      }
      submit={submit}
      onDone={onDone}
      onClose={onClose}
    >
      <Field label="Item Name *" name="name">
        <AntInput
          placeholder="Enter item name"
          value={draft.name}
          onChange={(event) => change({ name: event.target.value })}
        />
      </Field>
      <Field label="Unit *" name="unit">
        <AntSelect
          placeholder="Select unit"
          options={unitOptions}
          value={draft.unit}
          onChange={(unit: string) => change({ unit })}
        />
      </Field>
      {!item &&
        stockFields.map(([key, label]) => (
          <Field key={key} label={label} name={key} error={problemOf(key)}>
            <AntInputNumber
              placeholder="Enter amount"
              inputMode="numeric"
              controls={false}
              min={0}
              maxLength={15}
              onBeforeInput={refuseSigns}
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
    draftOf={draftOf}
    onClose={props.onClose}
  >
    {(edited) => <ItemForm {...props} edited={edited} />}
  </RecordDrawer>
);
