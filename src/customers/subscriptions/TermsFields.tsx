import { billingCycleLabels } from "@/data/records";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { Radio, Select } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import type { Draft } from "./draft";
import { planLabels } from "./texts";

interface Props {
  draft: Draft;
  /** Of the currency that is billed. */
  symbol: string;
  onChange(change: Draft): void;
}

export const optionsOf = (labels: Record<string, string | undefined>) =>
  Object.entries(labels).map(([value, label]) => ({ value, label }));

const MOST_DAYS = 4;

/** What a subscription and a template have in common: prices and the rhythm of billing. */
export function TermsFields({ draft, symbol, onChange }: Props) {
  const number = (key: keyof Draft) => ({
    min: 0,
    value: draft[key] as number | undefined,
    onChange: (value: number | null) => onChange({ [key]: value ?? undefined }),
  });
  const whole = { precision: 0, inputMode: "numeric" } as const;
  const price = { prefix: symbol || <span />, inputMode: "decimal" } as const;
  const { no_preferred_dates = 0, preferred_dates = [] } = draft;
  const setDay = (place: number, day: number | null) =>
    onChange({ preferred_dates: Object.assign([...preferred_dates], { [place]: day ?? undefined }) });
  return (
    <>
      <Field label="Plan Type *" name="plan_type">
        <Radio.Group
          options={optionsOf(planLabels)}
          value={draft.plan_type}
          onChange={({ target }) => onChange({ plan_type: target.value as Draft["plan_type"] })}
        />
      </Field>
      <Field label="Billing Frequency">
        <Select
          options={optionsOf(billingCycleLabels)}
          value={draft.billing_freq}
          onChange={(billing_freq) => onChange({ billing_freq })}
        />
      </Field>
      {draft.plan_type !== "free" && (
        <>
          <Field label="Price Per Thing">
            <AntInputNumber {...price} {...number("price_per_thing")} />
          </Field>
          <Field label="Fixed Price">
            <AntInputNumber {...price} {...number("fixed_price")} />
          </Field>
          <Field label="Billing Cycles">
            <Radio.Group
              options={optionsOf({ forever: "Forever", fixed: "Fixed" })}
              value={draft.billing_cycle_type}
              onChange={({ target }) =>
                onChange({ billing_cycle_type: target.value as Draft["billing_cycle_type"] })
              }
            />
          </Field>
          <Field label="Number of Billing Cycles" name="cycles">
            <AntInputNumber
              {...whole}
              {...number("billing_cycle_number")}
              disabled={draft.billing_cycle_type === "forever"}
              onChange={(count) =>
                onChange({ billing_cycle_type: "fixed", billing_cycle_number: count ?? undefined })
              }
            />
          </Field>
        </>
      )}
      <Field label="Billed Things">
        <AntInputNumber {...whole} {...number("max_things")} />
      </Field>
      <Field label="Buffer Period (Days)">
        <AntInputNumber {...whole} {...number("buffer_period")} />
      </Field>
      <Field label="Preferred Billing Days" isWide>
        <Select
          options={Array.from({ length: MOST_DAYS + 1 }, (_, count) => ({
            value: count,
            label: count ? `${count} a month` : "None",
          }))}
          value={no_preferred_dates}
          onChange={(count) => onChange({ no_preferred_dates: count })}
        />
      </Field>
      {Array.from({ length: no_preferred_dates }, (_, place) => (
        <Field key={place} label={`Day ${place + 1}`} name={`day_${place}`}>
          <AntInputNumber
            {...whole}
            placeholder="1 to 28"
            value={preferred_dates[place]}
            onChange={(day) => setDay(place, day)}
          />
        </Field>
      ))}
    </>
  );
}
