import { updateUserDocuments } from "@/data/endpoints/customers";
import { APPROVED, changedDocuments, type UploadedSides } from "@/data/identity-documents";
import type { CustomerContact } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { fileUploadToS3, keyPartsOf, publicAddressOf, UPLOAD_FOLDER } from "@/data/upload";
import type { CustomerDetails, StoredFiles } from "./draft";

/** Gives the logo's address. A customer is saved without a logo that can't be stored. */
export async function uploadLogo(logo: File | undefined, onFailure: (message: string) => void) {
  if (!logo) return undefined;
  const outcome = await fileUploadToS3(`${UPLOAD_FOLDER}${Date.now()}${keyPartsOf(logo.name).ending}`, logo);
  if (outcome.kind === "done") return publicAddressOf(outcome.reply);
  onFailure(outcome.message);
  return undefined;
}

/** Stores the files that go up with a save; without its consent document a customer isn't saved. */
export async function uploadFiles(
  { logo, cto_file }: CustomerDetails,
  onLogoFailure: (message: string) => void,
): Promise<StoredFiles> {
  const client_logo = await uploadLogo(logo, onLogoFailure);
  if (!cto_file) return { client_logo };
  const { stem, ending } = keyPartsOf(cto_file.name);
  const outcome = await fileUploadToS3(`${UPLOAD_FOLDER}${Date.now()}-${stem}${ending}`, cto_file);
  if (outcome.kind !== "done") throw new RequestFailure("failed", outcome.message);
  return { client_logo, cto_file_url: publicAddressOf(outcome.reply) };
}

/** What the vendor uploads itself needs no review. */
export function uploadCustomerDocs(
  of: { vendor_id: number; client_id: number },
  user: CustomerContact,
  uploaded: UploadedSides,
) {
  const { aadhar, driving_licence } = changedDocuments(user, uploaded);
  return outcomeOf(
    updateUserDocuments(
      { ...of, user_id: user.contact_id },
      {
        ...(aadhar && { aadhar, aadhar_verified: APPROVED }),
        ...(driving_licence && { driving_licence, dl_verified: APPROVED }),
      },
    ),
  );
}
