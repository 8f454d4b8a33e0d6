import type { PageProps } from "@/data/access";
import type { CustomerInfo } from "@/data/records";
import { AntRate } from "@/kit/controls/AntRate";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import type { CustomerDetails } from "./draft";
import { AddressFields } from "./fields/AddressFields";
import { BoardFields } from "./fields/BoardFields";
import type { BlockProps } from "./fields/controls";
import { IdentityFields } from "./fields/IdentityFields";
import { PreferenceFields } from "./fields/PreferenceFields";

interface Props extends BlockProps {
  page: PageProps;
  info: CustomerInfo;
  /** What the form began with. */
  first: CustomerDetails;
  section: "all" | "other";
  hasStations?: boolean;
  /** What the chosen types change in its applications. */
  typeChanges: readonly string[];
  onTypes(types: number[]): void;
}

/** The body of the edit dialog. */
export function CustomerEditForm({
  page,
  info,
  first,
  section,
  hasStations,
  typeChanges,
  onTypes,
  ...block
}: Props) {
  const board = <BoardFields {...block} first={first.client_preferences} />;
  if (section === "other" && hasStations) return <div className="customer-form">{board}</div>;
  const { client_logo, customer_type } = info;
  const stored = {
    account_type: first.account_type!,
    client_logo,
    customer_type: customer_type ?? [],
    typeChanges,
  };
  return (
    <div className="customer-form">
      <FieldGrid>
        <IdentityFields {...block} stored={stored} onTypes={onTypes} />
        <PreferenceFields {...block} page={page} />
        <Field label="Rating">
          <AntRate
            value={Number(block.details.rating ?? 0)}
            onChange={(rating) => block.onChange({ rating })}
          />
        </Field>
      </FieldGrid>
      <h3 className="customer-form-heading">Address Details</h3>
      <AddressFields {...block} first={first} />
      {hasStations && (
        <>
          <h3 className="customer-form-heading">Other Details</h3>
          {board}
        </>
      )}
    </div>
  );
}
