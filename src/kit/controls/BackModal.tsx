import { Modal, type ModalProps } from "antd";
import { BackCloses } from "./BackCloses";

/** The control kit's dialog. Back closes it, as Escape does; what can't be closed keeps the page in place. */
export const BackModal = (props: ModalProps) => (
  <>
    {props.open && (
      <BackCloses onBack={() => props.onCancel?.(new KeyboardEvent("keydown", { key: "Escape" }) as never)} />
    )}
    <Modal {...props} />
  </>
);
