import { useState } from "react";
import { digitsOf } from "@/data/contacts";
import { updateUserProfile } from "@/data/endpoints/session";
import { saveOver } from "@/data/save-over";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import { type Address, addressKeys, addressToSave, getProfileDetails } from "./rider";

export interface EditProps {
  isSaving: boolean;
  save(job: Job, doneText: string): void;
}

const placeholders: Address = {
  area: "Area/ Block/ House No",
  city: "City",
  state: "State",
  pin_code: "PIN Code",
};

export function AddressForm(props: EditProps & { client_id: number; stored: Address; onCancel(): void }) {
  const { client_id, stored, isSaving, save, onCancel } = props;
  const [edited, setEdited] = useState(stored);
  const updateAddress = () => {
    const draft = addressToSave(stored, edited);
    if (!draft) return notifyUser("error", "No changes made!", "toast");
    const ask = async () => (await getProfileDetails(client_id)).address;
    const edit = { read: stored, draft, draftOf: (address: Address) => address, ask };
    save(
      (endIfLeft) => saveOver(edit, (address) => updateUserProfile({ address }), endIfLeft),
      "Address updated!",
    );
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
                setEdited({ ...edited, [key]: key === "pin_code" ? digitsOf(value) : value })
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
