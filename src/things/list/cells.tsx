import StopOutlined from "@ant-design/icons/StopOutlined";
import { Link } from "react-router";
import type { TimeFormat } from "@/data/records";
import { formatClockTimeByPreference } from "@/data/time";
import { AntProgress } from "@/kit/controls/AntProgress";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import { subscriptionDay, subscriptionZone } from "../shared/subscription-day";
import { detailsPath } from "./links";
import type { ListView } from "./list-view";
import type { ThingListRow } from "./rows";

export interface CellProps {
  row: ThingListRow;
  view: ListView;
}

export const getLastUpdatedTime = (
  time_format: TimeFormat | undefined,
  time: number | undefined,
  none = "-",
) => (time ? formatClockTimeByPreference(time_format, time, "DD MMM YYYY, HH:mm") : none);

const Picture = ({ row }: Pick<CellProps, "row">) => (
  <ThingTypeImage
    src={row.thing.thing_category_icon}
    title={row.type_name}
    show_status={row.is_iot_enabled}
    status={row.active_status}
  />
);

function Name({ row }: Pick<CellProps, "row">) {
  return (
    <strong>
      {row.thing_name}{" "}
      {row.status === "inactive" && (
        <StopOutlined className="thing-bad" title="Inactive" aria-label="Inactive" />
      )}
    </strong>
  );
}

const Kinds = ({ row }: Pick<CellProps, "row">) => (
  <span className="thing-tags">
    {row.is_rental > 0 && (
      <StateTag tone="information" title="This Thing is for rent">
        Rent
      </StateTag>
    )}
    {row.is_iot_enabled === 0 && <StateTag>Non-IoT</StateTag>}
  </span>
);

export function NameCell({ row, view }: CellProps) {
  const { added_at, last_data_received_time } = row.thing;
  const lines = [row.thing_name];
  if (row.status === "active" && row.is_iot_enabled) {
    const last = getLastUpdatedTime(view.time_format, last_data_received_time);
    lines.push(`status : ${row.active_status}`, `Last data received time : ${last}`);
  }
  return (
    <Link className="thing-identity" to={detailsPath(view, row)}>
      <Picture row={row} />
      <span title={lines.join("\n")}>
        <span className="thing-tags">
          <Name row={row} />
          <Kinds row={row} />
        </span>
        {(view.isEmbedded || view.side === "customer") && <small>{row.type_name}</small>}
        <small>
          Added on:{" "}
          {added_at ? formatClockTimeByPreference(view.time_format, added_at, "HH:mm, DD MMM YYYY") : "-"}
        </small>
      </span>
    </Link>
  );
}

/** What a phone shows of a thing. */
export const ThingCard = ({ row, view }: CellProps) => (
  <RowCard
    picture={<Picture row={row} />}
    title={<Name row={row} />}
    corner={<Kinds row={row} />}
    caption={
      row.is_iot_enabled > 0 &&
      `Last data received: ${getLastUpdatedTime(view.time_format, row.thing.last_data_received_time, "Never")}`
    }
    to={detailsPath(view, row)}
  />
);

export function DevicesCell({ row: { devices }, view: { time_format } }: CellProps) {
  if (devices.length === 0) return "-";
  const further = devices
    .slice(2)
    .map(({ qr_code, last_data_received_time: at }) =>
      at ? `${qr_code} (${getLastUpdatedTime(time_format, at)})` : qr_code,
    );
  return (
    <span className="thing-tags">
      {devices.slice(0, 2).map(({ id, qr_code, online_status, last_data_received_time: at }) => (
        <StateTag
          key={id}
          mayBeCut
          tone={online_status === 1 ? "good" : "neutral"}
          title={`Last Data Received ${getLastUpdatedTime(time_format, at)}`}
        >
          {qr_code}
        </StateTag>
      ))}
      {further.length > 0 && <StateTag title={further.join(", ")}>{`+ ${further.length} more`}</StateTag>}
    </span>
  );
}

export function CustomerCell({ row, view }: CellProps) {
  const { vendor_id, vendor_name } = row.thing;
  const isPartners = view.side !== "partner" && vendor_id && vendor_id !== row.customer_id && vendor_name;
  return (
    <>
      <div>{row.customer_name}</div>
      {Boolean(isPartners) && (
        <StateTag mayBeCut title={vendor_name}>
          {vendor_name}
        </StateTag>
      )}
    </>
  );
}

export function AvailabilityCell({ row: { data_availability: share } }: CellProps) {
  const title = `This Month Data Availability${share ? ` - ${share}%` : ""}`;
  return (
    <span className="thing-availability-ring" title={title}>
      <AntProgress
        type="circle"
        size={40}
        status="normal"
        percent={share}
        format={() => share ?? "-"}
        aria-label={title}
      />
    </span>
  );
}

export function SubscribedCell({ row: { thing, client_time_zone }, view }: CellProps) {
  const day = (at?: number) => subscriptionDay(at, subscriptionZone(view.side, client_time_zone));
  return (
    <span title={`First Data Received on ${day(thing.first_data_time)}`}>
      {day(thing.subscription_start_time)}
    </span>
  );
}
