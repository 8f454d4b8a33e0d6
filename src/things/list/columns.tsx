import type { ListColumn } from "@/kit/lists/list-columns";
import { DataPushBadges } from "../shared/DataPushBadges";
import { rentalLabel } from "../shared/functional-status";
import { checkPollutionApplication } from "../shared/systems";
import { ConfigureCell, DashboardCell, DebugCell, DeleteCell, FunctionalStatusCell } from "./action-cells";
import { AvailabilityCell, CustomerCell, DevicesCell, NameCell, SubscribedCell } from "./cells";
import type { ListView } from "./list-view";
import { nameKey, type ThingListRow } from "./rows";
import { StatusSwitch } from "./StatusSwitch";

export interface RowActions {
  onChanged(): void;
}

type Column = ListColumn<ThingListRow> & { width: number; shown: boolean };

export const isStation = ({ thing }: ThingListRow) => checkPollutionApplication(thing.category);

export function columnsOf(view: ListView, actions: RowActions, hasStations: boolean): Column[] {
  const { isEmbedded, showRental, may } = view;
  const isCustomer = view.side === "customer";
  const isPlatform = !isCustomer && !isEmbedded;
  const centred = (
    key: string,
    title: string,
    width: number,
    shown: boolean,
    render: Column["render"],
  ): Column => ({
    key,
    title,
    width,
    shown,
    render,
    align: "center",
  });
  const columns: Column[] = [
    {
      key: "thing_name",
      title: "Asset Name",
      width: 284,
      shown: true,
      render: (row) => <NameCell row={row} view={view} />,
      sortBy: (row) => nameKey(row.thing_name),
    },
    {
      key: "devices",
      title: "Devices",
      width: 120,
      shown: !isEmbedded,
      render: (row) => <DevicesCell row={row} view={view} />,
    },
    {
      key: "customer_name",
      title: "Customer Name",
      width: 120,
      shown: isPlatform,
      render: (row) => <CustomerCell row={row} view={view} />,
      sortBy: (row) => nameKey(row.customer_name),
    },
    {
      key: "vendor_name",
      title: "Partner Name",
      width: 136,
      shown: isCustomer,
      render: ({ thing }) => thing.vendor_name ?? "-",
    },
    {
      key: "data_availability",
      title: (
        <>
          Data Availability (%) <small>(This Month)</small>
        </>
      ),
      width: 108,
      align: "center",
      shown: may.seeAvailability && !isEmbedded,
      render: (row) => <AvailabilityCell row={row} view={view} />,
      sortBy: (row) => row.data_availability,
    },
    centred("debug", "Debug", may.seeRawLog ? 88 : 56, !isCustomer, (row) => (
      <DebugCell row={row} view={view} />
    )),
    centred("configure", "Configure", view.side === "owner" ? 88 : 76, true, (row) => (
      <ConfigureCell row={row} view={view} />
    )),
    centred("dashboard", "Dashboard", 80, !isCustomer, (row) => <DashboardCell row={row} view={view} />),
    centred("functional_status", "Functional Status", 128, showRental, (row) =>
      row.is_rental ? <FunctionalStatusCell row={row} view={view} onChanged={actions.onChanged} /> : "-",
    ),
    centred("rental_status", "Rental Status", 100, showRental, ({ thing }) =>
      rentalLabel(thing.rental_status),
    ),
    centred("subscribed_on", "Subscribed On", 96, isPlatform && view.side === "owner", (row) => (
      <SubscribedCell row={row} view={view} />
    )),
    centred("action", "Status", 88, may.switchStatus && !isEmbedded, (row) => (
      <StatusSwitch row={row} onChanged={actions.onChanged} />
    )),
    centred(
      "other_status",
      "Other Status",
      96,
      isPlatform && hasStations,
      (row) => isStation(row) && <DataPushBadges thing={row.thing} />,
    ),
    centred("delete", "Delete", 56, !isEmbedded, (row) => (
      <DeleteCell row={row} view={view} onChanged={actions.onChanged} />
    )),
  ];
  return columns.filter(({ shown }) => shown);
}
