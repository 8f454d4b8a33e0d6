import { sortBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { matches } from "@/data/searching";

/** The rows whose name holds the text, by name. */
export const rowsFound = <Row extends { name: string }>(rows: Row[] | undefined, text: string): Row[] =>
  sortBy(listOf(rows).filter(({ name }) => matches(name, text)) as Row[], ["name"]);
