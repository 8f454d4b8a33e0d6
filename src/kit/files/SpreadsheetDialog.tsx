import { type ComponentProps, useState } from "react";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import { Button } from "antd";
import { done, type Failure } from "@/data/requests/outcome";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { type PickedSheet, SpreadsheetPicker } from "./SpreadsheetPicker";

interface Props extends Pick<
  ComponentProps<typeof SpreadsheetPicker>,
  "sample" | "savedText" | "unreadableText"
> {
  /** Of the button. */
  id?: string;
  disabled?: boolean;
  /** With `false` the records weren't taken, and the dialog stays. */
  onUpload(records: PickedSheet["records"]): boolean | void;
}

const noFile: Failure = { kind: "failed", message: "Please select an excel file" };

/** The "Excel" button and its dialog. The file stays picked while the page is open, unless it is refused. */
export function SpreadsheetDialog({ id, disabled, onUpload, ...picker }: Props) {
  const [visible, setVisible] = useState(false);
  const [sheet, setSheet] = useState<PickedSheet>();
  const upload = async () => {
    if (!sheet) return noFile;
    if (onUpload(sheet.records) !== false) return done({});
    // It is mended before the next try, and browsers give its new content only to those who pick it again.
    setSheet(undefined);
    return undefined;
  };
  return (
    <>
      <Button
        id={id}
        icon={<UploadOutlined aria-hidden />}
        disabled={disabled}
        onClick={() => setVisible(true)}
      >
        Excel
      </Button>
      {visible && (
        <ActionDialog
          icon={<UploadOutlined />}
          title="Excel"
          about={null}
          okText="Upload"
          submit={upload}
          onClose={() => setVisible(false)}
        >
          <SpreadsheetPicker
            {...picker}
            fileName={sheet?.name}
            onPick={setSheet}
            text="Click in this area to upload your excel sheet"
            sampleText="Download a sample excel file"
            wrongTypeText="You can only upload Excel file!"
          />
        </ActionDialog>
      )}
    </>
  );
}
