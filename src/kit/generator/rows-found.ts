import { sortBy } from "es-toolkit";
import { listOf } from "@/data/lenient";

/** The rows whose name holds the text, in whatever case, by name. */
export const rowsFound = <Row extends { name: string }>(rows: Row[] | undefined, text: string): Row[] =>
  sortBy(listOf(rows).filter(({ name }) => name.toLowerCase().includes(text.toLowerCase())) as Row[], [
    "name",
  ]);
