import { Modal, type ModalProps } from "antd";
import { WhileOpen } from "./WhileOpen";

/** The control kit's dialog. Back closes it, as Escape does; from one that can't be closed it leads on, and ends the page's work. */
export const BackModal = (props: ModalProps) => (
  <>
    {props.open && <WhileOpen onClose={props.onCancel} />}
    <Modal {...props} />
  </>
);
