import { getFileUploadPolicy } from "./endpoints/devices";
import type { UploadPolicy } from "./records";
import { type Outcome, outcomeOf } from "./requests/outcome";
import { postFile } from "./requests/post-file";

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
  const isStored = await postFile(key, file, policy).catch(() => false);
  return isStored ? { kind: "done", reply: key } : uploadFailed;
}
