const bad = /[#<>%&*?{}/$+!`|=:@]/;
const edges = /^[^a-z\d]+|[^a-z\d]+$/gi;

/** A name such as "Faults - 12/01/2024, 10:30.pdf" without the characters that people trip over in names of files. */
export function sanitizeFileName(name: string, replacement = "_"): string {
  const mark = replacement || "_";
  const dot = name.lastIndexOf(".");
  let base = "";
  for (const character of name.slice(0, dot)) {
    if (!bad.test(character)) base += character;
    else if (base && !base.endsWith(mark)) base += mark;
  }
  // A name in another script has neither Latin letters nor digits to begin and end with.
  return `${base.replace(edges, "") || base || "Report"}.${name.slice(dot + 1)}`;
}

/** The name of a report's file; "xls" stands for the newer format, too. */
export const getReportFileName = (name: string, format: string) =>
  `${name}.${format === "xls" ? "xlsx" : format}`;
