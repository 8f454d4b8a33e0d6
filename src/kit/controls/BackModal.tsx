import { useEffect } from "react";
import { Modal, type ModalProps } from "antd";
import { noteQuestion } from "./first-press";
import { WhileOpen } from "./WhileOpen";

/** The control kit's dialog. Back closes it, as Escape does; from one that can't be closed it leads on, and ends the page's work. */
export function BackModal(props: ModalProps) {
  const { open, onCancel } = props;
  useEffect(() => {
    if (open) noteQuestion();
  }, [open]);
  return (
    <>
      {open && <WhileOpen onClose={onCancel} />}
      <Modal {...props} />
    </>
  );
}
