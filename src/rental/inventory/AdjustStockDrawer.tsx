import type { ComponentProps } from "react";
import MinusOutlined from "@ant-design/icons/MinusOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { adjustInventoryStock } from "@/data/endpoints/inventory";
import type { InventoryItem } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { NumberInput } from "@/kit/controls/NumberInput";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import type { Edited } from "@/kit/forms/Editing";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { keptText } from "../whole";
import { amountOf, isAdjustmentText, isValidAdjustment } from "./adjustment";
import { askItem } from "./stored-item";

interface Props {
  customer_id: number;
  item: InventoryItem;
  onDone(): void;
  onClose(): void;
}

interface FormProps extends Props {
  edited: Edited<InventoryItem, ReturnType<typeof draftOf>>;
}

interface CounterProps extends Omit<ComponentProps<typeof NumberInput>, "onChange"> {
  text: string;
  least: number;
  onChange(text: string): void;
}

const Counter = ({ text, least, onChange, ...input }: CounterProps) => (
  <div className="inventory-counter">
    <AntButton
      aria-label="Subtract one"
      icon={<MinusOutlined aria-hidden />}
      disabled={amountOf(text) <= least}
      onClick={() => onChange(String(amountOf(text) - 1))}
    />
    <NumberInput
      {...input}
      comma="thousands"
      value={text}
      // Nothing may be typed behind the 0 that stands there first.
      onFocus={(event) => event.target.select()}
      onChange={(typed) => isAdjustmentText(typed) && onChange(typed)}
    />
    <AntButton
      aria-label="Add one"
      icon={<PlusOutlined aria-hidden />}
      onClick={() => onChange(String(amountOf(text) + 1))}
    />
  </div>
);

/** An adjustment belongs to the stock that it was entered for: over another it would count twice, or too much. */
const draftOf = (item?: InventoryItem) => ({
  stock: Math.trunc(Number(item?.stock_in_hand)) || 0,
  text: "0",
  comment: "",
});

function AdjustmentForm({ customer_id, item, onDone, onClose, edited }: FormProps) {
  const { draft, change, save } = edited;
  const { stock, text, comment } = draft;
  const { unit } = edited.stored ?? item;

  const submit: Job = (endIfLeft) =>
    save(
      () =>
        adjustInventoryStock({ customer_id, item_id: item.id }, { stock_adjusted: amountOf(text), comment }),
      endIfLeft,
    );

  return (
    <FormDrawer
      title={`Adjust Stock - ${item.name}`}
      okText="Adjust Item"
      busyText="Adjust"
      doneText="Inventory item adjusted successfully"
      problems={{ text: !isValidAdjustment(text, stock) && "Enter valid adjustment value" }}
      onStopped={(problem) => notifyUser("warning", problem)}
      submit={submit}
      onDone={onDone}
      onClose={onClose}
    >
      <p className="inventory-stock">
        Stock in hand: <strong>{stock}</strong> {unit}
      </p>
      <Field
        label="Adjust stock"
        name="text"
        hint={keptText(Number(text) || 0) ?? "(Add/subtract inventory stock in hand)"}
      >
        <Counter text={text} least={-stock} onChange={(typed) => change({ text: typed })} />
      </Field>
      <Field label="Comment">
        <AntTextArea
          rows={3}
          placeholder="Please write the reason for adjustments..."
          value={comment}
          onChange={(event) => change({ comment: event.target.value })}
        />
      </Field>
    </FormDrawer>
  );
}

export const AdjustStockDrawer = ({ item, ...props }: Props) => (
  <RecordDrawer
    title={`Adjust Stock - ${item.name}`}
    ask={askItem(props.customer_id, item)}
    draftOf={draftOf}
    together={({ stock, text }) => ({ "Stock in hand": String(stock), "Adjust stock": text })}
    onClose={props.onClose}
  >
    {(edited) => <AdjustmentForm {...props} item={item} edited={edited} />}
  </RecordDrawer>
);
