import { useEffect, useState } from "react";

/** Requests have no time limit: what is being fetched may still come. */
export const PATIENCE = 20_000;

/** Whether a loader has been shown for long. Nobody is left with a spinner that may turn for ever. */
export function useIsSlow(): boolean {
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);
  return isSlow;
}
