import type { ReactNode } from "react";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import type { ModalProps } from "antd";
import { DialogFrame, type DialogProps } from "./DialogFrame";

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
  const onCancel = () => !props.closeLoading && props.onCancel?.();
  return (
    <DialogFrame
      {...props}
      baseClass="klvr-common-modal"
      icon={!props.noIcon && icon}
      heading={props.title || props.hideTitle ? undefined : modalTitle}
      onCancel={onCancel}
      modal={{ ...props, onCancel: props.onCancel && onCancel }}
    />
  );
};
