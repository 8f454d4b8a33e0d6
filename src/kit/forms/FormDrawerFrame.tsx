import { useContext, useLayoutEffect } from "react";
import { isPhone } from "@/data/screen";
import { AntDrawer, type AntDrawerProps } from "@/kit/controls/AntDrawer";
import { noteQuestion } from "@/kit/controls/first-press";
import { TakesPlace } from "@/kit/controls/WhileOpen";
import "./FormDrawer.css";

const still = { motionAppear: false };
const SAVE_BUTTON = ".form-drawer .ant-drawer-footer .ant-btn-primary";

export interface FrameProps extends Pick<
  AntDrawerProps,
  "title" | "footer" | "children" | "afterVisibleChange"
> {
  /** On wide screens. */
  width?: number;
  /** A cross in the corner, besides the button. */
  closable?: boolean;
  onClose(): void;
}

/**
 * The place of a form at the side of a page. Neither Escape nor a press beside it closes it: that would cost
 * what was typed.
 */
export function FormDrawerFrame({ width = 520, closable = false, children, ...frame }: FrameProps) {
  const former = useContext(TakesPlace);
  const motion = former && { motion: still, maskMotion: still };
  useLayoutEffect(() => {
    // That is where the loader had "Cancel": whoever was about to press it must save nothing.
    if (former) noteQuestion(SAVE_BUTTON);
  }, [former]);
  return (
    <AntDrawer
      {...frame}
      {...motion}
      visible
      className="form-drawer"
      width={isPhone() ? "100%" : Math.min(width, window.innerWidth)}
      closable={closable}
      maskClosable={false}
      keyboard={false}
    >
      {/* What the form itself opens slides in. */}
      <TakesPlace value={null}>{children}</TakesPlace>
    </AntDrawer>
  );
}
