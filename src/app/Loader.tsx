import "./loader.css";

/** Shown until the first page is there. It needs no kit, for the kit may be what is being fetched. */
export function Loader() {
  return (
    <div className="app-loader" role="status" aria-label="Loading">
      <span />
    </div>
  );
}
