import { Loading } from "@/kit/feedback/Loading";

/** The page loader where code may be what is awaited: if that hangs, only a new start fetches it once more. */
export const PageLoader = ({ show_logo }: { show_logo?: boolean }) => (
  <div className="page-loader">
    <Loading show_logo={show_logo}>
      <button type="button" className="klvr-button-link" onClick={() => globalThis.location.reload()}>
        Try again
      </button>
    </Loading>
  </div>
);
