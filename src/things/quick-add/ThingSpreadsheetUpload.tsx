import { useState } from "react";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import { Button } from "antd";
import { getStaticFile } from "@/data/requests/static-file";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { type PickedSheet, SpreadsheetPicker } from "@/kit/files/SpreadsheetPicker";

interface Props {
  is_rental: boolean;
  disabled: boolean;
  onUpload(records: PickedSheet["records"]): void;
}

/** The button and its dialog. The file stays picked while the page is open. */
export function ThingSpreadsheetUpload({ is_rental, disabled, onUpload }: Props) {
  const [visible, setVisible] = useState(false);
  const [sheet, setSheet] = useState<PickedSheet>();
  const close = () => setVisible(false);
  const upload = () => {
    if (!sheet) return AntMessage("error", "Please select an excel file");
    close();
    onUpload(sheet.records);
  };
  const sample = `/customer-add-excel/${is_rental ? "Rental1" : "NRental"}.xlsx`;
  return (
    <>
      <Button
        id="thing-excel-upload-btn"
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
            fileName={sheet?.name}
            onPick={setSheet}
            sample={{ name: "sample_excel.xlsx", load: () => getStaticFile(sample) }}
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
