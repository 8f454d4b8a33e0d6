import { phone } from "@/phone";
import { AntMessage } from "@/kit/feedback/AntMessage";

/** Phones and browsers would each write something else for these. */
const refused = /[\\/:*?"<>|]/g;

/**
 * Hands a file to the user: the phone opens it or puts it into its downloads, a browser offers
 * it. Resolves with the name that the file has there; rejects with words for the user.
 */
export async function saveReportFileOnDevice(file: Blob, title: string): Promise<string> {
  const name = title.replace(refused, "_");
  if ((await phone.saveFile(name, file)) === "saved") AntMessage("success", "Your reports are downloaded");
  return name;
}
