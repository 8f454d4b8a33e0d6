import type { ReactNode } from "react";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import type { ModalProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { type DialogProps, FieldsDialog } from "./FieldsDialog";

export interface CommonModalProps
  extends DialogProps, Omit<ModalProps, keyof DialogProps | "styles" | "classNames"> {
  modalTitle?: ReactNode;
  hideTitle?: boolean;
  noIcon?: boolean;
  noFooter?: boolean;
  hideOkBtn?: boolean;
}

/** A dialog whose icon, title row and buttons can each be left out; other props reach the modal itself. */
export const CommonModal = ({ icon = <SettingOutlined />, modalTitle = "", ...props }: CommonModalProps) => {
  const { hideTitle, noFooter } = props;
  const onCancel = () => !props.closeLoading && props.onCancel?.();
  return (
    <FieldsDialog
      {...props}
      baseClass={classes("klvr-common-modal", hideTitle && "without-title", noFooter && "without-buttons")}
      icon={!props.noIcon && icon}
      heading={modalTitle}
      onCancel={onCancel}
      modal={{ ...props, onCancel: props.onCancel && onCancel }}
    />
  );
};
