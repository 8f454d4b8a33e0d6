import type { ReactNode } from "react";
import type { BillingCycle, OrderType, RentalOrder } from "@/data/records";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { Checkbox, Select } from "@/kit/controls/plain";
import { Field, FieldProblem } from "@/kit/forms/Field";
import { categoryConfigOf, toDisplayText } from "../rules";
import { InfoButton } from "./fields";
import {
  type Amount,
  amountProblem,
  cycleOf,
  cyclesFor,
  keptAmountText,
  labelsOf,
  type OrderDraft,
  type PriceKind,
} from "./order-draft";

interface Props {
  order?: RentalOrder;
  draft: OrderDraft;
  currency: string;
  /** "" without one. */
  expectedBill: string;
  onExample(): void;
  onChange(changes: Partial<OrderDraft>): void;
}

/** What the bill counts and the estimate doesn't. */
function estimateNote(cycle: BillingCycle | undefined, order_type: OrderType): string | undefined {
  if (cycle === "one_time") return undefined;
  return order_type === "open"
    ? "This is the one-time price alone. The bill adds the prices of each billing cycle."
    : "This is a rough estimate. The bill counts whole billing cycles, the fixed price for each thing, and use beyond the limit.";
}

/** The cycle and the prices of an order by the day. */
export function BillingFields({ order, draft, currency, expectedBill, onExample, onChange }: Props) {
  const { amounts } = draft;
  const ticked = draft.ticked[draft.order_type];
  const billing_cycle = cycleOf(draft, order);
  const category = categoryConfigOf(draft.things[0]?.category_id);
  const labels = labelsOf(billing_cycle, draft);
  const isOnce = billing_cycle === "one_time";
  const note = expectedBill && estimateNote(billing_cycle, draft.order_type);
  const amount = (key: Amount) => (
    <Field
      label={labels[key]}
      name={key}
      className="half-wide"
      error={amountProblem(key, amounts[key], order)}
      hint={keptAmountText(key, amounts[key], order)}
    >
      <AntInputNumber
        placeholder="Enter value"
        inputMode="decimal"
        controls={false}
        {...(key === "consumption_limit" ? { suffix: category.unit } : { prefix: currency })}
        value={amounts[key]}
        onChange={(value) => onChange({ amounts: { ...amounts, [key]: value ?? undefined } })}
      />
    </Field>
  );
  const price = (kind: PriceKind, name: string, info: string, fields: ReactNode) => (
    <div className="order-price">
      <div className="order-choice">
        <Checkbox
          checked={isOnce || ticked[kind]}
          disabled={isOnce}
          onChange={({ target }) =>
            onChange({
              ticked: { ...draft.ticked, [draft.order_type]: { ...ticked, [kind]: target.checked } },
            })
          }
        >
          {name}
        </Checkbox>
        <InfoButton about={`the ${name.toLowerCase()} price`}>{info}</InfoButton>
      </div>
      {(isOnce || ticked[kind]) && <div className="order-fields">{fields}</div>}
    </div>
  );
  return (
    <>
      <Field label="Billing Cycle *" name="billing_cycle">
        <Select<BillingCycle>
          placeholder="Select a billing cycle"
          options={cyclesFor(draft)}
          labelRender={({ value }) => toDisplayText(String(value))}
          value={billing_cycle}
          onChange={(cycle) => onChange({ billing_cycle: cycle })}
        />
      </Field>
      <fieldset className="order-fieldset">
        <legend>Billing Structure *</legend>
        {price(
          "onetime",
          "One time",
          "It is a one-time price. Billing will be done only once for the entire order time period.",
          amount("one_time"),
        )}
        {!isOnce &&
          price(
            "fixed",
            "Fixed",
            "It is a fixed price. Billing will be done based on the selected billing cycle period.",
            amount("fixed"),
          )}
        {!isOnce &&
          price(
            "variable",
            "Variable",
            `It is a variable price. Billing will be done based on the ${category.param_name} limit and also you can charge for extra ${category.param_name}.`,
            <>
              {amount("consumption_limit")}
              {amount("consumption_price")}
              {amount("extra_consumption_rate")}
            </>,
          )}
        <FieldProblem name="billing_structure" />
      </fieldset>
      <div className="order-estimate">
        <p>
          Expected Bill <output>{expectedBill || "-"}</output>
        </p>
        {note && <small>{note}</small>}
        <button type="button" className="klvr-button-link" onClick={onExample}>
          Bill Calculation Example
        </button>
      </div>
    </>
  );
}
