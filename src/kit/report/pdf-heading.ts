/** A column's title as its table has room for it: the more columns, the shorter; the unit on a line of its own. */
export function pdfHeading(title: string, columnCount: number, breaksLongTitles = false): string {
  const [name = "", unit] = title.split(" (");
  const lines = [];
  const short = name.length > 12 ? `${name.slice(0, 12)}..` : name;
  if (columnCount > 4 && columnCount < 8) lines.push(short);
  else if (columnCount >= 8 && breaksLongTitles && name.length > 7)
    lines.push(name.slice(0, 7), short.slice(7));
  else lines.push(name);
  if (unit) lines.push(`(${unit}`);
  return lines.join("\n");
}

/** The headings of all columns. Titles that would read the same when shortened stay whole. */
export function pdfHeadings(titles: readonly string[], breaksLongTitles = false): string[] {
  const short = titles.map((title) => pdfHeading(title, titles.length, breaksLongTitles));
  return titles.map((title, place) =>
    short.some((other, at) => other === short[place] && titles[at] !== title) ? title : short[place]!,
  );
}
