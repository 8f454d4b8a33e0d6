import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { onFirstPress } from "@/kit/controls/first-press";
import { Select } from "@/kit/controls/plain";
import type { Answer } from "@/kit/feedback/Asking";
import { Field } from "@/kit/forms/Field";
import { wholeProblem } from "../../whole";
import { MissingNotice } from "./fields";
import { blankRow, type ItemRow, type OfferedItem } from "./items";

interface Props {
  rows: readonly ItemRow[];
  offered: readonly OfferedItem[];
  /** Of the request for the stock. */
  answer: Answer<unknown>;
  onChange(rows: ItemRow[]): void;
}

/** What goes out of the stock with an order. */
export function ItemRows({ rows, offered, answer, onChange }: Props) {
  const replace = (row: ItemRow, changed: ItemRow) =>
    onChange(rows.map((other) => (other === row ? changed : other)));
  const getFilteredItems = (own: ItemRow) =>
    offered.map(({ id, name }) => {
      const disabled = rows.some((row) => row !== own && row.id === id);
      return { value: id, label: disabled ? `${name} (Item selected)` : name, disabled };
    });
  return (
    <fieldset className="order-fieldset">
      <legend>Select Items</legend>
      <MissingNotice what="The items" answer={answer} />
      {rows.map((row, place) => {
        const item = offered.find(({ id }) => id === row.id);
        const quantity = row.quantities[row.id];
        return (
          // Another item in a row leaves the focus where it is.
          <div key={place} className="order-item-row">
            <Select<number>
              aria-label={`Item ${place + 1}`}
              placeholder="Please select an item..."
              loading={!answer.hasCome && !answer.hasFailed}
              options={getFilteredItems(row)}
              value={row.id > 0 ? row.id : undefined}
              onChange={(id) => replace(row, { ...row, id })}
            />
            <Field name={`item_${place}`} error={wholeProblem(quantity, item?.reserved)}>
              <AntInputNumber
                aria-label={`Quantity ${place + 1}`}
                placeholder="Please enter quantity..."
                inputMode="numeric"
                controls={false}
                suffix={item?.unit ?? "units"}
                disabled={!item}
                value={quantity}
                onChange={(typed) =>
                  replace(row, { ...row, quantities: { ...row.quantities, [row.id]: typed ?? undefined } })
                }
              />
            </Field>
            <button
              type="button"
              className="klvr-icon-button klvr-icon-button-quiet"
              aria-label={`Remove item ${place + 1}`}
              onClick={onFirstPress(() => onChange(rows.filter((other) => other !== row)))}
            >
              <DeleteOutlined />
            </button>
            {item && answer.hasCome && (
              <small>
                Stock available: {item.stock}
                {item.reserved > 0 && ` (+${item.reserved} reserved)`}
              </small>
            )}
          </div>
        );
      })}
      <button type="button" className="klvr-button-link" onClick={() => onChange([...rows, blankRow(rows)])}>
        <PlusOutlined aria-hidden /> Add item
      </button>
    </fieldset>
  );
}
