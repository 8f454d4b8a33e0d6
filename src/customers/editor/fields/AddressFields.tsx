import { type ReactNode, useId } from "react";
import { plainDigits } from "@/data/plain-digits";
import type { CustomerAddress } from "@/data/records";
import { Checkbox, Input } from "@/kit/controls/plain";
import { useNumbersOnly } from "@/kit/controls/typed-number";
import { Field } from "@/kit/forms/Field";
import { TextField } from "@/kit/forms/TextField";
import type { CustomerDetails } from "../draft";
import type { BlockProps } from "./controls";

interface Props {
  title: string;
  beside?: ReactNode;
  /** Where none is stored, the platform may say so by null. */
  address?: CustomerAddress | null;
  disabled?: boolean;
  onChange(address: CustomerAddress): void;
}

interface CodeProps {
  id?: string;
  disabled?: boolean;
  value: string | number;
  onChange(code: string | number): void;
}

const digitsOnly = { takes: (code: string) => /^\d+$/.test(code) };

/** Only digits are stored. A code with letters is refused: cut down to its digits, it would be another one. */
function ZipCode({ onChange, ...field }: CodeProps) {
  const numbersOnly = useNumbersOnly({ value: field.value, onChange }, digitsOnly);
  return (
    <Input
      {...field}
      {...numbersOnly}
      inputMode="numeric"
      autoComplete="off"
      placeholder="Please enter the Zip Code"
      onChange={({ target }) => onChange(plainDigits(target.value).replace(/[\s-]/g, ""))}
    />
  );
}

const places = [
  ["country", "Country", "Please enter a country"],
  ["state", "State", "Please enter a state"],
  ["city", "City", "Please enter a city"],
] as const;

function Address({ title, beside, address: stored, disabled, onChange }: Props) {
  const address = stored ?? {};
  const heading = useId();
  return (
    <section aria-labelledby={heading}>
      <header>
        <h4 id={heading}>{title}</h4>
        {beside}
      </header>
      {places.map(([field, label, placeholder]) => (
        <TextField
          key={field}
          label={label}
          placeholder={placeholder}
          disabled={disabled}
          value={address[field]}
          onChange={(text) => onChange({ ...address, [field]: text })}
        />
      ))}
      <Field label="Address">
        <Input.TextArea
          rows={2}
          placeholder="Please enter the address"
          disabled={disabled}
          value={address.address}
          onChange={({ target }) => onChange({ ...address, address: target.value })}
        />
      </Field>
      <Field label="Zipcode">
        <ZipCode
          disabled={disabled}
          value={address.pin_code ?? ""}
          onChange={(pin_code) => onChange({ ...address, pin_code })}
        />
      </Field>
    </section>
  );
}

/** A rider has one address, a firm two. `first` is what an edit began with. */
export function AddressFields({ details, first, offer, onChange }: BlockProps & { first?: CustomerDetails }) {
  const { address_corp, address_site, address_similar } = details;
  const { isRentalStore } = offer.viewer;
  // A new customer's copy stays, to be corrected.
  const follow = (isTicked: boolean) =>
    onChange({
      address_similar: isTicked,
      ...(!isTicked && { address_site: first ? first.address_site : address_corp }),
    });
  return (
    <div className="customer-addresses">
      <Address
        title={isRentalStore ? "Address" : "Corporate Address"}
        address={address_corp}
        onChange={(address) => onChange({ address_corp: address })}
      />
      {!isRentalStore && (
        <Address
          title="Site Address"
          beside={
            <Checkbox checked={address_similar} onChange={({ target }) => follow(target.checked)}>
              Similar to corporate address
            </Checkbox>
          }
          address={address_similar ? address_corp : address_site}
          disabled={address_similar}
          onChange={(address) => onChange({ address_site: address })}
        />
      )}
    </div>
  );
}
