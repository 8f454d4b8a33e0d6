import { useMemo } from "react";
import { searchByLabel } from "@/kit/controls/options";
import { SelectField } from "@/kit/forms/SelectField";
import { type Draft, withUnknown } from "./draft";
import { partnerFilterOptions, type PartnerStock, withFilter } from "./partner-filters";

interface Props {
  stock: PartnerStock;
  /** Only the platform's owner has partners. */
  hasPartners: boolean;
  draft: Draft;
  stored?: Draft;
  onChange(changes: Partial<Draft>): void;
}

/** Which things a partner's report covers. Each field narrows what those after it offer. */
export function PartnerFields({ stock, hasPartners, draft, stored, onChange }: Props) {
  const { thing_category, partner_id, customer_id } = draft;
  const options = useMemo(
    () => partnerFilterOptions(stock, { thing_category, partner_id, customer_id }),
    [stock, thing_category, partner_id, customer_id],
  );
  const choose = (name: Parameters<typeof withFilter>[1]) => (id?: number) =>
    onChange(withFilter(draft, name, id, stored));
  return (
    <>
      <SelectField
        label="Select Thing Category"
        placeholder="Select Thing Category"
        allowClear
        showSearch={searchByLabel}
        options={options.categories}
        value={draft.thing_category}
        onChange={choose("thing_category")}
      />
      {hasPartners && (
        <SelectField
          label="Select Partner"
          placeholder="Select Partner"
          allowClear
          showSearch={searchByLabel}
          options={options.partners}
          value={draft.partner_id}
          onChange={choose("partner_id")}
        />
      )}
      <SelectField
        label="Select Customer"
        placeholder="Select Customer"
        allowClear
        showSearch={searchByLabel}
        options={options.customers}
        value={draft.customer_id}
        onChange={choose("customer_id")}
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
