import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import StopOutlined from "@ant-design/icons/StopOutlined";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { isActionEnabled, type UserAction } from "../rights";
import type { CellProps } from "./list-view";
import type { UserRow } from "./rows";

export function lookOf(action: UserAction, { isActive }: UserRow) {
  if (action === "edit") return { label: "Edit", icon: <EditOutlined aria-hidden /> };
  if (action === "delete") return { label: "Delete", icon: <DeleteOutlined aria-hidden /> };
  return isActive
    ? { label: "Deactivate", icon: <StopOutlined aria-hidden /> }
    : { label: "Activate", icon: <CheckCircleOutlined aria-hidden /> };
}

const editFirst: UserAction[] = ["edit", "status", "delete"];
const statusFirst: UserAction[] = ["status", "edit", "delete"];

const actionsOn = ({ row, view }: CellProps, order: UserAction[]) =>
  order.map((key) => ({
    key,
    ...lookOf(key, row),
    disabled: !isActionEnabled(view.rights, key, row.role_details),
    onClick: () => view.run(key, row),
  }));

export function ActionMenu({ inTable, ...cell }: CellProps & { inTable?: boolean }) {
  const hasAny = editFirst.some((action) => cell.view.rights[action]);
  return (
    <MoreMenu
      label={hasAny ? `Actions for ${cell.row.name}` : "No access"}
      disabled={!hasAny}
      items={actionsOn(cell, inTable ? statusFirst : editFirst)}
    />
  );
}

export const ActionIcons = (cell: CellProps) => (
  <span className="users-icons">
    {actionsOn(cell, editFirst).map(({ key, label, icon, ...button }) => (
      <button
        key={key}
        type="button"
        className="klvr-icon-button"
        title={label}
        aria-label={label}
        {...button}
      >
        {icon}
      </button>
    ))}
  </span>
);
