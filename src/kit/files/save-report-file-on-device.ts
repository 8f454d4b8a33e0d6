import { phone } from "@/phone";
import { AntMessage } from "@/kit/feedback/AntMessage";

/**
 * Hands a file to the user: the phone opens it or puts it into its downloads, a browser offers
 * it. The user is told what became of it, so callers have nothing left to do.
 */
export async function saveReportFileOnDevice(file: Blob, name: string): Promise<void> {
  try {
    const outcome = await phone.saveFile(name, file);
    if (outcome === "saved") AntMessage("success", "Your reports are downloaded");
  } catch (error) {
    AntMessage("error", error instanceof Error ? error.message : "Unable to download");
  }
}
