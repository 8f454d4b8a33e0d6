import { render } from "@testing-library/react";
import type { ReactNode } from "react";
import { expect, test, vi } from "vitest";
import type { ListColumn } from "@/kit/lists/list-columns";
import { settings } from "@/data/settings";
import { setUserZone } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { phone } from "@/phone";
import { DueTime, StatusBadge } from "./cells";
import { RenewalCard, renewalColumns, WorkOrderCard, workOrderColumns } from "./columns";
import type { ListedType } from "./kinds";
import type { WorkOrder } from "./load";
import { ServiceActions } from "./ServiceActions";
import { ServiceDetails } from "./ServiceDetails";

const secondsOf = (text: string) => Date.parse(`${text}Z`) / 1000;
vi.useFakeTimers({ now: Date.parse("2026-11-17T10:00Z"), toFake: ["Date"] });
setUserZone("UTC");

const orderOf = (type: ListedType, more: Partial<WorkOrder> = {}): WorkOrder => ({
  id: 5,
  type,
  status: 0,
  title: "Refill",
  customer_id: 3001,
  customer_name: "Mills",
  entity_id: 7,
  entity_name: "DG 1",
  site_id: 1,
  generated_at: secondsOf("2026-11-01T08:00"),
  update_time: secondsOf("2026-11-02T09:00"),
  due_at: secondsOf("2026-11-20T11:00"),
  due_hours: 120,
  alert_stage: "Pre-Alert 1",
  alerted_users: ["Ann", "Bob", "Cy", "Di"],
  assigned_to: [
    { id: 1, name: "Ann" },
    { id: 2, name: "Bob" },
  ],
  priority: "critical",
  ticket_data: {
    maintenance_required_runhour: 500,
    maintenance_required_timout: 180,
    address: "Mill Road 1",
    lat: 18.5,
    long: 73.9,
    current_fuel_percentage: 25,
    tank_capacity: 200,
    fuel_contact_name: "Gina",
    fuel_contact_number: "+911",
    fuel_filled: 45,
    system_fuel_filled: "46.5",
    fuel_filled_time: secondsOf("2026-11-02T06:30"),
  },
  update_by: "Cy",
  requested_by: "Will",
  request_time: secondsOf("2026-11-02T07:00"),
  notes: { note: "No receipt" },
  ...more,
});
const hostOf = (application_id: number) => ({ client_id: 3001, application_id, ask: () => {} });

const textOf = (node: ReactNode) => {
  const { container, unmount } = render(<>{node}</>);
  const text = container.textContent;
  unmount();
  return text;
};
const rowOf = (columns: readonly ListColumn<WorkOrder>[], order: WorkOrder) =>
  columns.map(({ title, render: draw }) => `${String(title)}: ${textOf(draw(order))}`);

test("only a done work order has a tick", () => {
  const hasTick = (status: number) => {
    const { container, unmount } = render(<StatusBadge order={orderOf("maintenance", { status })} />);
    const icon = container.querySelector("svg");
    unmount();
    return icon !== null;
  };
  expect([0, 1, 2].map(hasTick)).toEqual([false, true, false]);
});

const title = "Title: RefillCreated on: 01 Nov 2026, 08:00";
const updated = "Last Updated: 02 Nov 2026, 09:00";
const alerted = "Alert Users: Ann, Bob, Cy +1 more";
/** A customer's own list names the site, too. */
const ownThing = `Thing: DG 1${settings.SITE_NAMES[0]}`;
const serviced = [
  "Due Time: 120 Run Hrs or 3 days",
  updated,
  "Alert Stage: Pre-Alert 1",
  alerted,
  "Status: IgnoreComplete",
];

/** A work order of which the platform tells no more than it must. */
const bare: Partial<WorkOrder> = {
  title: "",
  due_at: undefined,
  due_hours: undefined,
  alert_stage: undefined,
  alerted_users: undefined,
  assigned_to: undefined,
  priority: undefined,
  ticket_data: undefined,
};
const untitled = "Title: -Created on: 01 Nov 2026, 08:00";

const rows: [ListedType, number, string[], Partial<WorkOrder>?][] = [
  ["maintenance", 16, [title, ownThing, ...serviced]],
  ["maintenance", 17, ["Customer: Mills", title, "Thing: DG 1", ...serviced]],
  [
    "issue",
    16,
    [
      "ID: #5",
      title,
      ownThing,
      "Due Time: 20 Nov 2026, 11:00 In 3 days",
      "Priority: Critical",
      "Assigned to: Ann, Bob",
      updated,
      "Alert Stage: -",
      alerted,
      "Status: Open",
    ],
  ],
  [
    "fuel_delivery",
    12,
    ["Customer: Mills", title, "Thing: DG 1", "Address: Mill Road 1", updated, "Status: IgnoreComplete"],
  ],
  [
    "fuel_management",
    16,
    [
      "ID: #5",
      title,
      ownThing,
      "Assigned to: Ann, Bob",
      alerted,
      "System Filled: 46.50 L",
      "Technician Filled: 45 L",
      "Status: Open",
    ],
  ],
  [
    "maintenance",
    17,
    [
      "Customer: Mills",
      untitled,
      "Thing: DG 1",
      "Due Time: -",
      updated,
      "Alert Stage: -",
      "Alert Users: - ",
      "Status: IgnoreComplete",
    ],
    bare,
  ],
  [
    "issue",
    16,
    [
      "ID: #5",
      untitled,
      ownThing,
      "Due Time: -",
      "Priority: -",
      "Assigned to: -",
      updated,
      "Alert Stage: -",
      "Alert Users: - ",
      "Status: Open",
    ],
    bare,
  ],
  [
    "fuel_delivery",
    12,
    ["Customer: Mills", untitled, "Thing: DG 1", "Address: -", updated, "Status: IgnoreComplete"],
    bare,
  ],
  [
    "fuel_management",
    16,
    [
      "ID: #5",
      untitled,
      ownThing,
      "Assigned to: -",
      "Alert Users: - ",
      "System Filled: -",
      "Technician Filled: -",
      "Status: Open",
    ],
    bare,
  ],
];

test("the row of a work order says what belongs to its type, to its own people and to their partner", () => {
  const told = rows.map(([type, application_id, , more]) => [
    `${type} in application ${application_id}`,
    rowOf(
      workOrderColumns(type, hostOf(application_id), () => {}),
      orderOf(type, more),
    ),
  ]);
  expect(told).toEqual(rows.map(([type, id, row]) => [`${type} in application ${id}`, row]));
});

test.each<[ListedType, Partial<WorkOrder>, string]>([
  [
    "maintenance",
    { alert_stage: "Overdue", due_hours: -12, due_at: secondsOf("2026-11-13T22:00") },
    "Overdue since 12 Run Hrs or 3 days",
  ],
  [
    "subscription",
    { alert_stage: "Overdue", due_hours: undefined, due_at: secondsOf("2026-11-15T08:00") },
    "Overdue since 2 days",
  ],
  ["issue", { due_at: secondsOf("2026-11-15T08:00") }, "15 Nov 2026, 08:00 Overdue since 2 days"],
  // It isn't due any more.
  ["maintenance", { status: 1, alert_stage: "Overdue", due_hours: -12 }, "-"],
  ["issue", { status: 1 }, "-"],
])("since when a work order is overdue: %s with %j", (type, more, text) => {
  expect(textOf(<DueTime order={orderOf(type, more)} />)).toBe(text);
});

test.each<[ListedType, number, string]>([
  ["maintenance", 2, "Ignoredby Cy on 02 Nov, 09:00 at Pre-Alert 1 stage"],
  ["fuel_delivery", 1, "Completedby Cy on 02 Nov, 09:00 (Fuel Filled: 45 L)"],
  ["fuel_management", 3, "Approval PendingClosed by Will on 02 Nov, 07:00"],
  ["subscription", 1, "Renewedby Cy on 02 Nov, 09:00"],
])("how a work order ended: %s at status %i", (type, status, text) => {
  expect(textOf(<ServiceActions order={orderOf(type, { status })} host={hostOf(17)} />)).toBe(text);
});

test("the row of a subscription that is to be renewed", () => {
  const ticket_data = { thing_type: 18, thing_count: 4, billing_cycle: "monthly" };
  const renewal = orderOf("subscription", { alert_stage: "Due", ticket_data });
  expect(rowOf(renewalColumns(hostOf(12), [{ value: 18, name: "DG Set" }]), renewal)).toEqual([
    "Payee: Mills",
    "Customer: DG 1",
    "Thing Type: DG Set",
    "Quantity: 4",
    "Billing Frequency: Monthly",
    "Due in: 120 Run Hrs or 3 days",
    "Alert Stage: Due01 Nov 2026, 08:00",
    alerted,
    "Status: CancelRenew",
  ]);
  expect(textOf(<RenewalCard order={renewal} columns={renewalColumns(hostOf(12))} />)).toBe(
    "MillsDG 1Thing TypeQuantity4Billing FrequencyMonthlyDue in120 Run Hrs or 3 days" +
      "Alert StageDue01 Nov 2026, 08:00Alert UsersAnn, Bob, Cy +1 moreCancelRenew",
  );
  const uncounted = { ...renewal, ticket_data: { thing_count: -1 } };
  expect(rowOf(renewalColumns(hostOf(12)), uncounted).slice(2, 5)).toEqual([
    "Thing Type: ",
    "Quantity: ",
    "Billing Frequency: ",
  ]);
  // Only the owner may end one.
  expect(rowOf(renewalColumns(hostOf(17), []), renewal).at(-1)).toBe("Status: Renew");
});

test.each<[ListedType, number, string]>([
  ["maintenance", 0, "RefillPendingDG 1 | Generated at 08:00, 01-11-26 Pre-Alert 1"],
  ["issue", 0, "#5 RefillOpenDG 1 | Generated at 08:00, 01-11-26 "],
  ["fuel_delivery", 1, "RefillCompletedDG 1 | Generated at 08:00, 01-11-26 "],
])("the card of a work order on a phone: %s at status %i", (type, status, text) => {
  expect(textOf(<WorkOrderCard order={orderOf(type, { status })} onOpen={() => {}} />)).toBe(text);
});

const details: [ListedType, number, string[], WorkOrder["ticket_data"]?][] = [
  [
    "maintenance",
    0,
    [
      "Customer Name:Mills",
      "Thing Name:DG 1",
      "Due at:500 Run Hrs or 180 days",
      "Due Time:120 Run Hrs or 3 days",
      "Alert Users:Ann, Bob, Cy +1 more",
      "Alert Stage:Pre-Alert 101 Nov 2026, 08:00",
      "Created On01 Nov 2026, 08:00",
      "CategoryMaintenance",
      "Actions:IgnoreComplete",
    ],
  ],
  [
    "issue",
    1,
    [
      "Thing Name:DG 1",
      "Due Time:-",
      "Priority:Critical",
      "Assigned to:Ann, Bob",
      "Alert Users:Ann, Bob, Cy +1 more",
      "Created On01 Nov 2026, 08:00",
      "CategoryIssue",
      "Status:Auto closed02 Nov, 09:00",
    ],
  ],
  [
    "fuel_delivery",
    1,
    [
      "Customer Name:Mills",
      "Thing Name:DG 1",
      "Address:Mill Road 1Open in maps",
      "Current fuel Level:50 L (25%)",
      "Tank capacity:200 L",
      "Contact Person:Gina (+911)",
      "Created On01 Nov 2026, 08:00",
      "CategoryFuel Delivery",
      "Actions:Completedby Cy on 02 Nov, 09:00 (Fuel Filled: 45 L)",
    ],
  ],
  [
    "fuel_management",
    3,
    [
      "Status:Approval PendingClosed by Will on 02 Nov, 07:00",
      "Thing Name:DG 1",
      "Alert Users:Ann, Bob, Cy +1 more",
      "Created On01 Nov 2026, 08:00",
      "CategoryFuel Fill",
      "Fuel Filled by Technician45 L",
      "System fill46.50 L(Filled on: 02 Nov, 06:30)",
    ],
  ],
  [
    "fuel_management",
    2,
    [
      "Status:RejectedClosed by Will on 02 Nov, 07:00",
      "Remarks:No receipt",
      "Thing Name:DG 1",
      "Alert Users:Ann, Bob, Cy +1 more",
      "Created On01 Nov 2026, 08:00",
      "CategoryFuel Fill",
      "Fuel Filled by Technician45 L",
      "System fill0.00 L",
    ],
    // The sensor has measured, and found nothing.
    { fuel_filled: 45, system_fuel_filled: 0 },
  ],
  [
    "fuel_management",
    1,
    [
      "Status:ApprovedClosed by Will on 02 Nov, 07:00",
      "Remarks:No receipt",
      "Thing Name:DG 1",
      "Alert Users:Ann, Bob, Cy +1 more",
      "Created On01 Nov 2026, 08:00",
      "CategoryFuel Fill",
      "Fuel Filled by Technician45 L",
      "System fillNA",
    ],
    { fuel_filled: 45 },
  ],
];

test("the details of a work order say what belongs to its type and status", () => {
  const told = details.map(([type, status, , ticket_data]) => {
    const { unmount } = render(
      <ServiceDetails
        order={orderOf(type, { status, ...(ticket_data && { ticket_data }) })}
        pageLoading={false}
        host={hostOf(17)}
        usersList={[]}
        reload={() => {}}
        onEntries={() => {}}
        goBackToList={() => {}}
      />,
    );
    const lines = textsOf("#service_details_id dl > *");
    unmount();
    return [`${type} at status ${status}`, lines];
  });
  expect(told).toEqual(details.map(([type, status, lines]) => [`${type} at status ${status}`, lines]));
});

test("the driver is led to the address of a delivery", async () => {
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  render(
    <ServiceDetails
      order={orderOf("fuel_delivery")}
      pageLoading={false}
      host={hostOf(17)}
      usersList={[]}
      reload={() => {}}
      onEntries={() => {}}
      goBackToList={() => {}}
    />,
  );
  await press("Open in maps");
  expect(openOutside.mock.calls).toEqual([[expect.stringMatching(/=18\.5,73\.9$/)]]);
});
