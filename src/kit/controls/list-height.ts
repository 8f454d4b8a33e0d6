import { useEffect, useState } from "react";

/**
 * On its side, or beside its keyboard, a phone may have less room than a list takes: its last rows would be cut off,
 * or it would cover what is typed. The keyboard comes and goes while the list is open.
 */
export function useListHeight(isOpen: boolean, typed: string, height = 256) {
  const [, measureAgain] = useState({});
  useEffect(() => {
    if (!isOpen) return undefined;
    const measure = () => measureAgain({});
    window.addEventListener("resize", measure);
    return () => window.removeEventListener("resize", measure);
  }, [isOpen]);
  const room = window.innerHeight - 16;
  // A row at least, and that there are more: else there would be nothing to choose from.
  return Math.min(height, typed ? Math.max((room - 48) / 2, 40) : room);
}
