import type { ReactNode } from "react";
import { AntAlert } from "@/kit/controls/AntAlert";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { InputPhone } from "@/kit/controls/InputPhone";
import { Checkbox } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import { SelectField } from "@/kit/forms/SelectField";
import { TextField } from "@/kit/forms/TextField";
import { asksDeviceCount, deviceCountProblem } from "../checks";
import { customerTypeDisabled, customerTypeNames, isEndCustomer } from "../customer-types";
import { hasOwners } from "../draft";
import { loadStaffOptions, loadZohoOptions } from "../load";
import { getAccountTypeOptions } from "../parties";
import { AskedSelect, type BlockProps } from "./controls";
import { FileField } from "./FileField";

interface Props extends BlockProps {
  /** Of a customer that exists. */
  stored?: {
    account_type: string;
    client_logo?: string;
    customer_type: readonly number[];
    typeChanges: readonly string[];
  };
  /** The choice of the partner, which only a new customer has. */
  partnerField?: ReactNode;
  onTypes(types: number[]): void;
}

const owners = [
  ["sales_owner_users", "Sales Owner"],
  ["customer_success_users", "Customer Success"],
] as const;

/** What only the platform owner says of a customer. */
function AccountFields({ details, offer, stored, partnerField, onChange, onTypes }: Props) {
  const types = details.customer_type;
  // An end customer never becomes a partner, nor the other way round: its applications are of another kind.
  const kind = stored?.customer_type.length ? stored.customer_type : types;
  const showsOwners = stored ? details.account_type === "production" : hasOwners(details, offer);
  return (
    <>
      <SelectField<number[]>
        label="Customer Type *"
        mode="multiple"
        showSearch={false}
        allowClear
        placeholder="Select customer type"
        value={types}
        options={Object.entries(customerTypeNames).map(([type, label]) => ({
          value: Number(type),
          label,
          disabled: customerTypeDisabled(Number(type), kind),
        }))}
        onChange={onTypes}
      />
      {stored && stored.typeChanges.length > 0 && (
        <AntAlert
          className="is-wide"
          type="info"
          title="These types change the IoT platform, too"
          description={stored.typeChanges.map((change) => (
            <p key={change}>{change}</p>
          ))}
        />
      )}
      {partnerField}
      <SelectField<string>
        label="Account Type"
        value={details.account_type}
        options={getAccountTypeOptions(offer.partner, stored?.account_type)}
        onChange={(account_type) => onChange({ account_type })}
      />
      {asksDeviceCount(details, offer) && (
        <Field label="Max Device Count *" error={deviceCountProblem(details, offer)}>
          <AntInputNumber
            inputMode="numeric"
            value={details.max_device_count}
            onChange={(max_device_count) => onChange({ max_device_count })}
          />
        </Field>
      )}
      <AskedSelect<string | number | undefined>
        label="Zoho Customer"
        subject="Zoho customers"
        placeholder="Select Zoho customer"
        allowClear
        ask={loadZohoOptions}
        value={details.zoho_id || undefined}
        onChange={(zoho_id) => onChange({ zoho_id })}
      />
      {showsOwners &&
        owners.map(([field, label]) => (
          <AskedSelect<number[]>
            key={field}
            label={label}
            subject="users"
            mode="multiple"
            placeholder="Select users"
            ask={loadStaffOptions}
            value={details[field]}
            onChange={(ids) => onChange({ [field]: ids })}
          />
        ))}
      {types.length > 0 && !isEndCustomer(types) && (
        <div className="customer-ticks">
          <Checkbox
            checked={Boolean(details.hide_end_customers)}
            onChange={({ target }) => onChange({ hide_end_customers: target.checked })}
          >
            Hide end customers
          </Checkbox>
          {stored && (
            <Checkbox
              checked={details.update_end_customers}
              onChange={({ target }) => onChange({ update_end_customers: target.checked })}
            >
              Update end customers too
            </Checkbox>
          )}
        </div>
      )}
    </>
  );
}

/** Who the customer is. */
export function IdentityFields(props: Props) {
  const { details, offer, stored, onChange } = props;
  return (
    <>
      <TextField
        label="Customer Name *"
        placeholder="Please enter customer name"
        value={details.customer_name}
        onChange={(customer_name) => onChange({ customer_name })}
      />
      {offer.viewer.side === "owner" && <AccountFields {...props} />}
      {offer.viewer.isTestDrive && (
        <Field label={stored ? "Customer Mobile Number" : "Customer Mobile Number *"}>
          <InputPhone value={details.mobile_no} onChange={(mobile_no) => onChange({ mobile_no })} />
        </Field>
      )}
      <FileField
        label="Logo"
        kind="picture"
        file={details.logo}
        stored={stored?.client_logo}
        onChange={(logo) => onChange({ logo })}
      />
    </>
  );
}
