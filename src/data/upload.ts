import { getFileUploadPolicy } from "./endpoints/devices";
import type { UploadPolicy } from "./records";
import { type Outcome, outcomeOf } from "./requests/outcome";
import { postFile } from "./requests/post-file";
import { asUpload } from "./requests/uploads";
import { settings } from "./settings";

/** Logos and documents share this folder of the storage. */
export const UPLOAD_FOLDER = "kelvra/device-management/firmwares/image/";

const harmless = (text: string) => text.replace(/[^\w-]/g, "");

/** What of a file's name may stand in a key, and so in an address. The ending has its dot, or is empty. */
export function keyPartsOf(file_name: string) {
  const dot = file_name.lastIndexOf(".");
  const extension = dot < 0 ? "" : harmless(file_name.slice(dot + 1));
  return {
    stem: harmless(dot < 0 ? file_name : file_name.slice(0, dot)),
    ending: extension && `.${extension}`,
  };
}

const letters = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ-_";

/** Stored files are read without a sign-in: only who was told an address may find it. */
export const unguessable = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(22)), (byte) => letters[byte % letters.length]).join("");

/** Where a stored file is read. The base may end with a "/" or not, and one without a host is on this one. */
export const publicAddressOf = (key: string, base: string = settings.UPLOAD_PUBLIC_BASE) =>
  new URL(`${base.replace(/\/$/, "")}/${key}`, location.href).href;

const uploadFailed = { kind: "failed", message: "Upload Failed!" } as const;

/**
 * Stores a file under its key. Files go past the platform, straight to its storage, with a form
 * that the platform has signed; who stores several at once asks for that policy only once.
 */
export async function fileUploadToS3(
  key: string,
  file: File,
  policy?: UploadPolicy,
): Promise<Outcome<string>> {
  if (!policy) {
    const asked = await outcomeOf(getFileUploadPolicy());
    if (asked.kind !== "done") return asked;
    return asked.reply.data ? fileUploadToS3(key, file, asked.reply.data) : uploadFailed;
  }
  const isStored = await asUpload(postFile(key, file, policy)).catch(() => false);
  return isStored ? { kind: "done", reply: key } : uploadFailed;
}
