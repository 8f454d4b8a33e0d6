import { useIsSlow } from "@/kit/feedback/use-is-slow";
import "./loader.css";

/** Shown until the first page is there. It needs no kit, for the kit may be what is being fetched. */
export function Loader() {
  const isSlow = useIsSlow();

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
