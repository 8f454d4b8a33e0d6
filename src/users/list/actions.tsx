import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import MoreOutlined from "@ant-design/icons/MoreOutlined";
import StopOutlined from "@ant-design/icons/StopOutlined";
import { AntDropdown } from "@/kit/controls/AntDropdown";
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
    <AntDropdown
      trigger={["click"]}
      placement="bottomRight"
      disabled={!hasAny}
      menu={{ items: actionsOn(cell, inTable ? statusFirst : editFirst) }}
    >
      <button
        type="button"
        className="klvr-icon-button users-action"
        disabled={!hasAny}
        title={hasAny ? undefined : "No access"}
        aria-label={hasAny ? `Actions for ${cell.row.name}` : "No access"}
      >
        <MoreOutlined aria-hidden />
      </button>
    </AntDropdown>
  );
}

export const ActionIcons = (cell: CellProps) => (
  <span className="users-icons">
    {actionsOn(cell, editFirst).map(({ key, label, icon, ...button }) => (
      <button
        key={key}
        type="button"
        className="klvr-icon-button users-action"
        title={label}
        aria-label={label}
        {...button}
      >
        {icon}
      </button>
    ))}
  </span>
);
