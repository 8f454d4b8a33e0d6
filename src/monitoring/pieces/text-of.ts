/** For tests: what a part of a page says, its texts apart from each other, and without what only decorates. */
export function textOf(part: Element): string {
  const shown = part.cloneNode(true) as Element;
  for (const drawing of shown.querySelectorAll("[aria-hidden]")) drawing.remove();
  return shown.innerHTML.replaceAll(/(<[^>]*>|\s)+/g, " ").trim();
}
