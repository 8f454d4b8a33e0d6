import { type ComponentProps, useState } from "react";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import { Button } from "antd";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { AntMessage } from "@/kit/feedback/AntMessage";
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

/** The "Excel" button and its dialog. The file stays picked while the page is open. */
export function SpreadsheetDialog({ id, disabled, onUpload, ...picker }: Props) {
  const [visible, setVisible] = useState(false);
  const [sheet, setSheet] = useState<PickedSheet>();
  const close = () => setVisible(false);
  const upload = () => {
    if (!sheet) AntMessage("error", "Please select an excel file");
    else if (onUpload(sheet.records) !== false) close();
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
      <AntPasswordModal
        isVisible={visible}
        icon={<UploadOutlined />}
        title="Excel"
        customBody={
          <SpreadsheetPicker
            {...picker}
            fileName={sheet?.name}
            onPick={setSheet}
            text="Click in this area to upload your excel sheet"
            sampleText="Download a sample excel file"
            wrongTypeText="You can only upload Excel file!"
          />
        }
        okTitle="Upload"
        cancelTitle="Cancel"
        onOk={upload}
        onCancel={close}
        onClose={close}
      />
    </>
  );
}
