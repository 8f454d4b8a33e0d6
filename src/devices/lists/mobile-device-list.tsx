import type { ReactNode } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { classes } from "@/kit/controls/classes";
import { RowCard } from "@/kit/lists/RowCard";
import { Facts } from "@/kit/text/Facts";
import { LastData, NetworkCell, PowerCell, ThingsCell } from "../shared/cells";
import { deviceTime, isOnline } from "../shared/states";
import { useHasRecentData } from "../shared/use-has-recent-data";
import { unassignDevice } from "./changes";
import { type SectionKey, sectionKeysOf } from "./list-view";
import { type CellProps, FirmwareCell, SimButton, VendorTag } from "./row-cells";
import type { DeviceRow } from "./rows";
import { simLines } from "./sims";

export const DeviceCard = ({ row, onOpen }: { row: DeviceRow; onOpen(): void }) => (
  <RowCard
    title={row.qr_code}
    caption={
      <>
        <LastData at={row.last_data_receive_time} online={isOnline(row)} />
        {row.type_name}
      </>
    }
    onOpen={onOpen}
  />
);

function Holder({ row, view, list, isBusy }: CellProps) {
  const isAssigned = view.assignment === "assigned";
  return (
    <>
      <span className="device-identity">
        {row.customer || (isAssigned ? "-" : "NA")}
        <VendorTag row={row} />
      </span>
      <AntButton
        disabled={!view.may.assign || isBusy}
        onClick={() => (isAssigned ? unassignDevice([row], list) : list.open("assign", [row]))}
      >
        {isAssigned ? "Un-assign" : "Assign Now"}
      </AntButton>
    </>
  );
}

const sections: Record<SectionKey, { title: string; content(cell: CellProps): ReactNode }> = {
  firmware: {
    title: "Firmware",
    content: (cell) => (
      <FirmwareCell {...cell} offers={cell.view.side === "partner" ? "version" : "outdated"} />
    ),
  },
  type: { title: "Device Type", content: ({ row }) => row.type_name || "-" },
  customer: { title: "Assigned to customer", content: (cell) => <Holder {...cell} /> },
  things: { title: "Linked to Thing", content: ({ row }) => <ThingsCell device={row} withText /> },
  network: { title: "Network status", content: ({ row }) => <NetworkCell device={row} withText none="-" /> },
  power: { title: "Power Status", content: ({ row }) => <PowerCell device={row} withText /> },
  sim: {
    title: "SIM",
    content: (cell) => (
      <>
        <span className="device-sims">
          {simLines(cell.row.sim_details).join(cell.view.assignment === "assigned" ? "\n," : "\n")}
        </span>
        <SimButton {...cell} />
      </>
    ),
  },
};

function Title({ row: { qr_code, last_data_receive_time: at } }: Pick<CellProps, "row">) {
  const isRecent = useHasRecentData(at);
  return (
    <div className="device-identity">
      <strong>
        {qr_code} <i className={classes("device-dot", isRecent ? "online" : "offline")} />
      </strong>
      <small>Last data received: {at ? deviceTime(at) : "Never"}</small>
    </div>
  );
}

/** What a phone tells of the device whose card was pressed. */
export const DeviceDetailsDrawer = ({ onClose, ...cell }: CellProps & { onClose(): void }) => (
  <AntDrawer
    visible
    id="assign_unassign_device_details"
    width="100%"
    title={<Title row={cell.row} />}
    onClose={onClose}
  >
    <Facts
      facts={sectionKeysOf(cell.view).map((key) => [
        sections[key].title,
        <div key={key} className="device-section">
          {sections[key].content(cell)}
        </div>,
      ])}
    />
  </AntDrawer>
);
