import { AntMessage } from "../toast";

/** The first bytes of the types that pages accept, written as text. */
const signatures = {
  jpeg: "\xFF\xD8\xFF",
  png: "\x89PNG\r\n\x1A\n",
  pdf: "%PDF-",
};
type FileSignature = keyof typeof signatures;

const SIGNATURE_LENGTH = 8;

async function beginsWith(file: Blob, types: readonly FileSignature[]): Promise<boolean> {
  const bytes = new Uint8Array(await file.slice(0, SIGNATURE_LENGTH).arrayBuffer());
  const beginning = String.fromCharCode(...bytes);
  return types.some((type) => beginning.startsWith(signatures[type]));
}

/** Whether a chosen file is what it has to be, by its declared type and by its content. */
export async function validateFileType(
  file: Blob,
  type_prefixes: readonly string[],
  signature_types: readonly FileSignature[] = [],
  show_message = true,
): Promise<boolean> {
  const isValid =
    type_prefixes.some((prefix) => file.type.includes(prefix)) &&
    (signature_types.length === 0 || (await beginsWith(file, signature_types)));
  if (!isValid && show_message) AntMessage("error", "Select a valid file!");
  return isValid;
}
