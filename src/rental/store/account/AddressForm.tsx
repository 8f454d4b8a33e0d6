import { useState } from "react";
import type { ProfileFields } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Address, addressKeys, addressToSave } from "./rider";

export interface EditProps {
  isSaving: boolean;
  updateProfile(changes: ProfileFields, doneText: string): void;
}

const placeholders: Address = {
  area: "Area/ Block/ House No",
  city: "City",
  state: "State",
  pin_code: "PIN Code",
};

export function AddressForm(props: EditProps & { stored: Address; onCancel(): void }) {
  const { stored, isSaving, updateProfile, onCancel } = props;
  const [edited, setEdited] = useState(stored);
  const updateAddress = () => {
    const address = addressToSave(stored, edited);
    if (address) updateProfile({ address }, "Address updated!");
    else notifyUser("error", "No changes made!", "toast");
  };
  return (
    <>
      <section className="klvr-card store-stack">
        {addressKeys.map((key) => (
          <label key={key}>
            <span className="klvr-label">{placeholders[key]}</span>
            <AntInput
              placeholder={placeholders[key]}
              inputMode={key === "pin_code" ? "numeric" : undefined}
              value={edited[key]}
              onChange={({ target: { value } }) =>
                setEdited({ ...edited, [key]: key === "pin_code" ? value.replace(/\D/g, "") : value })
              }
            />
          </label>
        ))}
      </section>
      <div className="store-buttons">
        <AntButton disabled={isSaving} onClick={onCancel}>
          Cancel
        </AntButton>
        <AntButton
          type="primary"
          aria-label="Save"
          loading={isSaving}
          disabled={addressKeys.every((key) => edited[key] === stored[key])}
          onClick={updateAddress}
        >
          Save
        </AntButton>
      </div>
    </>
  );
}
