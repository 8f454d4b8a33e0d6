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

/** Which things a partner's report covers. A change clears the filters after it. */
export function PartnerFields({ stock, hasPartners, draft, onChange }: Props) {
  const options = partnerFilterOptions(stock, draft);
  return (
    <>
      <SelectField
        label="Select Thing Category"
        placeholder="Select Thing Category"
        allowClear
        showSearch={searchByLabel}
        options={options.categories}
        value={draft.thing_category}
        onChange={(thing_category?: number) =>
          onChange({ thing_category, partner_id: undefined, customer_id: undefined, things: [] })
        }
      />
      {hasPartners && (
        <SelectField
          label="Select Partner"
          placeholder="Select Partner"
          allowClear
          showSearch={searchByLabel}
          options={options.partners}
          value={draft.partner_id}
          onChange={(partner_id?: number) => onChange({ partner_id, customer_id: undefined, things: [] })}
        />
      )}
      <SelectField
        label="Select Customer"
        placeholder="Select Customer"
        allowClear
        showSearch={searchByLabel}
        options={options.customers}
        value={draft.customer_id}
        onChange={(customer_id?: number) => onChange({ customer_id, things: [] })}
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
