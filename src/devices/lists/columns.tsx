import { AntProgress } from "@/kit/controls/AntProgress";
import type { ListColumn } from "@/kit/lists/list-columns";
import { NetworkCell, PowerCell, RecentData, ThingsCell } from "../shared/cells";
import { deviceTime, isBlocked } from "../shared/states";
import type { ListActions } from "./actions";
import { type ColumnKey, columnKeysOf, type ListView } from "./list-view";
import { DeviceCell, FirmwareCell, LinksCell, SimButton, StatusSwitch, VendorTag } from "./row-cells";
import type { DeviceRow } from "./rows";

/** The widths are the least ones; a wider table shares out the rest. */
export type DeviceColumn = ListColumn<DeviceRow> & { width: number };

function firmwareOffer({ assignment, side, isEmbedded, hasFirmware }: ListView) {
  if (assignment === "unassigned" || (side === "partner" && !isEmbedded)) {
    return hasFirmware ? "always" : "version";
  }
  if (side === "partner") return "version";
  return side === "owner" && !isEmbedded ? "always" : "outdated";
}

export function columnsOf(view: ListView, list: ListActions): DeviceColumn[] {
  const cell = { view, list };
  const keys = columnKeysOf(view);
  const all: Record<ColumnKey, Omit<DeviceColumn, "key">> = {
    qr: {
      title: "Device Serial ID",
      width: 204,
      sortBy: (row) => row.qr_code,
      render: (row) => <DeviceCell row={row} {...cell} />,
    },
    created_at: {
      title: "Created Date",
      // The date takes two lines where the columns are many.
      width: keys.length > 8 ? 100 : 116,
      sortBy: (row) => row.created_at || undefined,
      render: ({ created_at = 0 }) => (created_at > 0 ? deviceTime(created_at) : "-"),
    },
    version: {
      title: "Firmware",
      width: 92,
      render: (row) => <FirmwareCell row={row} {...cell} offers={firmwareOffer(view)} />,
    },
    station: {
      title: "Things",
      width: 108,
      sortBy: (row) => row.name?.[0],
      render: (row) => <ThingsCell device={row} />,
    },
    customer: {
      title: "Customer Name",
      width: 116,
      sortBy: (row) => row.customer,
      render: (row) => (
        <div className="device-identity">
          {row.customer || "-"}
          <VendorTag row={row} />
          <small>{row.application || "-"}</small>
        </div>
      ),
    },
    percent: {
      title: "Online Percentage",
      width: 100,
      align: "center",
      render: ({ online_percentage: share }) => (
        <span title="This month online %">
          <AntProgress
            type="circle"
            width={35}
            strokeColor="#21A1DB"
            status="normal"
            aria-label="This month online %"
            percent={share}
            format={() => (
              <span className="device-percent">{share === undefined ? "-" : Math.round(share)}</span>
            )}
          />
        </span>
      ),
    },
    network_percent: { title: "Network Status", width: 92, render: (row) => <NetworkCell device={row} /> },
    power_status: { title: "Power Status", width: 100, render: (row) => <PowerCell device={row} /> },
    sim_details: {
      title: "SIM",
      width: 48,
      align: "center",
      render: (row) => <SimButton row={row} {...cell} />,
    },
    configure: {
      title: view.side === "partner" ? "Debug" : "Debug & Configure",
      width: 140,
      render: (row) => <LinksCell row={row} {...cell} />,
    },
    device_status: {
      title: "Device Status",
      width: 90,
      render: (row) => <StatusSwitch row={row} {...cell} />,
    },
    plain_qr: {
      title: "Device QR",
      width: 175,
      sortBy: (row) => row.qr_code,
      render: (row) => (
        <div className="device-identity">
          <strong title={row.qr_code}>{row.qr_code}</strong>
          <small>{row.type_name}</small>
        </div>
      ),
    },
    plain_customer: {
      title: "Customer Name",
      width: 175,
      sortBy: (row) => row.customer,
      render: (row) => row.customer || "-",
    },
    active: {
      title: "Status",
      width: 130,
      sortBy: (row) => row.last_data_receive_time || undefined,
      render: (row) => <RecentData at={row.last_data_receive_time} />,
    },
    plain_status: {
      title: "Device Status",
      width: 105,
      render: (row) => (isBlocked(row) ? "Blocked" : "Active"),
    },
    description: { title: "Description", width: 175, render: (row) => row.description },
  };
  return keys.map((key) => ({ key, ...all[key] }));
}
