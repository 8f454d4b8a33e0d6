import { type ReactNode, useLayoutEffect, useRef } from "react";
import { HoldsFocus } from "./HoldsFocus";
import "./HeldFields.css";

interface Props {
  /** From `Sending`. Where a save hangs, the fields open again. */
  isHeld?: boolean;
  children: ReactNode;
}

/** Fields that wait while they are sent: what is typed meanwhile would be lost under a "saved". */
export function HeldFields({ isHeld, children }: Props) {
  const fields = useRef<HTMLDivElement>(null);
  const left = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const focused = document.activeElement;
    if (isHeld && focused instanceof HTMLElement && fields.current?.contains(focused)) {
      left.current = focused;
      // An iPhone leaves the focus in a field when a button is pressed. Tab still leads on from here.
      focused.blur();
    } else if (!isHeld) {
      // Whoever has gone on to a button stays there.
      if (focused === document.body) left.current?.focus({ preventScroll: true });
      left.current = null;
    }
  }, [isHeld]);
  return (
    <>
      {isHeld && <HoldsFocus />}
      <div ref={fields} className="held-fields" inert={isHeld}>
        {children}
      </div>
    </>
  );
}
