import type { ComponentProps } from "react";
import EditOutlined from "@ant-design/icons/EditOutlined";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import "./editor.css";

interface Props extends ComponentProps<typeof ActionDialog> {
  /** A stray press of Escape must not drop what was typed. */
  isChanged: boolean;
}

/** Its fields scroll between the title and the buttons. */
export const EditDialog = ({ isChanged, okText = "Save Changes", children, ...dialog }: Props) => (
  <ActionDialog
    icon={<EditOutlined />}
    className="customer-edit-dialog"
    modal={{ width: 820, mask: { closable: false }, keyboard: !isChanged }}
    okText={okText}
    cancelText="Close"
    {...dialog}
  >
    <div className="customer-edit-body">{children}</div>
  </ActionDialog>
);
