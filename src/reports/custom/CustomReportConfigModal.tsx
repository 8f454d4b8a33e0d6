import type { ReactNode } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntModal } from "@/kit/controls/AntModal";

interface Props {
  visible: boolean;
  isComplete: boolean;
  onOk(): void;
  onCancel(): void;
  /** The form. */
  children: ReactNode;
}

export const CustomReportConfigModal = ({ visible, isComplete, onOk, onCancel, children }: Props) => (
  <AntModal
    visible={visible}
    title="Report Configuration"
    className="custom-report-modal"
    width={1280}
    centered
    onCancel={() => onCancel()}
    footer={
      <div className="custom-report-buttons">
        <AntButton onClick={() => onCancel()}>Cancel</AntButton>
        <AntButton type="primary" disabled={!isComplete} onClick={() => onOk()}>
          Ok
        </AntButton>
      </div>
    }
  >
    {children}
  </AntModal>
);
