import { CustomerSpecificIds, CustomerType } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { Customer } from "@/data/records";
import type { Tab } from "../place";
import type { Viewer } from "../viewer";

export const tabLabels: Record<Tab, string> = {
  overview: "Overview",
  applications: "Applications",
  users: "Users",
  alerts: "Alerts",
  things: "Things",
  devices: "Devices",
  changeLog: "Change Logs",
  invoices: "Invoices",
};

type Served = Pick<Customer, "vendor_id" | "customer_type">;

const withAlerts: number[] = [CustomerType.rentalPartner, CustomerType.endCustomer];

/** Guards a tab's address as well as its place in the bar. */
export function hasTab(tab: Tab, viewer: Viewer, { vendor_id, customer_type }: Served): boolean {
  const { servesRiders, side } = viewer;
  const knowsThings = viewer.client_id !== CustomerSpecificIds.plainDevicesClient;
  switch (tab) {
    case "overview":
      return true;
    case "things":
      return knowsThings;
    case "alerts":
      return (
        !servesRiders &&
        knowsThings &&
        (side === "partner" || listOf(customer_type).some((type) => withAlerts.includes(Number(type))))
      );
    case "changeLog":
      return side === "owner" && !servesRiders;
    case "invoices":
      return side === "owner" && Number(vendor_id) === CustomerSpecificIds.platformOwnerClient;
    default:
      return !servesRiders;
  }
}

const onPhones: Tab[] = ["overview", "users", "alerts"];

/** A phone's bar is short, but holds the tab that an address has led to. */
export const tabsOf = (viewer: Viewer, customer: Served, isPhone: boolean, open?: Tab) =>
  (Object.keys(tabLabels) as Tab[]).filter(
    (tab) => hasTab(tab, viewer, customer) && (!isPhone || onPhones.includes(tab) || tab === open),
  );
