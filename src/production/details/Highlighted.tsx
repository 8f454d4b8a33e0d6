import { escapeRegExp } from "es-toolkit";

/** A number in which the search text stands out. */
export function Highlighted({ text, search }: { text: string; search: string }) {
  if (!search.trim()) return text;
  return text.split(new RegExp(`(${escapeRegExp(search.trim())})`, "i")).map((piece, index) =>
    index % 2 === 0 ? (
      piece
    ) : (
      // Pieces of a text have nothing but their place.
      // oxlint-disable-next-line react/no-array-index-key
      <mark key={index} className="highlighter-background-color">
        {piece}
      </mark>
    ),
  );
}
