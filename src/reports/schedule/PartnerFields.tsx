import { useRef } from "react";
import { pick } from "es-toolkit";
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

/** Each field narrows what those after it offer. */
const order = ["thing_category", "partner_id", "customer_id", "things"] as const;
const nothing = { thing_category: undefined, partner_id: undefined, customer_id: undefined, things: [] };

/** Which things a partner's report covers. A change clears the filters after it, and who goes back finds them again. */
export function PartnerFields({ stock, hasPartners, draft, onChange }: Props) {
  const options = partnerFilterOptions(stock, draft);
  const former = useRef(new Map<string, Partial<Draft>>());
  const choose = (name: "thing_category" | "partner_id" | "customer_id") => (value?: number) => {
    const at = order.indexOf(name);
    const keyOf = (chosen?: number) =>
      JSON.stringify([...order.slice(0, at).map((above) => draft[above]), chosen]);
    former.current.set(keyOf(draft[name]), pick(draft, order.slice(at + 1)));
    const below = former.current.get(keyOf(value)) ?? pick(nothing, order.slice(at + 1));
    onChange({ ...below, [name]: value });
  };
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
