import type { Ref } from "react";

/** A dialog holds the focus by its first control: while it has no other, Tab would lead to the page behind it. */
export const HoldsFocus = ({ ref }: { ref?: Ref<HTMLButtonElement> }) => (
  <button ref={ref} type="button" className="klvr-spoken">
    Please wait...
  </button>
);
