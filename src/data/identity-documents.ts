import { validateFileType } from "./checks";
import { getFileUploadPolicy } from "./endpoints/devices";
import type { DocumentPictures } from "./records";
import { type Outcome, outcomeOf } from "./requests/outcome";
import { settings } from "./settings";
import { fileUploadToS3, unguessable } from "./upload";

export const APPROVED = 1;
export const REJECTED = 2;

/** The two documents that a rider shows: the field of their pictures, of their review, and their sides' names. */
export const identityDocuments = [
  {
    key: "aadhar",
    title: "Aadhaar Card",
    review: "aadhar_verified",
    front: "aadhar_front",
    back: "aadhar_back",
  },
  {
    key: "driving_licence",
    title: "Driving License",
    review: "dl_verified",
    front: "driving_front",
    back: "driving_back",
  },
] as const;

type IdentityDocument = (typeof identityDocuments)[number];
export type SideName = IdentityDocument["front" | "back"];
export type IdentityPictures = Partial<Record<IdentityDocument["key"], DocumentPictures>>;
/** Addresses of pictures that were just uploaded. */
export type UploadedSides = Partial<Record<SideName, string>>;

export const hasPicture = (document?: DocumentPictures) => Boolean(document?.front || document?.back);

/** What a save sends: the documents with a new side, and each of them whole, since it replaces the stored one. */
export function changedDocuments(stored: IdentityPictures, uploaded: UploadedSides): IdentityPictures {
  const changed: IdentityPictures = {};
  for (const { key, front, back } of identityDocuments) {
    if (!uploaded[front] && !uploaded[back]) continue;
    changed[key] = {
      front: uploaded[front] || stored[key]?.front || "",
      back: uploaded[back] || stored[key]?.back || "",
    };
  }
  return changed;
}

/** By the content, whatever the file is called; nothing for a file that is no such picture. */
export async function pictureEndingOf(file: Blob): Promise<"png" | "jpg" | undefined> {
  if (await validateFileType(file, ["image"], ["png"], false)) return "png";
  return (await validateFileType(file, ["image"], ["jpeg"], false)) ? "jpg" : undefined;
}

/** Stores one side and gives its address. */
export async function uploadSide(
  client_id: number | string,
  side: SideName,
  file: File,
  ending: string,
): Promise<Outcome<string>> {
  const asked = await outcomeOf(getFileUploadPolicy());
  if (asked.kind !== "done") return asked;
  const policy = asked.reply.data;
  const key = `kelvra/rental-store/${client_id}/${side}_${Date.now()}_${unguessable()}.${ending}`;
  const stored = await fileUploadToS3(key, file, policy);
  if (stored.kind !== "done") return stored;
  const base = policy?.url || settings.UPLOAD_PUBLIC_BASE;
  return { kind: "done", reply: `${base.replace(/\/$/, "")}/${key}` };
}
