import { createContext, useContext, useEffect, useState } from "react";
import { BackCloses } from "./BackCloses";

/** For what takes the place of a drawer that is open already: what had the focus before that. */
export const TakesPlace = createContext<Element | null>(null);

interface Props {
  /** What the control kit's piece calls for Escape. */
  onClose?(event: never): void;
}

/** Stands beside a dialog or a drawer as long as that is open: Back closes it, and then the keyboard goes on where it was. */
export function WhileOpen({ onClose }: Props) {
  const former = useContext(TakesPlace);
  const [opener] = useState(() => former ?? document.activeElement);
  // The control kit gives nothing back where its piece is taken away while it is open.
  useEffect(
    () => () =>
      void setTimeout(() => {
        const isFree = document.activeElement === document.body;
        if (isFree && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
      }),
    [opener],
  );
  return (
    onClose && <BackCloses onBack={() => onClose(new KeyboardEvent("keydown", { key: "Escape" }) as never)} />
  );
}
