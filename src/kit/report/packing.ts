import { chunk } from "es-toolkit";
import { nextTurn } from "@/data/backyard/next-turn";
import { userZone } from "@/data/time";
import type { Cell } from "@/kit/files/cell";
import type { BlockData, ReportBlock, ReportDescriptor, ReportRecord, TableBlock } from "./description";
import { shapeBlock, type ShapedBlock } from "./shape-report";
import { leavesOf } from "./tables";

/**
 * A description on its way to a worker. Handing over tens of thousands of rows at once would
 * hold the screen while they are copied; their text is made in turns, and is far quicker to copy.
 */
export interface PackedReport {
  /** JSON of the description's rows, each block beside its data, in pieces. */
  texts: string[];
  zone?: string;
}

/** Few, since `Backyard` sends a list some hundred items at a time, however big they are. */
const ROWS_AT_ONCE = 40;
/** Milliseconds of work after which the screen gets its turn. */
const TURN = 8;

/** The names of the fields would be half of a table's text, so a row travels as its cells. A missing one is `[]`. */
type PackedRow = (Cell | never[])[];

const fieldsOf = (block: TableBlock) => leavesOf(block.props.columns).map(({ dataIndex }) => dataIndex);

function* listOf<Item>(items: readonly Item[], piecesOf: (item: Item, place: number) => Iterable<string>) {
  yield "[";
  for (const [place, item] of items.entries()) {
    if (place > 0) yield ",";
    yield* piecesOf(item, place);
  }
  yield "]";
}

function piecesOfBlock(block: ReportBlock, data: BlockData | undefined): Iterable<string> {
  // Writers get pictures of charts, not their points.
  if (block.compo !== "Table") return [JSON.stringify(block.compo === "Graph" ? {} : (data ?? null))];
  const fields = fieldsOf(block);
  const cellsOf = (row: ReportRecord): PackedRow =>
    fields.map((field) => (row[field] === undefined ? [] : row[field]));
  return listOf(chunk((data ?? []) as ReportRecord[], ROWS_AT_ONCE), (rows) => [
    JSON.stringify(rows.map(cellsOf)).slice(1, -1),
  ]);
}

function recordsOf(block: TableBlock, rows: PackedRow[]): ReportRecord[] {
  const fields = fieldsOf(block);
  return rows.map((cells) => {
    const record: ReportRecord = {};
    cells.forEach((cell, place) => {
      if (!Array.isArray(cell)) record[fields[place]!] = cell;
    });
    return record;
  });
}

export async function pack({ conf, data, zone }: ReportDescriptor): Promise<PackedReport> {
  const pieces = listOf(conf, ({ child }, row) =>
    listOf(child, (block, place) =>
      listOf([[JSON.stringify(block)], piecesOfBlock(block, data[row]?.[place])], (ofHalf) => ofHalf),
    ),
  );
  const texts: string[] = [];
  let began = performance.now();
  for (const piece of pieces) {
    texts.push(piece);
    if (performance.now() - began < TURN) continue;
    await nextTurn();
    began = performance.now();
  }
  return { texts, zone };
}

/** The blocks of a packed report from top to bottom, ready to be written. */
export function unpack({ texts, zone = userZone() }: PackedReport): ShapedBlock[] {
  const blocks = (JSON.parse(texts.join("")) as [ReportBlock, unknown][][]).flat();
  return blocks.map(([block, data]) =>
    shapeBlock(block, block.compo === "Table" ? recordsOf(block, data as PackedRow[]) : data, zone),
  );
}
