import { remember } from "@/data/remember";
import { forSearch } from "@/data/searching";
import type { ChosenPeriod, TimeRange } from "@/data/time";
import type { Kind } from "./kinds";
import type { InventoryRow } from "./rows";

/** Whether the status filter lets a row pass; it only ever stops products. */
type IsListed = (row: InventoryRow) => boolean;

interface SearchType {
  key: string;
  label: string;
  textsOf(row: InventoryRow, isListed: IsListed): string[];
}

const numbersOf = (rows: InventoryRow[]) => rows.map(({ sl_no }) => sl_no);

/** The numbers of what holds a part, and of what holds that. */
function getParentEntity({ holder }: InventoryRow, isListed: IsListed): string {
  if (!holder || !isListed(holder)) return "";
  const outer = holder.holder?.type === "product" ? getParentEntity(holder, isListed) : "";
  return `${holder.sl_no} ${outer}`;
}

const partsOfComposite = ({ circuits, sensors }: InventoryRow) => numbersOf([...circuits, ...sensors]);

function partsOfProduct({ composite_items, circuits }: InventoryRow): string[] {
  if (composite_items.length === 0) return numbersOf(circuits);
  return composite_items.flatMap((part) =>
    numbersOf([part, ...(part.circuits.length > 0 ? part.circuits : part.sensors)]),
  );
}

const name = (row: InventoryRow) => [row.name];
const number = (row: InventoryRow) => [row.sl_no];
const ofPart = (row: InventoryRow, isListed: IsListed) => [
  row.name,
  row.sl_no,
  getParentEntity(row, isListed),
];

/** What each tab can be searched by; "all" comes first. */
export const searchTypes: Record<Kind, [all: SearchType, ...others: SearchType[]]> = {
  circuit: [
    { key: "all", label: "All", textsOf: ofPart },
    { key: "ckt_no", label: "Circuit No.", textsOf: number },
    { key: "ckt_name", label: "Circuit Name", textsOf: name },
  ],
  composite: [
    {
      key: "all",
      label: "All",
      textsOf: (row, isListed) => [...ofPart(row, isListed), ...partsOfComposite(row)],
    },
    { key: "qr", label: "QR code", textsOf: (row) => [row.sl_no, ...partsOfComposite(row)] },
    { key: "ci_name", label: "Composite Name", textsOf: name },
  ],
  product: [
    {
      key: "all",
      label: "All",
      textsOf: (row) => [row.name, row.model, row.sl_no, row.customer_name, ...partsOfProduct(row)],
    },
    { key: "qr", label: "QR code", textsOf: (row) => [row.sl_no, ...partsOfProduct(row)] },
    { key: "pro_name", label: "Product Name", textsOf: (row) => [row.name, row.model] },
    { key: "cust_name", label: "Customer Name", textsOf: (row) => [row.customer_name] },
  ],
  sensor: [
    { key: "all", label: "All", textsOf: ofPart },
    { key: "sl_no", label: "Serial No.", textsOf: number },
    { key: "sensor_name", label: "Sensor Name", textsOf: name },
  ],
};

export const searchTypeOf = (kind: Kind, key: string) =>
  searchTypes[kind].find((type) => type.key === key) ?? searchTypes[kind][0];

export interface Narrowing {
  /** Status codes of products; none for all. */
  filter: readonly number[];
  /** Of the production dates. */
  period?: ChosenPeriod;
  /** What that means today, both ends included. Picked days are those that the list names: the factory's. */
  window?: TimeRange;
}

const listedBy =
  ({ filter }: Narrowing): IsListed =>
  ({ type, all_data: { status } }) =>
    type !== "product" || filter.length === 0 || filter.some((code) => code === status);

/** Finds a tab's rows. A keystroke costs one pass over texts that were put together for the first. */
export function rowFinder() {
  const narrowed = remember((rows: InventoryRow[], narrowing: Narrowing) => {
    const { window } = narrowing;
    const listed = rows.filter(listedBy(narrowing));
    return window
      ? listed.filter(({ timestamp }) => timestamp >= window[0] && timestamp <= window[1])
      : listed;
  });
  // Nobody can type a line break, so no search runs from one text into the next.
  const textsOf = remember((rows: InventoryRow[], narrowing: Narrowing, type: SearchType) => {
    const isListed = listedBy(narrowing);
    return rows.map((row) => forSearch(type.textsOf(row, isListed).join("\n")));
  });
  return remember((all: InventoryRow[], narrowing: Narrowing, type: SearchType, search: string) => {
    const rows = narrowed(all, narrowing);
    const sought = forSearch(search);
    if (!sought) return rows;
    const texts = textsOf(rows, narrowing, type);
    return rows.filter((_, index) => texts[index]!.includes(sought));
  });
}
