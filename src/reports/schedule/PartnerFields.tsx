import { useState } from "react";
import { ChoiceMemory } from "@/data/ChoiceMemory";
import { searchByLabel } from "@/kit/controls/options";
import { SelectField } from "@/kit/forms/SelectField";
import { type Draft, withUnknown } from "./draft";
import { partnerFilterOptions, type PartnerStock } from "./partner-filters";

interface Props {
  stock: PartnerStock;
  /** Only the platform's owner has partners. */
  hasPartners: boolean;
  draft: Draft;
  onChange(changes: Partial<Draft>): void;
}

const noThings = { things: [] };
const noCustomer = { customer_id: undefined, ...noThings };
const noPartner = { partner_id: undefined, ...noCustomer };

/** Which things a partner's report covers. Each field narrows what those after it offer, and a change clears them. */
export function PartnerFields({ stock, hasPartners, draft, onChange }: Props) {
  const options = partnerFilterOptions(stock, draft);
  const [choices] = useState(
    () => new ChoiceMemory<Draft>(["thing_category", "partner_id", "customer_id"], ["things"]),
  );
  const choose = (change: Partial<Draft>) => onChange(choices.recall(draft, { ...draft, ...change }));
  return (
    <>
      <SelectField
        label="Select Thing Category"
        placeholder="Select Thing Category"
        allowClear
        showSearch={searchByLabel}
        options={options.categories}
        value={draft.thing_category}
        onChange={(thing_category?: number) => choose({ ...noPartner, thing_category })}
      />
      {hasPartners && (
        <SelectField
          label="Select Partner"
          placeholder="Select Partner"
          allowClear
          showSearch={searchByLabel}
          options={options.partners}
          value={draft.partner_id}
          onChange={(partner_id?: number) => choose({ ...noCustomer, partner_id })}
        />
      )}
      <SelectField
        label="Select Customer"
        placeholder="Select Customer"
        allowClear
        showSearch={searchByLabel}
        options={options.customers}
        value={draft.customer_id}
        onChange={(customer_id?: number) => choose({ ...noThings, customer_id })}
      />
      <SelectField
        label="Select Things"
        placeholder="All Things"
        mode="multiple"
        maxTagCount={2}
        allowClear
        showSearch={searchByLabel}
        options={withUnknown(options.things, draft.things, "Unknown thing")}
        value={draft.things}
        onChange={(things: number[]) => onChange({ things })}
      />
    </>
  );
}
