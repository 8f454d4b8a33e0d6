import { useState, type ReactNode } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import DownOutlined from "@ant-design/icons/DownOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import ExclamationCircleOutlined from "@ant-design/icons/ExclamationCircleOutlined";
import type { AccessCatalogue, Role } from "@/data/records";
import { formatTime } from "@/data/time";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { StateTag } from "@/kit/text/StateTag";
import { accessSummary } from "./access-tree";

interface Props {
  role: Role;
  groups: AccessCatalogue["access_groups"];
  /** The application of a custom role, among those of several. */
  tag?: string;
  may: { edit?: boolean; delete?: boolean };
  onEdit(): void;
  onDelete(): void;
}

function creationOf({ created_by, created_on = 0 }: Role) {
  const hasDate = created_on > 0 && created_by !== "System";
  return (
    created_by &&
    `Created by ${created_by}${hasDate ? ` on ${formatTime(created_on, "DD MMM YYYY, HH:mm")}` : ""}`
  );
}

const action = (name: string, icon: ReactNode, isAllowed: boolean | undefined, run: () => void) =>
  isAllowed !== undefined && (
    <button
      type="button"
      className="klvr-icon-button"
      aria-label={name}
      title={name}
      disabled={!isAllowed}
      onClick={run}
    >
      {icon}
    </button>
  );

/** A role, which opens into what it may do. */
export function RolePanel({ role, groups, tag, may, onEdit, onDelete }: Props) {
  const [isOpen, setOpen] = useState(role.id === 1);
  return (
    <li className="role-panel">
      <div className="role-panel-head">
        <button
          type="button"
          className="role-panel-name"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        >
          <strong>{role.name}</strong>
          <span className="users-quiet">{creationOf(role)}</span>
        </button>
        <AntTooltip title={role.description || "No description"} trigger={["hover", "focus"]}>
          <button
            type="button"
            className="klvr-icon-button klvr-icon-button-quiet"
            aria-label={`About ${role.name}`}
          >
            <ExclamationCircleOutlined aria-hidden />
          </button>
        </AntTooltip>
        {action(`Edit ${role.name}`, <EditOutlined aria-hidden />, may.edit, onEdit)}
        {action(`Delete ${role.name}`, <DeleteOutlined aria-hidden />, may.delete, onDelete)}
        {tag && <StateTag>{tag}</StateTag>}
        <DownOutlined aria-hidden rotate={isOpen ? 180 : 0} />
      </div>
      {isOpen && (
        <div className="role-panel-rights">
          {accessSummary(role.access, groups).map((names, group) => (
            <ul key={group}>
              {names.map((name, place) => (
                <li key={place}>{name}</li>
              ))}
            </ul>
          ))}
        </div>
      )}
    </li>
  );
}
