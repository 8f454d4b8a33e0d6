import type { ReactNode } from "react";
import LockOutlined from "@ant-design/icons/LockOutlined";
import type { ModalProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { type DialogProps, FieldsDialog } from "./FieldsDialog";

export interface AntPasswordModalProps extends DialogProps {
  title?: ReactNode;
  hideDivider?: boolean;
  showCloseIcon?: boolean;
  /** The close cross, a click beside the dialog, or Escape. */
  onClose?: () => void;
  wrapClassName?: string;
  getContainer?: ModalProps["getContainer"];
}

/** Asks for the user's password, or shows a body of the page's own, between an icon and two buttons. */
export const AntPasswordModal = ({
  title = "",
  hideDivider,
  showCloseIcon,
  onClose,
  wrapClassName,
  getContainer,
  ...dialog
}: AntPasswordModalProps) => (
  <FieldsDialog
    icon={<LockOutlined />}
    {...dialog}
    baseClass={classes("password-modal", hideDivider && "without-divider")}
    heading={title}
    modal={{
      closable: Boolean(showCloseIcon),
      onCancel: () => onClose?.(),
      afterClose: dialog.afterClose,
      wrapClassName,
      getContainer,
    }}
  />
);
