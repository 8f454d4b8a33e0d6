import { editCustomer, updateUserDocuments } from "@/data/endpoints/customers";
import { APPROVED, changedDocuments, type UploadedSides } from "@/data/identity-documents";
import type { CustomerContact, CustomerInfo } from "@/data/records";
import { type Outcome, outcomeOf } from "@/data/requests/outcome";
import { fileUploadToS3, keyPartsOf, publicAddressOf, UPLOAD_FOLDER } from "@/data/upload";
import { type CustomerDraft, recordOf } from "./draft";
import type { Offer } from "./offer";

/** Gives the logo's address. A customer is saved without a logo that can't be stored. */
export async function uploadLogo(logo: File | undefined, onFailure: (message: string) => void) {
  if (!logo) return undefined;
  const outcome = await fileUploadToS3(`${UPLOAD_FOLDER}${Date.now()}${keyPartsOf(logo.name).ending}`, logo);
  if (outcome.kind === "done") return publicAddressOf(outcome.reply);
  onFailure(outcome.message);
  return undefined;
}

/** Stores the chosen files and then the customer; without its consent document it isn't saved. */
export async function submitEditCustomer(
  customer_id: number,
  draft: CustomerDraft,
  offer: Offer,
  stored: CustomerInfo,
  onLogoFailure: (message: string) => void,
): Promise<Outcome<unknown>> {
  const { logo, cto_file } = draft.details;
  const client_logo = await uploadLogo(logo, onLogoFailure);
  let cto_file_url: string | undefined;
  if (cto_file) {
    const { stem, ending } = keyPartsOf(cto_file.name);
    const outcome = await fileUploadToS3(`${UPLOAD_FOLDER}${Date.now()}-${stem}${ending}`, cto_file);
    if (outcome.kind !== "done") return { ...outcome, kind: "failed" };
    cto_file_url = publicAddressOf(outcome.reply);
  }
  return outcomeOf(editCustomer(customer_id, recordOf(draft, offer, stored, { client_logo, cto_file_url })));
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
