import { memo } from "react";
import { asOption } from "@/kit/controls/options";
import { Input, Select } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import { endApplicationsOf, type Offer, offeredOf } from "../editor/offer";
import { APPLICATION, type CustomerRow, NAME, PLAN, withApplication } from "./rows";

interface Props {
  row: CustomerRow;
  index: number;
  offer: Offer;
  onChange(index: number, row: CustomerRow): void;
}

/** One customer to add. A keystroke draws only its own row. */
export const RowFields = memo(({ row, index, offer, onChange }: Props) => {
  const applications = endApplicationsOf(offer);
  const plans = offeredOf(offer, row.app_id ?? 0)?.plans ?? [];
  return (
    <div className="quick-customer">
      <span>{index + 1}.</span>
      <div className="quick-customer-fields">
        <Field name={`name_${index}`}>
          <Input
            aria-label={`${NAME} ${index + 1}`}
            placeholder="Please enter customer name"
            value={row.name}
            onChange={({ target }) => onChange(index, { ...row, name: target.value })}
          />
        </Field>
        {applications.length > 1 && (
          <Field name={`app_id_${index}`}>
            <Select<number>
              aria-label={`${APPLICATION} ${index + 1}`}
              placeholder="Please select a application"
              options={applications.map(asOption)}
              value={row.app_id}
              onChange={(app_id) => onChange(index, withApplication(row.name, offer, app_id))}
            />
          </Field>
        )}
        {plans.length > 1 && (
          <Select<number>
            aria-label={`${PLAN} ${index + 1}`}
            placeholder="Please select a plan"
            options={plans.map(({ plan_id, plan_name }) => ({ value: plan_id, label: plan_name }))}
            value={row.plan_id}
            onChange={(plan_id) => onChange(index, { ...row, plan_id })}
          />
        )}
      </div>
    </div>
  );
});
