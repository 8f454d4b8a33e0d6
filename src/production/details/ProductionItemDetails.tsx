import { compact } from "es-toolkit";
import { type Fact, Facts } from "@/kit/text/Facts";
import { FormattedText } from "@/kit/text/FormattedText";
import { Highlighted } from "./Highlighted";
import { ItemDrawer } from "../items/ItemDrawer";
import { isModelBased, itemKinds } from "../items/kinds";
import type { ProductionLookups } from "../items/lookups";
import { QcTag } from "../items/QcTag";
import { type InventoryRow, productionTime, productStateOf, type Stock } from "../items/rows";
import { type Block, cardLinesOf, type Line, line, sectionsOf } from "./sections";

interface Props {
  row: InventoryRow;
  stock: Stock;
  lookups: ProductionLookups;
  search: string;
  onClose(): void;
}

const factOf = ({ label, values, isSerial }: Line, search: string): Fact => [
  label,
  <span key={label} className="production-values">
    <Highlighted text={values.join("\n")} search={isSerial ? search : ""} />
  </span>,
];

function headOf({ type, all_data, sl_no, holder, timestamp, ...row }: InventoryRow): Line[] {
  const own = {
    product: [
      isModelBased(all_data.type_id) && line("Model :", row.model),
      line("Customer :", row.customer_name || "-"),
      line("Status :", productStateOf(all_data.status)?.title ?? "-"),
      ...cardLinesOf(all_data),
    ],
    circuit: [line("IMEI No : ", all_data.imei_no || "NA"), line("Version : ", row.version)],
    composite: [],
    sensor: [],
  };
  return compact([
    { ...line(`${itemKinds[type].numberName} :`, sl_no), isSerial: true },
    line("Production Date :", productionTime(timestamp)),
    ...own[type],
    holder && { ...line("Fitted Into :", `${holder.name} (${holder.sl_no})`), isSerial: true },
  ]);
}

const CalibrationTable = ({ head, rows }: NonNullable<Block["table"]>) => (
  <table className="production-calibration">
    <thead>
      <tr>
        {head.map((name) => (
          <th key={name} scope="col">
            <FormattedText text={name} />
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {rows.map(([gas, ...values]) => (
        <tr key={gas}>
          <th scope="row">
            <FormattedText text={gas} />
          </th>
          {values.map((value, column) => (
            <td key={head[column + 1]}>{value}</td>
          ))}
        </tr>
      ))}
      {rows.length === 0 && (
        <tr>
          <td colSpan={head.length}>No Product Found!</td>
        </tr>
      )}
    </tbody>
  </table>
);

function BlockView({ block, search, isPart }: { block: Block; search: string; isPart?: boolean }) {
  const { title, lines, table, parts } = block;
  const Heading = isPart ? "h4" : "h3";
  const facts = lines.length > 0 && <Facts facts={lines.map((one) => factOf(one, search))} />;
  if (title === undefined) return facts;
  return (
    <section className={isPart ? "production-part" : "production-section"}>
      {title && <Heading>{title}</Heading>}
      {facts}
      {table && <CalibrationTable {...table} />}
      {parts?.map((part, place) => (
        <BlockView key={place} block={part} search={search} isPart />
      ))}
    </section>
  );
}

/** One item and all that it is built from. It asks the platform for nothing. */
export const ProductionItemDetails = ({ row, stock, lookups, search, onClose }: Props) => (
  <ItemDrawer row={row} onClose={onClose}>
    {/* Nothing in here can be pressed, and the keyboard has to be able to scroll it all the same. */}
    {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex */}
    <div className="production-details" tabIndex={0}>
      <Facts
        facts={[
          ...headOf(row).map((one) => factOf(one, search)),
          row.type !== "sensor" && ["QC :", <QcTag key="qc" status={row.all_data.qc_test_status ?? 0} />],
        ]}
      />
      {sectionsOf(row, lookups, stock.sensor).map((block) => (
        <BlockView key={block.title} block={block} search={search} />
      ))}
    </div>
  </ItemDrawer>
);
