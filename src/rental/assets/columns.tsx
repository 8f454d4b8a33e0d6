import BugOutlined from "@ant-design/icons/BugOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import { Link } from "react-router";
import { lifetimeSecondsOf } from "@/data/generator-figures";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import type { ListColumn } from "@/kit/lists/list-columns";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import { StatusSwitch } from "@/things";
import { lifetimeRunhour, type RentalAssetRow as Row } from "./rows";

/** Those that are missing are not this user's. */
export interface AssetActions {
  onStatusChanged?(): void;
  configurePath?(row: Row): string;
  debugPath(row: Row): string;
}

function RentalStatus({ row }: { row: Row }) {
  if (row.rental_status === "-") return "-";
  return row.rental_status === "on_rent" ? (
    <StateTag tone="information">On Rent</StateTag>
  ) : (
    <StateTag>Off Rent</StateTag>
  );
}

function ActiveStatus({ row, actions: { onStatusChanged } }: { row: Row; actions: AssetActions }) {
  if (onStatusChanged) return <StatusSwitch row={row} onChanged={onStatusChanged} />;
  return row.status === "active" ? <StateTag tone="good">Active</StateTag> : <StateTag>Inactive</StateTag>;
}

const Links = ({ row, actions: { configurePath, debugPath } }: { row: Row; actions: AssetActions }) => (
  <span className="rental-asset-links">
    {configurePath && (
      <Link
        className="klvr-icon-button"
        title="Configure"
        aria-label={`Configure ${row.thing_name}`}
        to={configurePath(row)}
      >
        <SettingOutlined aria-hidden />
      </Link>
    )}
    <Link
      className="klvr-icon-button"
      title="Debug"
      aria-label={`Debug ${row.thing_name}`}
      to={debugPath(row)}
    >
      <BugOutlined aria-hidden />
    </Link>
  </span>
);

const Picture = ({ row }: { row: Row }) => (
  <ThingTypeImage
    src={row.thing.thing_category_icon}
    title={row.type_name}
    show_status={row.is_iot_enabled}
    status={row.active_status}
  />
);

const Name = ({ row }: { row: Row }) => (
  <span className="rental-asset-name">
    <Picture row={row} />
    <span>
      <strong>{row.thing_name}</strong>
      <small>{row.type_name}</small>
    </span>
  </span>
);

const availabilityText = ({ data_availability }: Row) => `${data_availability}%`;

export const columnsOf = (actions: AssetActions): ListColumn<Row>[] => [
  {
    key: "name",
    title: "Thing Name",
    width: 240,
    render: (row) => <Name row={row} />,
    sortBy: (row) => row.thing_name,
  },
  { key: "owner", title: "Customer", width: 170, render: (row) => row.customer_name },
  {
    key: "rental",
    title: "Rental Status",
    width: 120,
    render: (row) => <RentalStatus row={row} />,
    sortBy: (row) => row.rental_status,
  },
  { key: "last", title: "Last Rented To", width: 170, render: (row) => row.last_assigned_customer_name },
  {
    key: "availability",
    title: "Data Availability (This Month)",
    width: 130,
    align: "right",
    render: availabilityText,
    sortBy: (row) => row.data_availability,
  },
  {
    key: "runhour",
    title: "Lifetime Runhour",
    width: 150,
    align: "right",
    render: (row) => lifetimeRunhour(row.thing),
    sortBy: (row) => lifetimeSecondsOf(row.thing),
  },
  {
    key: "status",
    title: "Status",
    width: 110,
    align: "center",
    render: (row) => <ActiveStatus row={row} actions={actions} />,
  },
  {
    key: "action",
    title: "Action",
    width: 100,
    align: "center",
    render: (row) => <Links row={row} actions={actions} />,
  },
];

export const AssetCard = ({ row, actions }: { row: Row; actions: AssetActions }) => (
  <RowCard
    picture={<Picture row={row} />}
    title={row.thing_name}
    caption={row.type_name}
    corner={row.rental_status !== "-" && <RentalStatus row={row} />}
    facts={[
      ["Customer", row.customer_name],
      ["Last Rented To", row.last_assigned_customer_name],
      ["Data Availability (This Month)", availabilityText(row)],
      ["Lifetime Runhour", lifetimeRunhour(row.thing)],
    ]}
    actions={
      <>
        <ActiveStatus row={row} actions={actions} />
        <Links row={row} actions={actions} />
      </>
    }
  />
);
