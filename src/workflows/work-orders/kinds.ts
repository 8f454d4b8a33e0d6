import { viewerOf } from "@/data/access";
import type { ServiceType } from "@/data/records";
import type { Tone } from "@/kit/text/StateTag";
import { deliversFuel, hasSites, isCustomerApplication, type Viewer } from "./viewer";

export type ListedType = Exclude<ServiceType, "calibration">;

export type ColumnKey =
  | "id"
  | "customer_name"
  | "ticket_data"
  | "entity_name"
  | "address"
  | "due_at"
  | "priority"
  | "assigned_to"
  | "update_time"
  | "alert_stage"
  | "alerted_users"
  | "system_filled"
  | "technician_filled"
  | "status";

export type DetailKey =
  | "status"
  | "remarks"
  | "customer_name"
  | "due_at_maintenance"
  | "due_time"
  | "priority"
  | "assigned_to"
  | "alert_users"
  | "alert_stage"
  | "address"
  | "fuel_level"
  | "tank_capacity"
  | "contact_person"
  | "actions";

interface WorkOrderKind {
  category?: string;
  /** Its name among the types to choose from. */
  choice?: string;
  /** Who can choose it. */
  isOffered(page: Viewer): boolean;
  /** Where it is offered, the page begins with it. */
  isFirst?: boolean;
  /** By status. A work order whose status has no label waits for an action. */
  statusLabels: readonly (string | undefined)[];
  /** Of the filter, by status. */
  statusOptions: readonly string[];
  /** What the actions are called. */
  actions: { done: string; dismissed: string };
  hiddenColumns: readonly ColumnKey[];
  /** In pixels, where they aren't the usual ones. */
  widths?: Partial<Record<ColumnKey, number>>;
  details: readonly DetailKey[];
  hasDateRange?: boolean;

  /** Due after run hours or days, and warned of in stages before. */
  hasPreAlerts?: boolean;
  /** Somebody brings fuel to the customer, and enters the litres. */
  isDelivery?: boolean;
  /** Raised by people, who name it by its number. It is due at a time of day, and closes by itself. */
  isReported?: boolean;
  /** A technician's work, which a manager approves or rejects. */
  needsApproval?: boolean;
  /** Of a customer's subscription, not of a thing. */
  isRenewal?: boolean;
}

const work = {
  statusLabels: [undefined, "Completed", "Ignored"],
  statusOptions: ["Pending", "Completed", "Ignored"],
  actions: { done: "Complete", dismissed: "Ignore" },
};
const fuelColumns = ["system_filled", "technician_filled"] as const;

/** All that tells the types of work orders apart, in the order in which they are offered. */
export const workOrderKinds: Record<ListedType, WorkOrderKind> = {
  issue: {
    ...work,
    category: "Issue",
    choice: "Issue",
    isOffered: (page) => isCustomerApplication(page) && hasSites(page),
    statusLabels: ["Open", "Auto closed"],
    statusOptions: ["Open", "Closed"],
    hiddenColumns: ["address", ...fuelColumns],
    widths: { id: 154, entity_name: 130, priority: 84, alert_stage: 64, status: 130 },
    details: ["due_time", "priority", "assigned_to", "alert_users", "actions"],
    isReported: true,
  },
  maintenance: {
    ...work,
    category: "Maintenance",
    choice: "Maintenance",
    isOffered: (page) => isCustomerApplication(page) || !deliversFuel(page),
    hiddenColumns: ["id", "priority", "assigned_to", "address", ...fuelColumns],
    details: ["customer_name", "due_at_maintenance", "due_time", "alert_users", "alert_stage", "actions"],
    hasPreAlerts: true,
  },
  fuel_delivery: {
    ...work,
    category: "Fuel Delivery",
    choice: "Fuel Delivery",
    isOffered: (page) =>
      !isCustomerApplication(page) && (deliversFuel(page) || viewerOf(page).side === "owner"),
    hiddenColumns: [
      "id",
      "priority",
      "assigned_to",
      "alert_stage",
      "alerted_users",
      "due_at",
      ...fuelColumns,
    ],
    details: ["customer_name", "address", "fuel_level", "tank_capacity", "contact_person", "actions"],
    hasDateRange: true,
    isDelivery: true,
  },
  fuel_management: {
    ...work,
    category: "Fuel Fill",
    choice: "Fuel Management",
    isOffered: (page) =>
      isCustomerApplication(page) && page.enabled_features.includes("FuelManagement:FuelManagement"),
    isFirst: true,
    statusLabels: ["Open", "Approved", "Rejected", "Approval Pending"],
    statusOptions: ["Open", "Approved", "Rejected", "Approval Pending"],
    hiddenColumns: ["priority", "alert_stage", "due_at", "address", "update_time"],
    details: ["status", "alert_users", "remarks"],
    hasDateRange: true,
    needsApproval: true,
  },
  subscription: {
    ...work,
    isOffered: () => false,
    statusLabels: [undefined, "Renewed", "Cancelled"],
    actions: { done: "Renew", dismissed: "Cancel" },
    hiddenColumns: [],
    details: ["customer_name", "due_time", "alert_users", "alert_stage", "actions"],
    isRenewal: true,
  },
};

export const statusTones: readonly Tone[] = ["warning", "good", "neutral", "information"];
