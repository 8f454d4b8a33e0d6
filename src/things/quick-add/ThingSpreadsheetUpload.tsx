import { getStaticFile } from "@/data/requests/static-file";
import { SpreadsheetDialog } from "@/kit/files/SpreadsheetDialog";
import type { PickedSheet } from "@/kit/files/SpreadsheetPicker";

interface Props {
  is_rental: boolean;
  disabled: boolean;
  onUpload(records: PickedSheet["records"]): void;
}

/** Rental things have other columns, and so another sample. */
export function ThingSpreadsheetUpload({ is_rental, ...dialog }: Props) {
  const path = `/customer-add-excel/${is_rental ? "Rental1" : "NRental"}.xlsx`;
  const sample = { name: "sample_excel.xlsx", load: () => getStaticFile(path) };
  return <SpreadsheetDialog id="thing-excel-upload-btn" sample={sample} {...dialog} />;
}
