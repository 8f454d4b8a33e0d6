import type { ModalProps } from "antd";
import { BackModal } from "./BackModal";
import { classes } from "./classes";
import { kitControl } from "./kit-control";

interface Given extends ModalProps {
  visible?: boolean;
  /** "rounded" or "rounded-30px". */
  styleType?: string;
}

const modalClass = (styleType?: string, className?: string) =>
  styleType === "rounded" || styleType === "rounded-30px"
    ? classes(className, styleType)
    : classes("custom-modal", className);

export const AntModal = kitControl(
  BackModal,
  ({ visible, styleType, className, maskStyle, maskClosable, destroyOnClose, ...rest }: Given) => ({
    open: visible,
    destroyOnHidden: destroyOnClose,
    mask: { closable: maskClosable },
    styles: { mask: maskStyle },
    ...rest,
    className: modalClass(styleType, className),
  }),
);
