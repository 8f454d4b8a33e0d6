import type { UploadPolicy } from "../records";
import { settings } from "../settings";

/** The storage reads a form in this order, and nothing behind the file. */
const signedFields = [
  "X-Amz-Credential",
  "X-Amz-Algorithm",
  "X-Amz-Date",
  "X-Amz-Security-Token",
  "Policy",
  "X-Amz-Signature",
];

/** Tells whether the storage took the file; rejects when it can't be reached. */
export async function postFile(key: string, file: File, { fields }: UploadPolicy): Promise<boolean> {
  const body = new FormData();
  body.append("key", key);
  for (const name of signedFields) body.append(name, fields[name] ?? "");
  body.append("file", file);
  const origins = ["*", settings.UPLOAD_DEVELOPMENT_ORIGIN, settings.UPLOAD_WEB_APP_ORIGIN];
  // oxlint-disable-next-line no-restricted-globals -- a form for the storage, which takes neither our token nor JSON
  const { status } = await fetch(settings.UPLOAD_ENDPOINT, {
    method: "POST",
    credentials: "include",
    headers: {
      "cache-control": "no-cache",
      "Access-Control-Allow-Origin": origins.filter(Boolean).join(", "),
      "Access-Control-Allow-Credentials": "false",
      "Access-Control-Allow-Headers": "x-requested-with",
      "Access-Control-Allow-Methods": "POST",
      crossorigin: "anonymous",
    },
    body,
  });
  return status === 200 || status === 204;
}
