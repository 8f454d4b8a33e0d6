import { render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { expect, test } from "vitest";
import { RoleType } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import { textsOf } from "@/kit/fake-user";
import { nobody } from "../people";
import { type RentalPageType, vendorOfType } from "../rules";
import { cardOf, createColumns } from "./columns";

setUserZone("Asia/Kolkata");
const LOOKS_ONLY = 9;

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
  return { cells: textsOf("section", container), card: textsOf("article", container)[0] };
}

test("rentals, rides and test drives each have their own columns, and the same in short on a phone's cards", () => {
  const kinds = ["others", "bike_rental", "test_drive"] as const;
  expect(kinds.map((kind) => tell(kind, LOOKS_ONLY))).toEqual([
    {
      cells: [
        ...["Order ID: A/1", "Customer: Mill", "Start Date: 16 Nov 2026", "End Date: 18 Nov 2026"],
        ...["Order Type: Closed", "Things: 2", "Status: Ongoing", "Bill (₹): expected 1234.50"],
      ],
      card: "MillA/116/11/2026 - 18/11/2026Ongoing",
    },
    {
      cells: [
        ...["Order ID: A/1", "Customer: Mill"],
        ...["Start Date: 16 Nov 2026, 10:00", "End Date: 18 Nov 2026, 19:00"],
        ...["Asset: Orlan (MH 12)", "Documents:  Verified", "Status: Ongoing", "Bill (₹): 1234.50"],
      ],
      card: "MillA/116/11/2026, 10:00 - 18/11/2026, 19:00Ongoing Verified",
    },
    {
      cells: [
        ...["Enquiry No.: A/1", "Customer: Mill", "Start Date: 16 Nov 2026, 10:00"],
        ...["Asset: Orlan (MH 12)", "Assigned To: Asha", "Status: Ongoing"],
      ],
      card: "MillA/116/11/2026, 10:00 - 18/11/2026, 19:00Ongoing",
    },
  ]);
});

test.each<[string, RentalPageType, Partial<RentalOrder>, string[], string]>([
  [
    "a rental that is over has its final bill",
    "others",
    { rent_status: "completed" },
    ["Status: Completed", "Bill (₹): 1234.50"],
    "Completed",
  ],
  [
    "a rental without an end says so, and one without a name has its number",
    "others",
    { order_type: "open", end_date: 0, custom_order_id: "" },
    ["Order ID: #4", "End Date: NA (Open order)", "Order Type: Open", "Bill (₹): 1234.50"],
    "Mill#416/11/2026 - NA",
  ],
  [
    "a test drive that nobody has to approve is new",
    "test_drive",
    { rent_status: "approval_pending" },
    ["Status: New Order"],
    "New Order",
  ],
  [
    "a test drive says that it waits for its approval",
    "test_drive_v2",
    { rent_status: "approval_pending" },
    ["Status: New Order (Approval Pending)"],
    "New Order (Approval Pending)",
  ],
])("in the list %s", (_, type, change, cells, state) => {
  const told = tell(type, LOOKS_ONLY, change);
  expect(told.cells).toEqual(expect.arrayContaining(cells));
  expect(told.card).toContain(state);
});

test("a test drive can be rated from its row and its card by who may change it", () => {
  const ratings = () => screen.queryAllByRole("button", { name: "Feedback of A/1" });
  tell("test_drive_v2", LOOKS_ONLY);
  expect(ratings()).toHaveLength(0);
  expect(tell("test_drive_v2", RoleType.administrator).cells).toContain("Action: ");
  expect(ratings()).toHaveLength(2);
});
