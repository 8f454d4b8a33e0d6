import { validateFileType } from "@/data/checks";
import { getFileUploadPolicy } from "@/data/endpoints/devices";
import type { CalibrationFile, UploadPolicy } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { settings } from "@/data/settings";
import { fileUploadToS3, keyPartsOf, publicAddressOf, unguessable, UPLOAD_FOLDER } from "@/data/upload";
import { tellOutcome } from "@/kit/feedback/notify-user";

const documentTypes = [
  "application/vnd.ms-excel",
  "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
  "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  "application/msword",
  "application/pdf",
];

function objectKeyOf({ name }: File) {
  const { stem, ending } = keyPartsOf(name);
  return `${UPLOAD_FOLDER}${stem}-${unguessable()}${ending}`;
}

/** Stores the files one after the other, up to the first that fails, and gives those that are stored. */
export async function uploadCalibrationDocuments(files: readonly File[]): Promise<CalibrationFile[]> {
  const stored: CalibrationFile[] = [];
  let policy: UploadPolicy | undefined;
  for (const file of files) {
    if (!(await validateFileType(file, documentTypes))) continue;
    if (!policy) {
      const asked = await outcomeOf(getFileUploadPolicy());
      if (!tellOutcome(asked) || asked.kind !== "done") break;
      policy = asked.reply.data;
    }
    const key = objectKeyOf(file);
    if (!tellOutcome(await fileUploadToS3(key, file, policy))) break;
    stored.push({ name: file.name, link: publicAddressOf(key, settings.UPLOAD_ENDPOINT) });
  }
  return stored;
}
