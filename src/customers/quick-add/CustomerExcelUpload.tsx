import { useState } from "react";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import { Button } from "antd";
import { getStaticFile } from "@/data/requests/static-file";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { type PickedSheet, SpreadsheetPicker } from "@/kit/files/SpreadsheetPicker";

interface Props {
  sample_url: string;
  /** Tells whether the records were taken; if not, the dialog stays. */
  onUpload(records: PickedSheet["records"]): boolean;
}

/** The button and its dialog. */
export function CustomerExcelUpload({ sample_url, onUpload }: Props) {
  const [visible, setVisible] = useState(false);
  const [sheet, setSheet] = useState<PickedSheet>();
  const close = () => setVisible(false);
  const upload = () => {
    if (!sheet) AntMessage("error", "Please select an excel file");
    else if (onUpload(sheet.records)) close();
  };
  return (
    <>
      <Button icon={<UploadOutlined aria-hidden />} onClick={() => setVisible(true)}>
        Excel
      </Button>
      <AntPasswordModal
        isVisible={visible}
        icon={<UploadOutlined />}
        title="Excel"
        customBody={
          <SpreadsheetPicker
            fileName={sheet?.name}
            onPick={setSheet}
            sample={{ name: "customer_addition_sample_excel.xlsx", load: () => getStaticFile(sample_url) }}
            text="Click in this area to upload your excel sheet"
            sampleText="Download a sample excel file"
            wrongTypeText="You can only upload Excel file!"
            unreadableText="Invalid file !"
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
