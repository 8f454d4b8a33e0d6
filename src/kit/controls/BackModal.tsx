import { Modal, type ModalProps } from "antd";
import { BackCloses } from "./BackCloses";

/** The control kit's dialog. Back closes it, as Escape does; from one that can't be closed it leads on, and ends the page's work. */
export const BackModal = (props: ModalProps) => (
  <>
    {props.open && props.onCancel && (
      <BackCloses onBack={() => props.onCancel!(new KeyboardEvent("keydown", { key: "Escape" }) as never)} />
    )}
    <Modal {...props} />
  </>
);
