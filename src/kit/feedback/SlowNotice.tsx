import { useEffect, useState } from "react";
import "./SlowNotice.css";

/** Requests have no time limit: what is being fetched may still come. */
const PATIENCE = 20_000;

/** Stands in a loader, and has nothing to say until the wait gets long. */
export function SlowNotice() {
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);

  if (!isSlow) return null;
  return (
    <span className="klvr-slow-notice" role="alert">
      This takes longer than usual.
    </span>
  );
}
