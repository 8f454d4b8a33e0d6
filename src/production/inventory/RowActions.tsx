import { type ComponentType, createElement } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import ExperimentOutlined from "@ant-design/icons/ExperimentOutlined";
import LoadingOutlined from "@ant-design/icons/LoadingOutlined";
import PrinterOutlined from "@ant-design/icons/PrinterOutlined";
import ProfileOutlined from "@ant-design/icons/ProfileOutlined";
import SyncOutlined from "@ant-design/icons/SyncOutlined";
import UndoOutlined from "@ant-design/icons/UndoOutlined";
import { compact } from "es-toolkit";
import { isModelBased } from "../items/kinds";
import type { InventoryRow } from "../items/rows";
import { mayReset } from "./changes";

const looks = {
  status: ["Test Status", SyncOutlined],
  reset: ["Test Reset", UndoOutlined],
  report: ["Report Download", DownloadOutlined],
  print: ["Print QR", PrinterOutlined],
  test: ["QC Test", ExperimentOutlined],
  log: ["Test Log", ProfileOutlined],
  edit: ["Edit", EditOutlined],
  delete: ["Delete", DeleteOutlined],
} satisfies Record<string, [label: string, icon: ComponentType]>;

export type RowAction = keyof typeof looks;

export function qcActionsOf({ type, all_data, auto }: InventoryRow): RowAction[] {
  if (type !== "product" || !isModelBased(all_data.type_id)) return [];
  return auto === 100 ? ["reset", "report", "print"] : ["status", "reset"];
}

export const itemActionsOf = ({ type }: InventoryRow): RowAction[] =>
  compact([type !== "sensor" && "test", type !== "sensor" && "log", "edit", "delete"]);

/** Names one action on one row, while it runs. */
export const workOf = (action: RowAction, { type, id }: InventoryRow) => `${action} ${type} ${id}`;

interface Props {
  row: InventoryRow;
  actions: RowAction[];
  running: readonly string[];
  onAction(action: RowAction, row: InventoryRow): void;
}

/** Pictures to press; a phone, which has no tooltips, writes their names below them. */
export const RowActions = ({ row, actions, running, onAction }: Props) => (
  <div className="production-actions">
    {actions.map((action) => {
      const [label, icon] = looks[action];
      const isRunning = running.includes(workOf(action, row));
      const isBarred = action === "reset" && !mayReset(row.all_data);
      const name = isBarred ? "Assigned to customer" : label;
      return (
        <button
          key={action}
          type="button"
          className="klvr-icon-button"
          title={name}
          aria-label={isBarred ? `${label}: ${name}` : label}
          disabled={isRunning || isBarred}
          onClick={() => onAction(action, row)}
        >
          {createElement(isRunning ? LoadingOutlined : icon)}
          <small>{name}</small>
        </button>
      );
    })}
  </div>
);
