import { createContext, useContext, useEffect, useState } from "react";
import { isPhone } from "@/data/screen";
import { AntDrawer, type AntDrawerProps } from "@/kit/controls/AntDrawer";
import "./FormDrawer.css";

/** For a drawer that takes the place of one that has already slid in: what had the focus before that. */
export const TakesPlace = createContext<Element | null>(null);
const still = { motionAppear: false };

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
  const [opener] = useState(() => former ?? document.activeElement);
  // The drawer is taken away while it is open, and gives nothing back by itself.
  useEffect(
    () => () =>
      void setTimeout(() => {
        const isFree = document.activeElement === document.body;
        if (isFree && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
      }),
    [opener],
  );
  const motion = former && { motion: still, maskMotion: still };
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
