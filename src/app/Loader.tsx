import "./loader.css";

/** Shown until the first page is there. It needs no kit, for the kit may be what is being fetched. */
export function Loader() {
  return (
    <output className="app-loader" aria-label="Loading">
      <span />
    </output>
  );
}
