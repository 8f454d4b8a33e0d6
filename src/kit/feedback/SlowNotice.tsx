import type { ReactNode } from "react";
import { useIsSlow } from "./use-is-slow";
import "./SlowNotice.css";

/** Stands in a loader, and has nothing to say until the wait gets long. The children offer a way out. */
export function SlowNotice({ children }: { children?: ReactNode }) {
  const isSlow = useIsSlow();

  if (!isSlow) return null;
  return (
    <span className="klvr-slow-notice" role="alert">
      This takes longer than usual.
      {children}
    </span>
  );
}
