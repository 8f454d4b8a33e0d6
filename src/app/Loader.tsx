import { useEffect, useState } from "react";
import "./loader.css";

/** Nobody is left with a spinner that may turn for ever. What is being fetched may still come. */
const PATIENCE = 20_000;

/** Shown until the first page is there. It needs no kit, for the kit may be what is being fetched. */
export function Loader() {
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);

  return (
    <div className="app-loader">
      <output aria-label="Loading" />
      {isSlow && (
        <p role="alert">
          This takes longer than usual.
          <button type="button" className="klvr-button-link" onClick={() => globalThis.location.reload()}>
            Try again
          </button>
        </p>
      )}
    </div>
  );
}
