import { render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { expect, test } from "vitest";
import type { RentalOrder } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import { nobody } from "../people";
import { type RentalPageType, vendorOfType } from "../rules";
import { cardOf, createColumns } from "./columns";

setUserZone("Asia/Kolkata");

const order: RentalOrder & { id: number } = {
  id: 4,
  order_id: 4,
  custom_order_id: "A/1",
  customer_name: "Mill",
  start_date: readIsoTime("2026-11-16T10:00:00"),
  end_date: readIsoTime("2026-11-18T19:00:00"),
  order_type: "closed",
  rent_status: "ongoing",
  asset_count: 2,
  bill: 1234.5,
  assigned_to: 70,
  assets: [{ thing_name: "MH 12", group_name: "Orlan" }],
  user_list: [{ is_approved: true }],
};

function tell(type: RentalPageType, role_type: number, change: Partial<RentalOrder> = {}) {
  const listing = {
    vendor: vendorOfType(type, { vendor_id: 5, role_type }),
    listPath: "/o",
    page: 1,
    pageSize: 25,
    currency: "₹",
    people: { ...nobody, salesExecutiveList: { 70: "Asha" } },
    go: noop,
    deleteOpen: noop,
    openFeedback: noop,
  };
  const row = { ...order, ...change };
  const columns = createColumns(listing);
  const { container } = render(
    <MemoryRouter>
      {columns.map(({ key, title, render: draw }) => (
        <section key={key}>
          {title}: {draw(row)}
        </section>
      ))}
      {cardOf(listing)(row)}
    </MemoryRouter>,
  );
  const cells = [...container.querySelectorAll("section")].map(({ textContent }) => textContent);
  return { cells, card: screen.getByRole("article").textContent };
}

const dates = ["Start Date: 16 Nov 2026", "End Date: 18 Nov 2026"];
const drive = [
  "Enquiry No.: A/1",
  "Customer: Mill",
  "Start Date: 16 Nov 2026, 10:00",
  "Asset: Orlan (MH 12)",
  "Assigned To: Asha",
  "Status: Ongoing",
];

test.each<[string, RentalPageType, number, Partial<RentalOrder>, string[], string]>([
  [
    "an order by the day",
    "others",
    3,
    {},
    [
      "Order ID: A/1",
      "Customer: Mill",
      ...dates,
      "Order Type: Closed",
      "Things: 2",
      "Status: Ongoing",
      "Bill (₹): expected 1234.50",
    ],
    "MillA/116/11/2026 - 18/11/2026Ongoing",
  ],
  [
    "one that is over, whose bill is final",
    "others",
    3,
    { rent_status: "completed" },
    [
      "Order ID: A/1",
      "Customer: Mill",
      ...dates,
      "Order Type: Closed",
      "Things: 2",
      "Status: Completed",
      "Bill (₹): 1234.50",
    ],
    "MillA/116/11/2026 - 18/11/2026Completed",
  ],
  [
    "one without an end",
    "others",
    3,
    { order_type: "open", end_date: 0, custom_order_id: "" },
    [
      "Order ID: #4",
      "Customer: Mill",
      dates[0]!,
      "End Date: NA (Open order)",
      "Order Type: Open",
      "Things: 2",
      "Status: Ongoing",
      "Bill (₹): 1234.50",
    ],
    "Mill#416/11/2026 - NAOngoing",
  ],
  [
    "a ride",
    "bike_rental",
    3,
    {},
    [
      "Order ID: A/1",
      "Customer: Mill",
      ...["Start Date: 16 Nov 2026, 10:00", "End Date: 18 Nov 2026, 19:00"],
      "Asset: Orlan (MH 12)",
      "Documents:  Verified",
      "Status: Ongoing",
      "Bill (₹): 1234.50",
    ],
    "MillA/116/11/2026, 10:00 - 18/11/2026, 19:00Ongoing Verified",
  ],
  ["a test drive", "test_drive", 9, {}, drive, "MillA/116/11/2026, 10:00 - 18/11/2026, 19:00Ongoing"],
  [
    "a new test drive, where nobody approves them",
    "test_drive",
    9,
    { rent_status: "approval_pending" },
    [...drive.slice(0, -1), "Status: New Order"],
    "MillA/116/11/2026, 10:00 - 18/11/2026, 19:00New Order",
  ],
  [
    "one that can be rated",
    "test_drive_v2",
    1,
    {},
    [...drive, "Action: "],
    "MillA/116/11/2026, 10:00 - 18/11/2026, 19:00Ongoing",
  ],
  [
    "one that waits for its approval",
    "test_drive_v2",
    9,
    { rent_status: "approval_pending" },
    [...drive.slice(0, -1), "Status: New Order (Approval Pending)"],
    "MillA/116/11/2026, 10:00 - 18/11/2026, 19:00New Order (Approval Pending)",
  ],
])("the row and the card of %s", (_, type, role, change, cells, card) => {
  expect(tell(type, role, change)).toEqual({ cells, card });
  expect(screen.queryAllByRole("button", { name: /Feedback of/ })).toHaveLength(
    type === "test_drive_v2" && role === 1 ? 2 : 0,
  );
});
