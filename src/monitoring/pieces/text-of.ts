/** Without what only decorates. */
function shownIn(part: Element): string {
  const shown = part.cloneNode(true) as Element;
  for (const drawing of shown.querySelectorAll("[aria-hidden]")) drawing.remove();
  return shown.innerHTML;
}

const plain = (html: string) => html.replaceAll(/(<[^>]*>|\s)+/g, " ").trim();

/** For tests: what a part of a page says, its texts apart from each other. */
export const textOf = (part: Element) => plain(shownIn(part));

/** The same line by line, whatever a line is made of. A name and its value are one. */
export const linesOf = (part: Element) =>
  shownIn(part)
    .split(/<(?:dt|\/?(?:div|dl|fig\w+|footer|h\d|header|li|nav|output|p|section|ul))\b[^>]*>/)
    .map(plain)
    .filter(Boolean);

/**
 * What a part says of each of these, whatever else it has and in whatever order: "Runhour" is "02 : 30 Hrs". Below a
 * heading that is its next line.
 */
export function saidOf(part: Element, names: readonly string[]): Record<string, string> {
  const lines = linesOf(part);
  const said = names.flatMap((name) => {
    const place = lines.findIndex((line) => `${line} `.startsWith(`${name} `));
    return place < 0 ? [] : [[name, lines[place]!.slice(name.length + 1) || (lines[place + 1] ?? "")]];
  });
  return Object.fromEntries(said);
}
