import {
  notes,
  addOrder,
  at,
  booked,
  DRIVES,
  DRIVES_WITH_APPROVAL,
  entered,
  fixed,
  formOpens,
  isFormOpen,
  isOffered,
  open,
  ORDERS,
  pick,
  pricesWith,
  signIn,
  save,
} from "../fake-orders";
import { screen, waitFor } from "@testing-library/react";
import { expect, test } from "vitest";
import { RoleType } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { choose, press, textsOf, type } from "@/kit/fake-user";

test.each<[string, string, () => unknown, string, object]>([
  [
    "somebody new",
    "9000000001",
    () => type("Customer Name *", "Ravi"),
    "undefined",
    { customer_name: "Ravi", mobile_no: "+919000000001" },
  ],
  ["a customer whose number is typed", "9123456780", () => screen.getByText("Ira (+919123456780)"), "30", {}],
  ["a customer whose name is chosen", "", () => choose("Customer Name *", "Ira (+919123456780)"), "30", {}],
])("a test drive is entered for %s", async (_, number, enterOrReadName, client, person) => {
  const page = await open(DRIVES, ORDERS, booked, {
    "/vendors/2149/store/item-groups/list": { groups: [{ id: 21, name: "Orlan" }] },
    "customers/list": {
      customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780", status: "active" }],
    },
  });
  await addOrder();
  type("Enquiry Number:", "ENQ-7");
  await pick("Date *", "2026-11-18");
  await pick("Time *", "30", "PM", "OK");
  await choose("Select Product *", "Orlan");
  type("Mobile Number *", number);
  await enterOrReadName();
  const asked = page.asked.length;
  await save();
  expect(page.asked.length).toBeGreaterThan(asked);
  expect(page.taken()).toEqual([
    [
      `/vendors/2149/applications/16/clients/${client}/rental-orders/add`,
      {
        order_purpose: "test_drive",
        custom_order_id: "ENQ-7",
        ...person,
        order_type: "open",
        start_date: at("11-18T12:30"),
        end_date: 0,
        thing_groups: [21],
        things: [],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: pricesWith({}),
        assigned_to: 0,
      },
    ],
  ]);
  expect(isFormOpen()).toBe(false);
});

test("a car that is moved without a customer is entered without one", async () => {
  const page = await open(DRIVES, ORDERS, booked, {
    "item-groups/list": { groups: [{ id: 21, name: "Orlan" }] },
  });
  await addOrder();
  await choose("Type *", "Internal Transfer");
  expect(screen.queryByLabelText("Mobile Number *")).toBeNull();
  await pick("Date *", "2026-11-18");
  expect(isOffered("2026-11-16")).toBe(false);
  await pick("Time *", "30", "PM", "OK");
  await choose("Select Product *", "Orlan");
  type("Site Address", "Pune");
  page.loseAnswers();
  await save();
  // It may be there all the same.
  expect(page.asked.at(-1)).toBe("page_no=1&results_per_page=25&user_details=true");
  expect(page.taken()).toEqual([
    [
      "/vendors/2149/applications/16/clients/2149/rental-orders/add",
      {
        order_purpose: "internal_transfer",
        order_type: "open",
        start_date: at("11-18T12:30"),
        end_date: 0,
        thing_groups: [21],
        things: [],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: pricesWith({}),
        assigned_to: 0,
        location: { address: "Pune" },
      },
    ],
  ]);
});

test("a representative who may not see the hub's users enters a test drive all the same", async () => {
  signIn({ user_id: 70, logged_in_user_role_type: RoleType.salesRepresentative });
  await open(DRIVES, ORDERS, booked, {
    "customers/list": { customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780", status: "active" }] },
    "users/list": { status: 403 },
  });
  await addOrder();
  await choose("Customer Name *", "Ira (+919123456780)");
  await save();
  // Nothing is missing but what was left open here.
  expect(textsOf("[role=dialog] .ant-form-item-explain-error")).toEqual([
    "Please select a start date",
    "Please select a product",
  ]);
});

test("a test drive begins with what is stored, and is saved with its car, its representative and the new note", async () => {
  const drive: RentalOrder = {
    order_id: 6,
    custom_order_id: "ENQ-6",
    customer_id: 30,
    customer_name: "Ira",
    purpose: "test_drive",
    rent_status: "approval_pending",
    order_type: "open",
    created_by: 70,
    start_date: at("11-18T10:00"),
    location: { address: "Pune", lat: 18.5, long: 73.8 },
    assets: [{ group_id: 21, group_name: "Orlan" }],
  };
  const person = (contact_id: number, first_name: string) => ({
    contact_id,
    first_name,
    role_details: [{ role_type: 7 }],
    activation_status_details: [{ application_id: 17, is_active: 1 }],
  });
  const page = await open(DRIVES, `${ORDERS}/6/edit`, drive, {
    "/clients/2149/customers/list": {
      customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780", status: "active" }],
    },
    "/clients/2149/applications/17/users/list": { user_details: [person(70, "Asha"), person(71, "Sunil")] },
    "/vendors/2149/applications/16/things/list?thing_group=21": { things: [{ id: 1, name: "Car 1" }] },
    "/vendors/2149/applications/16/rental-orders/6/notes/list": {
      notes: [{ added_by: 71, added_at: at("11-16T16:05"), note: "Calls back" }],
    },
  });
  await waitFor(() => expect(notes()).not.toEqual([]));
  await formOpens();
  expect(entered()).toEqual([
    ...["Test Drive", "+91", "Ira (+919123456780)", "Asha", "Orlan", "Select Asset"],
    ...["ENQ-6", "91234 56780", "18 November", "10:00 AM", "Pune"],
  ]);
  expect(fixed().filter(Boolean)).toEqual([
    ...["Type *", "Mobile Number *", "Customer Name *", "Select Product *"],
  ]);
  expect(notes()).toEqual(["Calls backSunil, 16 Nov 04:05 PM"]);
  expect(screen.getByText("Order added by:").textContent).toBe("Order added by: Asha");
  await choose("Assign Asset", "Car 1");
  // The place on the map stays.
  type("Site Address", "Pune, Gate 4");
  type("Notes", " Wants red ");
  await save();
  expect(page.taken()).toEqual([
    [
      "/vendors/2149/applications/16/clients/30/rental-orders/6/edit",
      {
        order_purpose: "test_drive",
        custom_order_id: "ENQ-6",
        order_type: "open",
        start_date: drive.start_date,
        end_date: 0,
        things: [1],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: pricesWith({}),
        assigned_to: 70,
        location: { address: "Pune, Gate 4", lat: 18.5, long: 73.8 },
        notes: "Wants red",
      },
    ],
  ]);
});

test("a note that was saved although the answer was lost leaves the form, or it would be written twice", async () => {
  const notes: object[] = [];
  const drive = { ...booked, start_date: at("11-18T10:00"), assets: [{ group_id: 21, group_name: "Orlan" }] };
  const page = await open(DRIVES, `${ORDERS}/6/edit`, drive, { "6/notes/list": { notes } });
  await formOpens();
  type("Notes", "Wants red ");
  notes.push({ note: "Wants red" });
  page.loseAnswers();
  await save();
  await waitFor(() => expect(screen.getByLabelText("Notes")).toHaveProperty("value", ""));
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([{ notes: "Wants red" }]);
});

test("whoever approves test drives does so by saving one that waits for it", async () => {
  signIn({ user_id: 70, logged_in_user_role_type: RoleType.testDriveApprover });
  const drive: RentalOrder = {
    ...booked,
    rent_status: "approval_pending",
    start_date: at("11-18T10:00"),
    assets: [{ group_id: 21, group_name: "Orlan" }],
  };
  const page = await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/edit`, drive, {
    "customers/list": { customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780", status: "active" }] },
  });
  await formOpens();
  expect(textsOf("[role=dialog] .ant-drawer-title")).toEqual(["Approve Order"]);
  await press("Approve");
  expect(page.taken()).toEqual([
    [
      "/vendors/2325/applications/16/clients/30/rental-orders/6/edit",
      {
        order_purpose: "test_drive",
        custom_order_id: "ENQ-6",
        order_type: "open",
        start_date: drive.start_date,
        end_date: 0,
        thing_groups: [21],
        things: [],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: pricesWith({}),
        assigned_to: 0,
        rental_status: "customer_approved",
      },
    ],
  ]);
  expect(isFormOpen()).toBe(false);
});
