/**
 * A phone's browser loads a page anew that is pulled down, and asks nobody. Whoever swipes back up to a form's first
 * field easily swipes once too often, so the page can't be pulled while something typed stands there. And whoever pulls
 * at a map wants to move it.
 */
export function heedPulls() {
  // A mark goes when its field goes.
  window.addEventListener("input", ({ target }) => (target as Element).setAttribute("data-typed", ""), true);
  const onTouch = ({ target }: TouchEvent) => {
    // Tabs and check boxes report input, too, and always have a value. They aren't "read-write".
    const typed = document.querySelectorAll<HTMLInputElement>("[data-typed]:read-write");
    const isTyped = [...typed].some(({ value }) => value);
    const isOnMap = (target as Element).closest(".klvr-map") !== null;
    // Sideways, some browsers go back.
    document.documentElement.style.overscrollBehavior = isTyped || isOnMap ? "contain" : "";
  };
  window.addEventListener("touchstart", onTouch, { capture: true, passive: true });
}
