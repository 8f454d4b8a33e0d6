import { useState } from "react";
import { Spin } from "antd";
import { AntModal } from "@/kit/controls/AntModal";
import { HoldsFocus } from "@/kit/feedback/HoldsFocus";
import { useIsSlow } from "@/kit/feedback/use-is-slow";
import "./BusyCover.css";

/** Lies over the page while work runs that must not be disturbed. It can't be closed, but lets go of what hangs. */
export function BusyCover({ visible }: { visible: boolean }) {
  const isSlow = useIsSlow();
  // A list of choices that has just been pressed doesn't close if it loses the focus at once.
  const [isOpen, setOpen] = useState(false);
  return (
    <AntModal
      visible={visible && !isSlow}
      className="busy-cover"
      width={240}
      centered
      closable={false}
      maskClosable={false}
      keyboard={false}
      footer={null}
      title="Please wait..."
      afterOpenChange={setOpen}
    >
      {isOpen && <HoldsFocus />}
      <Spin size="large" />
    </AntModal>
  );
}
