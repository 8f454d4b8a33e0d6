import { settings } from "../settings";
import { RequestFailure } from "./RequestFailure";
import { UNABLE_TO_LOAD } from "./services";

/** A file of the platform's static host, which asks for no sign-in. Rejects when it isn't there. */
export async function getStaticFile(path: string): Promise<Blob> {
  // oxlint-disable-next-line no-restricted-globals -- a plain file: no headers of ours, and no reply to parse
  const response = await fetch(settings.STATIC_FILES_HOST + path).catch(() => undefined);
  if (!response?.ok) throw new RequestFailure("failed", UNABLE_TO_LOAD);
  return response.blob();
}
