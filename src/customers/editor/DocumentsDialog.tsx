import { useState } from "react";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { changedDocuments, type UploadedSides } from "@/data/identity-documents";
import { listOf } from "@/data/lenient";
import type { Customer, CustomerContact } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { replyOf } from "@/data/requests/outcome";
import { readToSave } from "@/data/save-over";
import { IdentityDocumentUpload } from "@/kit/documents/IdentityDocumentUpload";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import { EditDialog } from "./EditDialog";
import { uploadCustomerDocs } from "./save";

interface Props {
  vendor_id: number;
  customer: Customer;
  /** The customer's first contact. */
  user?: CustomerContact;
  onClose(): void;
  onSaved(): void;
}

/** Saves a rider's identity documents, and nothing else of the customer. */
export function DocumentsDialog({ vendor_id, customer, user, onClose, onSaved }: Props) {
  const { id: client_id, name } = customer;
  const [uploaded, setUploaded] = useState<UploadedSides>({});
  const [isUploading, setUploading] = useState(false);
  const isChanged = isUploading || Object.keys(uploaded).length > 0;
  const stored = { aadhar: user?.aadhar, driving_licence: user?.driving_licence };
  const save: Job = async (endIfLeft) => {
    if (!user?.contact_id) return { kind: "failed", message: "Please add a user first!" };
    // Each document goes back whole, and the rider may have changed its other side meanwhile.
    const { contact_details } = await readToSave(replyOf(getCustomerInfo(client_id)));
    const now = foundAmong(
      listOf(contact_details),
      ({ contact_id }) => contact_id === user.contact_id,
      "This user",
    );
    endIfLeft();
    const outcome = await uploadCustomerDocs({ vendor_id, client_id }, now, uploaded);
    if (outcome.kind === "done")
      notifyUser("success", `${outcome.reply.message || "Document Updated!"} ${name}`, "toast");
    return outcome;
  };
  return (
    <EditDialog
      title="Edit Documents"
      about={name}
      okDisabled={isUploading || !isChanged}
      isChanged={isChanged}
      submit={save}
      noticePlace="toast"
      onDone={onSaved}
      onClose={onClose}
    >
      <IdentityDocumentUpload
        client_id={client_id}
        {...stored}
        {...changedDocuments(stored, uploaded)}
        updateProfile={(sides) => setUploaded((before) => ({ ...before, ...sides }))}
        onBusy={setUploading}
      />
    </EditDialog>
  );
}
