import { useState } from "react";
import type { IdentityPictures, UploadedSides } from "@/data/identity-documents";
import { settled } from "@/data/requests/outcome";
import { IdentityDocumentUpload } from "@/kit/documents/IdentityDocumentUpload";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { saveSides } from "./profile";

interface Props {
  client_id: number;
  /** Missing where the profile could not be read. */
  stored?: IdentityPictures;
  onBusy(isBusy: boolean): void;
}

/** The rider's own documents: each side goes into the profile as soon as it is uploaded. */
export function IdentityDocumentsForm({ client_id, stored, onBusy }: Props) {
  const [saved, setSaved] = useState<IdentityPictures>();
  const updateProfile = async (uploaded: UploadedSides) => {
    const outcome = await settled(saveSides(uploaded));
    if (outcome.kind !== "done") return AntMessage("error", outcome.message);
    setSaved(outcome.reply);
    AntMessage("success", "Document uploaded!");
  };
  const { aadhar, driving_licence } = saved ?? stored ?? {};
  return (
    <IdentityDocumentUpload
      client_id={client_id}
      aadhar={aadhar}
      driving_licence={driving_licence}
      updateProfile={updateProfile}
      onBusy={onBusy}
    />
  );
}
