/** A dialog holds the focus by its first control: while it has no other, Tab would lead to the page behind it. */
export const HoldsFocus = () => (
  <button type="button" className="klvr-spoken">
    Please wait...
  </button>
);
