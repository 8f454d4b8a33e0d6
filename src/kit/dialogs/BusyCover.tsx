import { useEffect, useState } from "react";
import { Spin } from "antd";
import { AntModal } from "@/kit/controls/AntModal";
import { HoldsFocus } from "@/kit/feedback/HoldsFocus";
import { useIsSlow } from "@/kit/feedback/use-is-slow";
import "./BusyCover.css";

const takeFocus = (holder: HTMLElement | null) => holder?.focus({ preventScroll: true });

/** Lies over the page while work runs that must not be disturbed. It can't be closed, but lets go of what hangs. */
export function BusyCover({ visible }: { visible: boolean }) {
  const isSlow = useIsSlow();
  // A list of choices stays open if it loses the focus during the press in it.
  const [isPressOver, setPressOver] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setPressOver(true));
    return () => clearTimeout(timer);
  }, []);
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
    >
      {isPressOver && <HoldsFocus ref={takeFocus} />}
      <Spin size="large" />
    </AntModal>
  );
}
