import AppstoreOutlined from "@ant-design/icons/AppstoreOutlined";
import TeamOutlined from "@ant-design/icons/TeamOutlined";
import { formatTime } from "@/data/time";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { Avatar } from "@/kit/controls/plain";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import type { Tab } from "../place";
import type { Viewer } from "../viewer";
import { type Change, changes, changesOn, isDeleting } from "./changes";
import { applicationsText, type CustomerListRow, type Row, shownName } from "./rows";

export interface RowActions {
  open(row: Row, tab?: Tab): void;
  edit(row: CustomerListRow): void;
  change(change: Change, row: Row): void;
}

interface CellProps {
  row: Row;
  viewer: Viewer;
  actions: RowActions;
}

export const Initial = ({ row }: { row: Row }) => (
  <span aria-hidden>
    <Avatar
      className="customer-initial"
      size={36}
      alt=""
      src={(!row.members && row.customer.client_logo) || undefined}
    >
      {row.members ? <TeamOutlined /> : [...row.name][0]}
    </Avatar>
  </span>
);

function StatusMark({ row }: { row: Row }) {
  const status = !row.members && row.customer.status;
  if (status === "inactive") return <StateTag tone="bad">Inactive</StateTag>;
  return status === "archived" && <StateTag tone="warning">Archived</StateTag>;
}

function captionOf(row: Row) {
  if (row.members) return `Group of ${row.members.length}`;
  const { date_added_at } = row.customer;
  return Number(date_added_at) ? `Date added ${formatTime(date_added_at, "D MMM, YYYY")}` : undefined;
}

function PartnerTag({ row, viewer }: Omit<CellProps, "actions">) {
  const name = viewer.side !== "partner" && !row.members && !row.is_vendor && row.customer.vendor_name;
  return name ? <StateTag mayBeCut>{name}</StateTag> : null;
}

export const NameCell = ({ row, viewer, actions }: CellProps) => (
  <button type="button" className="customer-cell" onClick={() => actions.open(row)}>
    <Initial row={row} />
    <span className="customer-names">
      <span>
        <strong>{shownName(row)}</strong> <StatusMark row={row} />
      </span>
      <small>
        {captionOf(row)} <PartnerTag row={row} viewer={viewer} />
      </small>
    </span>
  </button>
);

export function ApplicationsCell({ row, viewer, actions }: CellProps) {
  if (row.members) return null;
  return (
    <button
      type="button"
      className="customer-cell"
      title={row.applications.join(", ")}
      onClick={() => actions.open(row, viewer.servesRiders ? "overview" : "applications")}
    >
      <StateTag>
        <AppstoreOutlined aria-hidden /> {row.applications.length}
      </StateTag>
      {applicationsText(row.applications)}
    </button>
  );
}

export function ActionsMenu({ row, viewer, actions }: CellProps) {
  if (!viewer.may.edit) return null;
  const items = [
    ...(row.members ? [] : [{ key: "edit", label: "Edit", onClick: () => actions.edit(row) }]),
    ...changesOn(row).map((change) => ({
      key: change,
      label: changes[change].label,
      danger: isDeleting(change),
      onClick: () => actions.change(change, row),
    })),
  ];
  return <MoreMenu label={`Actions for ${row.name}`} items={items} />;
}

export const CustomerCard = ({ row, viewer, actions }: CellProps) => (
  <RowCard
    picture={<Initial row={row} />}
    title={shownName(row)}
    caption={
      <>
        {captionOf(row)} <StatusMark row={row} /> <PartnerTag row={row} viewer={viewer} />
      </>
    }
    corner={<ActionsMenu row={row} viewer={viewer} actions={actions} />}
    onOpen={() => actions.open(row)}
  />
);
