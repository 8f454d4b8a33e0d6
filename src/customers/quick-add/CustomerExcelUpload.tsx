import { getStaticFile } from "@/data/requests/static-file";
import { SpreadsheetDialog } from "@/kit/files/SpreadsheetDialog";
import type { PickedSheet } from "@/kit/files/SpreadsheetPicker";

interface Props {
  sample_url: string;
  /** Tells whether the records were taken. */
  onUpload(records: PickedSheet["records"]): boolean;
}

export const CustomerExcelUpload = ({ sample_url, onUpload }: Props) => (
  <SpreadsheetDialog
    sample={{ name: "customer_addition_sample_excel.xlsx", load: () => getStaticFile(sample_url) }}
    savedText="File saved in Download folder"
    unreadableText="Invalid file !"
    onUpload={onUpload}
  />
);
