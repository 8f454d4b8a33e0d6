import { useRef } from "react";
import { AntDrawer, type AntDrawerProps } from "./AntDrawer";
import { classes } from "./classes";
import "./BottomDrawer.css";

interface Props extends Omit<AntDrawerProps, "placement" | "closable" | "onClose"> {
  onClose?: () => void;
  /** The grab line doesn't close it: a slip of the finger would cost what was chosen in it. */
  isKept?: boolean;
}

export const blurredMask = { backdropFilter: "blur(20px)", background: "#ffffff50" };

/** A phone's drawer: it comes from the bottom, and a swipe on its grab line closes it. */
export function BottomDrawer({ children, className, height, onClose, isKept, ...drawer }: Props) {
  const closed = useRef(false);
  // One swipe brings many moves, and a press ends with a click: together they close once.
  const closeOnce = () => {
    if (!closed.current && !isKept) onClose?.();
    closed.current = true;
  };
  return (
    <AntDrawer
      maskStyle={blurredMask}
      {...drawer}
      // A phone's keyboard may leave less than that.
      height={typeof height === "number" ? `min(${height}px, var(--screenHeight))` : height}
      placement="bottom"
      closable={false}
      className={classes("klvr-bottom-drawer", height === "auto" && "with-limit", className)}
      onClose={() => onClose?.()}
    >
      <button
        type="button"
        className="mobile-line"
        aria-label="Close"
        disabled={isKept}
        onPointerDown={() => {
          closed.current = false;
        }}
        onPointerMove={(event) => event.buttons && closeOnce()}
        onClick={(event) => {
          // A click by the keyboard has no press before it.
          if (event.detail === 0) closed.current = false;
          closeOnce();
        }}
      />
      {children}
    </AntDrawer>
  );
}
