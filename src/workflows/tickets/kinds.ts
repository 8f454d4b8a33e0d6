import type { ServiceType } from "@/data/records";
import type { Tone } from "@/kit/text/StateTag";

export type ListedType = Exclude<ServiceType, "calibration">;

export const TicketStatus = { open: 0, done: 1, dismissed: 2, awaitingApproval: 3 } as const;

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

interface TicketKind {
  category?: string;
  /** Its name among the types to choose from. */
  choice?: string;
  /** By status. A ticket whose status has no label waits for an action. */
  statusLabels: readonly (string | undefined)[];
  /** Of the filter, by status. */
  statusOptions: readonly string[];
  hiddenColumns: readonly ColumnKey[];
  details: readonly DetailKey[];
  hasDateRange?: boolean;
}

const work = {
  statusLabels: [undefined, "Completed", "Ignored"],
  statusOptions: ["Pending", "Completed", "Ignored"],
};
const fuelColumns = ["system_filled", "technician_filled"] as const;

export const ticketKinds: Record<ListedType, TicketKind> = {
  maintenance: {
    ...work,
    category: "Maintenance",
    choice: "Maintenance",
    hiddenColumns: ["id", "priority", "assigned_to", "address", ...fuelColumns],
    details: ["customer_name", "due_at_maintenance", "due_time", "alert_users", "alert_stage", "actions"],
  },
  fuel_delivery: {
    ...work,
    category: "Fuel Delivery",
    choice: "Fuel Delivery",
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
  },
  issue: {
    category: "Issue",
    choice: "Issue",
    statusLabels: ["Open", "Auto closed"],
    statusOptions: ["Open", "Closed"],
    hiddenColumns: ["address", ...fuelColumns],
    details: ["due_time", "priority", "assigned_to", "alert_users", "actions"],
  },
  fuel_management: {
    category: "Fuel Fill",
    choice: "Fuel Management",
    statusLabels: ["Open", "Approved", "Rejected", "Approval Pending"],
    statusOptions: ["Open", "Approved", "Rejected", "Approval Pending"],
    hiddenColumns: ["priority", "alert_stage", "due_at", "address", "update_time"],
    details: ["status", "alert_users", "remarks"],
    hasDateRange: true,
  },
  subscription: {
    ...work,
    statusLabels: [undefined, "Renewed", "Cancelled"],
    hiddenColumns: [],
    details: ["customer_name", "due_time", "alert_users", "alert_stage", "actions"],
  },
};

export const statusTones: readonly Tone[] = ["warning", "good", "neutral", "information"];
