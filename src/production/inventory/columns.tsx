import type { ReactNode } from "react";
import { compact } from "es-toolkit";
import type { ListColumn } from "@/kit/lists/list-columns";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import { itemKinds, type Kind } from "../items/kinds";
import type { ProductionLookups } from "../items/lookups";
import { QcTag } from "../items/QcTag";
import { componentsOf, type InventoryRow, productionTime, productStateOf } from "../items/rows";
import { qcStateOf, showTestStatus, type StatusCheck } from "./changes";
import { itemActionsOf, qcActionsOf, type RowAction, RowActions } from "./RowActions";

/** What the cells need of the page. */
export interface RowContext {
  kind: Kind;
  lookups: ProductionLookups;
  running: readonly string[];
  /** By the product's id. */
  checks: Readonly<Record<number, StatusCheck | undefined>>;
  onOpen(row: InventoryRow): void;
  onAction(action: RowAction, row: InventoryRow): void;
}

type Column = ListColumn<InventoryRow> & { title: string };

const text = (key: string, title: string, textOf: (row: InventoryRow) => string): Column => ({
  key,
  title,
  render: (row) => textOf(row) || "-",
  sortBy: textOf,
});

const holder = text("holder", "Fitted Into", (row) => row.holder?.sl_no ?? "");

const date: Column = {
  key: "dop",
  title: "Production Date",
  width: 170,
  render: ({ timestamp }) => productionTime(timestamp),
  sortBy: ({ timestamp }) => timestamp || undefined,
};

const status: Column = {
  key: "status",
  title: "Status",
  width: 90,
  render: ({ all_data }) => {
    const title = productStateOf(all_data.status)?.title;
    return title ? <StateTag tone={title === "Active" ? "good" : "neutral"}>{title}</StateTag> : "-";
  },
};

/** What a row says of its item: columns of the table, facts of a card. */
function factColumns({ kind, lookups }: RowContext): Column[] {
  const components = ({ all_data }: InventoryRow) =>
    componentsOf(all_data)
      .map((key) => lookups.componentNames.get(key) ?? key)
      .join(", ");
  const own = {
    circuit: [
      text("version", "Version", (row) => row.version),
      text("imei", "IMEI", (row) => String(row.all_data.imei_no || "NA")),
      holder,
    ],
    composite: [text("components", "Components", components), holder],
    product: [text("customer", "Customer", (row) => row.customer_name), status],
    sensor: [holder],
  };
  return [...own[kind], date];
}

function QcState({ row, checks }: { row: InventoryRow; checks: RowContext["checks"] }) {
  const check = row.type === "product" && checks[row.id];
  return (
    <div className="production-qc-state">
      <QcTag status={row.all_data.qc_test_status ?? 0} />
      <span>{row.auto}% tested</span>
      {check && check.qc_state === qcStateOf(row.all_data) && (
        <button type="button" className="klvr-button-link" onClick={() => showTestStatus(row, check)}>
          {check.test}
        </button>
      )}
    </div>
  );
}

const nameOf = ({ name, model }: InventoryRow) => compact([name, model]).join(" · ");

export function columnsOf(context: RowContext): ListColumn<InventoryRow>[] {
  const { kind, running, checks, onOpen, onAction } = context;
  const actions = (title: string, width: number, actionsOf: typeof itemActionsOf): Column => ({
    key: title,
    title,
    width,
    render: (row) => <RowActions row={row} actions={actionsOf(row)} running={running} onAction={onAction} />,
  });
  return compact<Column | false>([
    {
      key: "number",
      title: itemKinds[kind].numberName,
      render: (row) => (
        <button type="button" className="klvr-button-link production-number" onClick={() => onOpen(row)}>
          {row.sl_no || "-"}
        </button>
      ),
      sortBy: ({ sl_no }) => sl_no,
    },
    {
      ...text("name", "Name", nameOf),
      render: ({ name, model }) => (
        <>
          {name}
          <small className="production-model">{model}</small>
        </>
      ),
    },
    ...factColumns(context),
    kind !== "sensor" && {
      key: "qc",
      title: "QC",
      width: 170,
      render: (row) => <QcState row={row} checks={checks} />,
      sortBy: ({ auto }) => auto,
    },
    kind === "product" && actions("QC Actions", 136, qcActionsOf),
    actions("Actions", kind === "sensor" ? 96 : 176, itemActionsOf),
  ]);
}

export function cardOf(context: RowContext): (row: InventoryRow) => ReactNode {
  const { kind, running, checks, onOpen, onAction } = context;
  const columns = factColumns(context);
  return (row) => (
    <RowCard
      title={row.sl_no || "-"}
      caption={nameOf(row)}
      corner={kind !== "sensor" && <QcState row={row} checks={checks} />}
      facts={columns.map(({ title, render }) => [title, render(row)])}
      actions={
        <RowActions
          row={row}
          actions={[...itemActionsOf(row), ...qcActionsOf(row)]}
          running={running}
          onAction={onAction}
        />
      }
      onOpen={() => onOpen(row)}
    />
  );
}
