import { createContext, useContext } from "react";
import { isPhone } from "@/data/screen";
import { AntDrawer, type AntDrawerProps } from "@/kit/controls/AntDrawer";
import "./FormDrawer.css";

/** Whether the drawer takes the place of one that has already slid in. */
export const TakesPlace = createContext(false);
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

/** The place of a form at the side of a page. A press beside it closes nothing: it would cost what was typed. */
export function FormDrawerFrame({ width = 520, closable = false, children, ...frame }: FrameProps) {
  const motion = useContext(TakesPlace) && { motion: still, maskMotion: still };
  return (
    <AntDrawer
      {...frame}
      {...motion}
      visible
      className="form-drawer"
      width={isPhone() ? "100%" : Math.min(width, window.innerWidth)}
      closable={closable}
      maskClosable={false}
      keyboard={closable}
    >
      {/* What the form itself opens slides in. */}
      <TakesPlace value={false}>{children}</TakesPlace>
    </AntDrawer>
  );
}
