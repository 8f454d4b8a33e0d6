/** The pages that gave themselves a title, the innermost last. */
const pages: string[][] = [];
let portalTitle = "";

/** Gives a page a title of its own. Returns the way back, which leaves alone what was set since. */
export function showTitle(title: string): () => void {
  if (pages.length === 0) portalTitle = document.title;
  document.title = title;
  const page = [document.title];
  pages.push(page);
  return () => {
    const isShown = pages.at(-1) === page && document.title === page[0];
    // A page around others goes before them.
    pages.splice(pages.indexOf(page), 1);
    if (isShown) document.title = pages.at(-1)?.[0] ?? portalTitle;
  };
}
