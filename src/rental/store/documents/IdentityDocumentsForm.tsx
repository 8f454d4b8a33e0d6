import { useState } from "react";
import { isEqual } from "es-toolkit";
import {
  identityDocuments,
  type IdentityPictures,
  REJECTED,
  type UploadedSides,
} from "@/data/identity-documents";
import type { UserProfile } from "@/data/records";
import { settled } from "@/data/requests/outcome";
import { getStorageItem } from "@/data/storage";
import { IdentityDocumentUpload } from "@/kit/documents/IdentityDocumentUpload";
import { notifyUser } from "@/kit/feedback/notify-user";
import { saveSides } from "./profile";

interface Props {
  client_id: number;
  /** Missing where the profile could not be read. */
  stored?: UserProfile;
  onBusy(isBusy: boolean): void;
}

/** What the hub has turned down, until there are new pictures of it. */
function Rejection({ profile, saved }: { profile: UserProfile; saved?: IdentityPictures }) {
  const rejected = identityDocuments.filter(
    ({ key, review }) => profile[review] === REJECTED && (!saved || isEqual(saved[key], profile[key])),
  );
  if (rejected.length === 0) return null;
  return (
    <p className="store-rejection">
      <strong className="klvr-error">Rejected:</strong> {rejected.map(({ title }) => title).join(", ")}
      {profile.document_remarks && ` ("${profile.document_remarks}")`}
    </p>
  );
}

/** The rider's own documents: each side goes into the profile as soon as it is uploaded. */
export function IdentityDocumentsForm({ client_id, stored, onBusy }: Props) {
  const [saved, setSaved] = useState<IdentityPictures>();
  const rider = getStorageItem("User-Id");
  const updateProfile = async (uploaded: UploadedSides) => {
    // Who signs in during an upload must not get it.
    if (getStorageItem("User-Id") !== rider) return;
    const outcome = await settled(saveSides(uploaded));
    if (getStorageItem("User-Id") !== rider) return;
    if (outcome.kind !== "done") return notifyUser("error", outcome.message, "toast");
    setSaved(outcome.reply);
    notifyUser("success", "Document uploaded!", "toast");
  };
  const { aadhar, driving_licence } = saved ?? stored ?? {};
  return (
    <>
      {stored && <Rejection profile={stored} saved={saved} />}
      <IdentityDocumentUpload
        client_id={client_id}
        aadhar={aadhar}
        driving_licence={driving_licence}
        savesAlone
        updateProfile={updateProfile}
        onBusy={onBusy}
      />
    </>
  );
}
