import type { ReactNode } from "react";
import EditOutlined from "@ant-design/icons/EditOutlined";
import { CommonModal } from "@/kit/dialogs/CommonModal";
import "./editor.css";

interface Props {
  title: string;
  okText?: string;
  okDisabled: boolean;
  isSaving: boolean;
  /** A stray press of Escape must not drop what was typed. */
  isChanged: boolean;
  /** Stays in sight until the next attempt: the answer to the last one was lost. */
  doubt?: string;
  onOk(): void;
  onClose(): void;
  children: ReactNode;
}

/** Its fields scroll between the title and the buttons. */
export const EditDialog = ({
  title,
  okText = "Save Changes",
  isSaving,
  isChanged,
  doubt,
  onClose,
  children,
  ...ok
}: Props) => (
  <CommonModal
    isVisible
    icon={<EditOutlined />}
    modalTitle={title}
    custom_body_className="customer-edit-dialog"
    width={820}
    mask={{ closable: false }}
    keyboard={!isChanged}
    okTitle={okText}
    closeLoading={isSaving}
    onCancel={onClose}
    customBody={
      <>
        <div className="customer-edit-body">{children}</div>
        {doubt && (
          <p className="customer-edit-doubt" role="alert">
            {doubt}
          </p>
        )}
      </>
    }
    {...ok}
  />
);
