import {
  at,
  DAYS,
  figure,
  formOpens,
  notices,
  open,
  ORDERS,
  partner,
  picture,
  ride,
  ridersOf,
  shows,
  signIn,
  STORE,
} from "../fake-orders";
import { act, fireEvent, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { choose, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";

test.each([
  ["who only looks at rides sees no rider's documents", STORE, 3, "You are not authorised to edit orders."],
  ["a rental has no rider's documents", DAYS, 1, "Only orders of the rental store have this step."],
])("%s, not even at their address", async (_, vendor_id, role, told) => {
  signIn({ user_id: 70, logged_in_user_role_type: role });
  await open(vendor_id, `${ORDERS}/4/doc-verification`, ride, partner);
  await screen.findByText(told);
  expect(document.querySelector(".document-sides")).toBeNull();
});

const leave = () => act(async () => void fireEvent.click(document.querySelector(".ant-modal-close")!));

test("whoever rejects a rider's documents reads that in the dialog and in the list", async () => {
  const rejected = ridersOf(2, { document_remarks: "Blurred" });
  const page = await open(STORE, ORDERS, ride);
  page.after("documents/edit", rejected);
  const shown = () => textsOf(".order-review, .order-documents");
  expect(document.querySelector(".order-documents")!.getAttribute("href")).toBe(
    `${ORDERS}/4/doc-verification`,
  );
  await press("ZR-4");
  await shows(".order-review");
  const [rider, sides] = ["Documents ApprovalLeela · ZR-4", "FrontBack"];
  expect(shown()).toEqual([
    " To review",
    `${rider}Aadhaar Unverified${sides}Driving License Unverified${sides}ApproveReject`,
  ]);
  // Who unticks one by mistake ticks it again, beside the other.
  const aadhaar = screen.getByLabelText("Aadhaar", { selector: "input" });
  await act(async () => void fireEvent.click(aadhaar));
  await act(async () => void fireEvent.click(aadhaar));
  type("Remarks", "Blurred");
  await press("Reject");
  expect(page.taken()).toEqual([
    [
      "/vendors/2067/clients/30/users/8/documents/edit",
      { aadhar_verified: 2, dl_verified: 2, document_remarks: "Blurred" },
    ],
  ]);
  expect(shown()).toEqual([
    " Rejected",
    `${rider}Aadhaar Rejected${sides}Driving License Rejected${sides}Remarks added: Blurred`,
  ]);
  // Whoever has come from the list and closes the dialog goes on to the bike, also then.
  await leave();
  await waitFor(() => expect(textsOf("[role=dialog] .ant-drawer-title")).toEqual(["Add Asset"]));
});

test("whoever approves a rider's documents is led on to the bike", async () => {
  const path = `${ORDERS}/4/doc-verification?order_clicked=true`;
  // Each reply has new links to the same pictures.
  let replies = 0;
  const signed = {
    back: "/back.png",
    get front() {
      return `/front.png?signature=${++replies}`;
    },
  };
  const order = { ...ride, user_list: [{ id: 8, documents: { aadhar: signed, driving_licence: signed } }] };
  const page = await open(STORE, path, order);
  page.after("documents/edit", ridersOf(1));
  await screen.findByLabelText("Approve");
  await press("Approve");
  await formOpens();
  expect(textsOf("[role=dialog] .ant-drawer-title")).toEqual(["Add Asset"]);
});

test("on a phone, too, a rider's only document is reviewed, and the other one is said to be missing", async () => {
  vi.stubGlobal("innerWidth", 390);
  const order = { ...ride, ...ridersOf(undefined, { driving_licence: {} }) };
  const page = await open(STORE, `${ORDERS}/4/doc-verification`, order);
  await screen.findByLabelText("Approve");
  expect(textsOf(".order-review .document-sides header")).toEqual([
    "Aadhaar Unverified",
    "Driving LicenseNot uploaded",
  ]);
  await press("Approve");
  expect(page.taken().map(([, sent]) => sent)).toEqual([{ aadhar_verified: 1 }]);
});

test("who opens the documents of an approved rider can look at them, and reject one after all", async () => {
  const reviewed = {
    aadhar: { ...picture, verified: 1 as const },
    driving_licence: { ...picture, verified: 2 as const },
  };
  const page = await open(STORE, `${ORDERS}/4/doc-verification`, { ...ride, ...ridersOf(1) });
  page.after("documents/edit", { user_list: [{ id: 8, documents: reviewed }] });
  await shows(".order-review .document-sides");
  const shown = () => textsOf(".order-review .document-sides header");
  expect(shown()).toEqual(["Aadhaar verified", "Driving License verified"]);
  await act(
    async () => void fireEvent.click(screen.getByLabelText("Driving License", { selector: "input" })),
  );
  await press("Reject");
  expect(page.taken().map(([, sent]) => sent)).toEqual([{ dl_verified: 2 }]);
  expect(shown()).toEqual(["Aadhaar verified", "Driving License Rejected"]);
  await leave();
  await waitFor(() => expect(isDialogOpen()).toBe(false));
  expect(page.taken()).toEqual([]);
});

test("a document is approved only as it was looked at, and only if it is ticked", async () => {
  const page = await open(STORE, `${ORDERS}/4/doc-verification`, ride);
  await screen.findByLabelText("Approve");
  const driving_licence = { ...picture, front: "/other.png" };
  page.byOthers({ user_list: [{ id: 8, documents: { aadhar: picture, driving_licence } }] });
  await press("Approve");
  expect(page.taken()).toEqual([]);
  expect(notices()).toContain("The documents have changed since you opened them. Nothing was sent.");
  await shows('.order-review [src*="other.png"]');
  await act(async () => void fireEvent.click(screen.getByLabelText("Aadhaar", { selector: "input" })));
  type("Remarks", "Clear");
  page.after("documents/edit", {
    user_list: [
      { id: 8, documents: { aadhar: picture, driving_licence: { ...driving_licence, verified: 1 } } },
    ],
  });
  await press("Approve");
  // The next decision has its own remarks.
  await act(async () => void fireEvent.click(screen.getByLabelText("Aadhaar", { selector: "input" })));
  await press("Reject");
  expect(page.taken().map(([, sent]) => sent)).toEqual([
    { dl_verified: 1, document_remarks: "Clear" },
    { aadhar_verified: 2 },
  ]);
});

test("a booking gets its bike, its items and another id, and then shows them with its price", async () => {
  // It holds the last helmets.
  const inventory_items = [{ id: 7, name: "Helmet", quantity: 2 }];
  const approved = { ...ride, ...ridersOf(1), inventory_items };
  const assets = [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }];
  const bill = {
    total_hour: 4,
    hourly_rate: 60,
    total_bill: 240,
    gst_percentage: 18,
    gst: 43.2,
    grand_total_bill: 283.2,
  };
  const page = await open(STORE, ORDERS, approved, {
    [`available?from_time=${ride.start_date}&upto_time=${ride.end_date}&group_id=21&customer_id=30`]: {
      things: [
        { id: 1, name: "Bike 1" },
        { id: 2, name: "Bike 2" },
      ],
    },
    "/customers/2067/inventories/list": {
      data: [
        { id: 7, name: "Helmet", stock_in_hand: 0 },
        { id: 8, name: "Lock", stock_in_hand: 5 },
      ],
    },
    [`21/bill?start_time=${ride.start_date}&end_time=${ride.end_date}`]: bill,
  });
  page.after("4/edit", {
    custom_order_id: "ZR-4B",
    assets,
    inventory_items: [
      { id: 7, name: "Helmet", quantity: 2 },
      { id: 8, name: "Lock", quantity: 1 },
    ],
  });
  await press("ZR-4");
  await formOpens();
  expect(textsOf("[role=dialog] .facts > *")).toEqual([
    "CustomerLeela",
    "Start date & time18 Nov 2026, 10:00",
    "End date & time18 Nov 2026, 14:00",
    "ProductZip City",
    "Duration4 hrs",
    "Hourly RateRs 60",
    "Total CostRs 283.2",
  ]);
  // An empty field gets the stored id again, and another one stays.
  for (const [typed, kept] of [
    ["", "ZR-4"],
    ["ZR-4B", "ZR-4B"],
  ] as const) {
    type("Order Id:", typed);
    fireEvent.blur(screen.getByLabelText("Order Id:"));
    expect(screen.getByLabelText("Order Id:")).toHaveProperty("value", kept);
  }
  await choose("Add Things *", "Bike 2");
  await press("Add item");
  await choose("Item 2", "Lock");
  type("Quantity 2", "1");
  await press("Save");
  expect(page.taken()).toEqual([
    [
      "/vendors/2067/applications/16/clients/30/rental-orders/4/edit",
      {
        custom_order_id: "ZR-4B",
        order_type: "closed",
        start_date: ride.start_date,
        end_date: ride.end_date,
        things: [2],
        inventory_items: [
          { id: 7, quantity: 2 },
          { id: 8, quantity: 1 },
        ],
      },
    ],
  ]);
  screen.getByText(/ZR-4B/);
  screen.getByText("Documents verified");
  expect(["Total Bill (Rs)", "Helmet", "Lock"].map(figure)).toEqual(["Rs 283.2", "2", "1"]);
});

test("whoever gives a booking its bike reads that a colleague has just given it another, and other hours, and may still decide", async () => {
  const things = [1, 2].map((id) => ({ id, name: `Bike ${id}` }));
  const approved = { ...ride, ...ridersOf(1) };
  const answers = { "rental-assets/available": { things } };
  const page = await open(STORE, `${ORDERS}/4/asset-assign`, approved, answers);
  await formOpens();
  // Its bike doesn't wait for the price.
  expect(textsOf("[role=dialog] [role=alert]")).toEqual(["The bill could not be loaded.Try again"]);
  await choose("Add Things *", "Bike 2");
  page.byOthers({
    end_date: at("11-18T16:00"),
    assets: [{ group_id: 21, group_name: "Zip City", thing_id: 1, thing_name: "Bike 1" }],
  });
  await press("Save");
  expect(page.taken()).toEqual([]);
  expect(notices()).toContainEqual(
    expect.stringMatching(
      /somebody else has changed this meanwhile\. End date & time: 18 Nov 2026, 16:00, Things: Bike 1$/,
    ),
  );
  await press("Save");
  // A ride has one bike.
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([{ end_date: at("11-18T16:00"), things: [2] }]);
});

test("a booking that lacks its product can't get a bike, and says so", async () => {
  const incomplete = { ...ride, ...ridersOf(1), assets: [] };
  const page = await open(STORE, `${ORDERS}/4/asset-assign`, incomplete);
  await formOpens();
  expect(textsOf("[role=dialog] [role=alert]")).toEqual([
    "Cannot add asset. The details of this order is incomplete.",
  ]);
  await press("Save");
  expect(page.taken()).toEqual([]);
});
