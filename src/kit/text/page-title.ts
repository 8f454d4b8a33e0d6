/** Gives a page a title of its own. Returns the way back, which leaves alone what was set since. */
export function showTitle(title: string): () => void {
  const before = document.title;
  document.title = title;
  const shown = document.title;
  return () => {
    if (document.title === shown) document.title = before;
  };
}
