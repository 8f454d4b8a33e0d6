import type { ComponentProps, ReactNode } from "react";
import EditOutlined from "@ant-design/icons/EditOutlined";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import "./editor.css";

interface Props extends Omit<ComponentProps<typeof ActionDialog>, "children"> {
  /** A stray press of Escape must not drop what was typed. */
  isChanged: boolean;
  children: ReactNode;
}

/** Its fields scroll between the title and the buttons. */
export const EditDialog = ({ isChanged, okText = "Save Changes", children, ...dialog }: Props) => (
  <ActionDialog
    icon={<EditOutlined />}
    className="customer-edit-dialog"
    modal={{ width: 820, keyboard: !isChanged }}
    okText={okText}
    cancelText="Close"
    {...dialog}
  >
    <div className="customer-edit-body">{children}</div>
  </ActionDialog>
);
