import type { Failure } from "@/data/requests/outcome";
import { tickedText } from "@/kit/lists/ticked";
import type { DeviceLink } from "../shared/DeviceLink";
import type { Dialog, ListActions } from "./actions";
import { AssignDrawer } from "./AssignDrawer";
import { BulkAddDrawer } from "./BulkAddDrawer";
import { ConnectionDetails } from "./ConnectionDetails";
import { DeviceAddEditDrawer } from "./DeviceAddEditDrawer";
import { applicationsFor } from "./firmware-choices";
import { FirmwareDialog } from "./FirmwareDialog";
import type { ListView } from "./list-view";
import type { Clientele } from "./load";
import { type Catalogue, type DeviceRow, rowsWithIds } from "./rows";
import { SimEditor } from "./SimEditor";

interface Props extends Dialog {
  rows: readonly DeviceRow[];
  catalogue: Catalogue;
  clientele: Clientele;
  clienteleFailure?: Failure;
  isClienteleAwaited: boolean;
  onRetry(): void;
  view: ListView;
  list: ListActions;
  link: DeviceLink;
  onClose(): void;
}

/** The one dialog or drawer that is open over a device list. */
export function DeviceDialog({ kind, view, list, link, ...props }: Props) {
  const { rows, ids, catalogue, onClose } = props;
  const common = { client_id: list.client_id, onClose };
  const adding = { ...common, device_types: catalogue.device_types, fetchDeviceList: list.onChanged };
  if (kind === "add") return <DeviceAddEditDrawer {...adding} />;
  if (kind === "bulk") return <BulkAddDrawer {...adding} />;
  if (kind === "assign") return <AssignDrawer {...props} {...common} onAssigned={list.onGone} />;

  const devices = rowsWithIds(rows, ids);
  const [device] = devices;
  if (!device) return null;
  if (kind === "connection") return <ConnectionDetails device={device} onClose={onClose} />;
  if (kind === "sim") {
    const ask = () => list.ask(device);
    return <SimEditor {...common} serial_no={device.qr_code} ask={ask} onSaved={list.onChanged} />;
  }
  const applications =
    view.assignment === "assigned"
      ? [{ id: device.application_id ?? 0, name: device.application || "-" }]
      : applicationsFor(device, catalogue);
  const countText = tickedText(devices, list.shown());
  return <FirmwareDialog {...common} {...{ devices, countText, applications, link }} />;
}
