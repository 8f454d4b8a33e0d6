import { act, fireEvent, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { showToastsWith } from "@/data/toast";
import { choose, offered, press, textsOf, type } from "@/kit/fake-user";
import { address, applications, goTo, mill, names, north, open, problems } from "../fixtures";

afterEach(() => vi.unstubAllGlobals());

const toast = vi.fn<Parameters<typeof showToastsWith>[0]>();
showToastsWith(toast);
const told = (...words: string[]) => waitFor(() => expect(toast.mock.lastCall).toEqual(words));

test("customers that can't be loaded are no empty list, and no answer to a new filter", async () => {
  const failure = { status: "failure", message: "Too busy." };
  const answers: Record<string, object> = { "customers/list": failure };
  const platform = open(1, "", answers);
  await screen.findByText(/Too busy/);
  const counts = { user_count: 9, thing_count: 1, device_count: 2 };
  answers["customers/list"] = { customers: [{ ...north, ...counts }, mill], applications };
  await press("Try again");
  const all = ["Mill", "Northfield *"];
  await waitFor(() => expect(names()).toEqual(all));
  const sortBy = (title: string) => fireEvent.click(screen.getAllByText(title, { selector: "th *" })[0]!);
  for (const [title, sorted] of [
    ["Things", all.toReversed()],
    ["Users", all],
    ["Devices", all.toReversed()],
    ["Customer Name", all],
  ] as const) {
    sortBy(title);
    expect({ title, names: names() }).toEqual({ title, names: sorted });
  }
  expect(platform.asked()).toEqual(["/clients/1/customers/list", "/clients/1/customers/list"]);

  answers["customers/list"] = failure;
  await choose("Partner", "Northfield");
  await waitFor(() => expect(problems()).toEqual(["This list could not be loaded. Too busy."]));
  answers["customers/list"] = { customers: [{ ...mill, id: 8, name: "Dairy", vendor_id: 57 }], applications };
  await press("Try again");
  await waitFor(() => expect(names()).toEqual(["Dairy"]));
  expect(problems()).toEqual([]);
  const ofPartner = "/clients/1/customers/list?account_type=production&vendors=57";
  expect(platform.asked()).toEqual([ofPartner, ofPartner, "/clients/1/customers/list"]);

  // Partners alone are of any account type, and who was chosen before narrows nothing any more.
  await choose("Customers", "Dairy");
  expect(platform.asked()).toEqual([`${ofPartner}&clients=[8]`]);
  const trial = { ...north, id: 58, name: "Eastfield", account_type: "sandbox" };
  answers["customers/list"] = { customers: [north, trial], applications };
  await press("Partners Only");
  await waitFor(() => expect(names()).toEqual(["Eastfield *", "Northfield *"]));
  expect(platform.asked()).toEqual(["/clients/1/customers/list?vendor_only=true"]);
  answers["customers/list"] = { customers: [mill], applications };
  fireEvent.click(screen.getByText("All Customers"));
  await waitFor(() => expect(names()).toEqual(["Mill"]));
  expect(platform.asked()).toEqual(["/clients/1/customers/list?account_type=production"]);
});

test("who may not see the customers reads why", async () => {
  open(57, "", { "customers/list": { status: 403, message: "Your access has ended." } });
  await screen.findByText("Your access has ended.");
  expect(screen.queryByText("New Customer")).toBeNull();
});

test("who has no customers is asked to add some, and not who has none of the chosen kind", async () => {
  const answers = {
    "applications=[16]": { customers: [] },
    "/customers/list": { customers: [] as object[] },
  };
  open(57, "", answers);
  const invitation = await screen.findByText(/^No Customers! Please add/);
  Object.assign(answers["/customers/list"], { customers: [mill], applications });
  await act(async () => tellLostAnswer());
  await screen.findByText("Mill");
  await choose("Applications", "Machines");
  await screen.findByText("No customer matches.");
  expect(invitation.isConnected).toBe(false);
});

test("on a phone a partner finds one customer alone, and adds others in either way", async () => {
  vi.stubGlobal("innerWidth", 390);
  const dairy = { ...mill, id: 8, name: "Dairy" };
  const platform = open(57, "", {
    "clients=8": { customers: [dairy], applications },
    "/clients/57/customers/list": { customers: [mill, dairy], applications },
  });
  await screen.findByText("Mill");
  platform.asked();
  await press("Filters");
  await choose("Filter by Customer", "Dairy");
  await waitFor(() => expect(textsOf(".row-card-title")).toEqual(["Dairy"]));
  expect(platform.asked()).toEqual(["/clients/57/customers/list?clients=8"]);
  for (const [way, path] of [
    ["Quick Add", "/contacts/new?quick_add=true"],
    ["Detailed Addition", "/contacts/new"],
  ]) {
    await press("Add");
    await press(way!);
    expect(address()).toBe(path);
    await press("Close");
  }
  expect(textsOf(".row-card-title")).toEqual(["Dairy"]);
});

test("a filter still holds after a customer was deactivated, until all are cleared or its last customer is deleted", async () => {
  const dairy = { ...mill, id: 8, name: "Dairy", vendor_id: 57 };
  const trial = { ...mill, id: 9, name: "Trial", account_type: "sandbox" };
  const answers = {
    "vendors=57": { customers: [dairy], applications },
    "sales_owner_users=[8]": { customers: [mill], applications },
    "applications/12/users/list": {
      user_details: [{ contact_id: 8, first_name: "Olive", last_name: "Hart" }],
    },
    "list?account_type=production": { customers: [north, mill, dairy], applications },
    "/customers/list": { customers: [north, mill, dairy, trial], applications },
  };
  const platform = open(1, "", answers, {
    "vendors=57": { customers: [{ ...dairy, status: "inactive" }], applications },
  });
  await screen.findByText("Mill");
  await choose("Partner", "Northfield");
  await waitFor(() => expect(names()).toHaveLength(1));
  // So it does when the list is renewed after a lost answer, and when that fails, too.
  const reply: object = answers["vendors=57"];
  for (const [status, told] of [
    ["failure", ["This list could not be loaded. Too busy."]],
    ["success", []],
  ]) {
    Object.assign(reply, { status, message: "Too busy." });
    await act(async () => tellLostAnswer());
    await waitFor(() => expect(problems()).toEqual(told));
    expect(names()).toEqual(["Dairy"]);
  }
  await press("Actions for Dairy");
  await press("Deactivate");
  await press("Ok");
  await screen.findByText("Inactive", { selector: ".ant-table-row *" });
  expect(platform.taken()).toEqual([["/customers/8/deactivate"]]);
  expect(names()).toEqual(["Dairy"]);
  type("Search by Customer Name", "Dairy");
  await press("Clear All Filters");
  await waitFor(() => expect(names()).toEqual(["Dairy", "Mill", "Northfield *"]));
  await choose("Sales Owner", "Olive Hart");
  await waitFor(() => expect(names()).toEqual(["Mill"]));
  answers["sales_owner_users=[8]"].customers = [];
  await choose("Customer Status", "Active");
  const archived = { ...mill, id: 10, status: "archived" };
  answers["/customers/list"].customers = [north, dairy, archived, trial];
  await press("Actions for Mill");
  await press("Delete");
  await press("Ok");
  await waitFor(() => expect(names()).toEqual(["Dairy", "Northfield *"]));
});

test("a customer that is deleted in its drawer on a phone is gone from the list, unless that was refused", async () => {
  vi.stubGlobal("innerWidth", 390);
  const customers = [mill, { ...mill, id: 8, name: "Dairy" }];
  const deletion = { status: "failure", message: "It has things." };
  const answers: Record<string, object> = {
    "customers/list": { customers, applications },
    "7/details": { customer_name: "Mill" },
    "8/details": { customer_name: "Dairy" },
    "7/delete": deletion,
  };
  const platform = open(1, "/7/details/view", answers);
  await screen.findByLabelText("Delete customer");
  const remove = async () => {
    await press("Delete customer");
    await screen.findAllByText("Do you want to delete Mill ?");
    await press("Ok");
  };
  await remove();
  await told("error", "It has things.");
  expect(textsOf("#customer_view_form h2")).toEqual(["Mill ID: 7"]);
  expect(platform.taken()).toEqual([["/customers/7/delete"]]);
  deletion.status = "success";
  answers["customers/list"] = { customers: customers.slice(1), applications };
  await remove();
  await waitFor(() => expect(document.querySelector("#customer_view_form")).toBeNull());
  expect(platform.taken()).toEqual([["/customers/7/delete"]]);
  await waitFor(() => expect(textsOf(".row-card-title")).toEqual(["Dairy"]));
  fireEvent.click(screen.getByText("Dairy"));
  await screen.findByLabelText("Back");
  await press("Back");
  expect(document.querySelector("#customer_view_form")).toBeNull();
});

test.each([
  ["add", "IndustryManagement:Add", [false, 0]],
  ["edit", "IndustryManagement:Edit", [true, 1]],
])("who may only %s customers is offered that in the list", async (_, right, offered) => {
  const getViewAccess = (keys: string[]) => keys.includes(right);
  open(1, "", { "/customers/list": { customers: [mill], applications } }, {}, { getViewAccess });
  await screen.findByText("Mill");
  const isClosed = screen.getByText("New Customer").closest("button")!.disabled;
  expect([isClosed, screen.queryAllByLabelText("Actions for Mill").length]).toEqual(offered);
});

test("a search shows its first matches in the own columns, and stands in the address", async () => {
  const customers = Array.from({ length: 12 }, (_, place) => ({
    id: place + 101,
    vendor_id: 57,
    name: `Mill ${place + 10}`,
    thing_count: 0,
  }));
  const table = ["things", "name"].map((dataIndex, order) => ({
    title: "",
    dataIndex,
    order,
    checked: true,
  }));
  const currentUserPreferences = { page_preferences: { customers_list: { table } } };
  open(57, "?search=M", { "customers/list": { customers, applications } }, {}, { currentUserPreferences });
  await waitFor(() => expect(names()).toHaveLength(10));
  expect(textsOf(".ant-table-thead th")).toEqual(["Things", "Customer Name", "Actions"]);
  await press("Next Page");
  expect(names()).toEqual(["Mill 20", "Mill 21"]);
  // Who has turned to it stays there when the list is loaded anew.
  customers[11]!.thing_count = 4;
  await act(async () => tellLostAnswer());
  await screen.findByLabelText("4 Things of Mill 21");
  expect(names()).toEqual(["Mill 20", "Mill 21"]);
  type("Search by Customer Name", "Mill");
  expect(names()[0]).toBe("Mill 10");
  expect(address()).toBe("?search=Mill");
  type("Search by Customer Name", "Dairy");
  screen.getByText("No customer matches.");
  // The menu's entry leads to all of them again.
  await act(async () => goTo("/iot-platform/customer-management"));
  expect(names()).toHaveLength(10);
  // Their order stays, too, when they are loaded anew.
  for (const _press of [1, 2]) fireEvent.click(screen.getAllByText("Things", { selector: "th *" })[0]!);
  expect(names()[0]).toBe("Mill 21");
  customers[11]!.thing_count = 5;
  await act(async () => tellLostAnswer());
  await screen.findByLabelText("5 Things of Mill 21");
  expect(names()[0]).toBe("Mill 21");
});

test("customers are merged into the chosen one, after the others were named, and again after a refusal", async () => {
  const customers = ["Dairy", "Farm", "Barn", "Yard"].map((name, place) => ({
    ...mill,
    id: place + 8,
    name,
    vendor_id: 57,
  }));
  const list = { customers: [mill, north, ...customers], applications, vendors: [{ id: 57 }] };
  const answers = { "customers/list": list };
  const merge = { status: "failure", message: "Not both." };
  const platform = open(1, "", { ...answers, "customers/merge": merge });
  await screen.findByText("Mill");
  // Who is gone can't be merged any more.
  await press("Select Yard");
  await press("Actions for Yard");
  await press("Delete");
  list.customers = [mill, north, ...customers.slice(0, 3)];
  await press("Ok");
  await waitFor(() => expect(names()).toHaveLength(5));
  expect(platform.taken()).toEqual([["/customers/11/delete"]]);
  // All at once are those that a search has found, and not the partners who stay in sight,
  type("Search by Customer Name", "Mill");
  expect(names()).toEqual(["Mill", "Northfield *"]);
  fireEvent.click(document.querySelector("th [type=checkbox]")!);
  screen.getByText("1 Customers Selected");
  await press("Deselect All");
  type("Search by Customer Name", "Nobody");
  expect(names()).toEqual(["Northfield *"]);
  screen.getByText("No customer matches.");
  type("Search by Customer Name", "");
  // and those of one partner.
  fireEvent.click(document.querySelector("th [type=checkbox]")!);
  screen.getByText("3 Customers Selected");
  await press("Deselect All");
  await press("Select Dairy");
  // Who is ticked stays so while others are searched for.
  type("Search by Customer Name", "Farm");
  await press("Select Farm");
  type("Search by Customer Name", "");
  await press("Select Barn");
  // Another partner's is none of them.
  expect(screen.getByLabelText<HTMLInputElement>("Select Mill").disabled).toBe(true);
  await press("Show Selected Only");
  expect(names()).toEqual(["Dairy", "Farm", "Barn"]);
  await press("Merge Customers");
  await press("Cancel");
  expect(screen.queryByText("3 selected")).toBeNull();
  await press("Merge Customers");
  screen.getByText("3 selected");
  await press("Merge");
  await told("error", "Please select a primary customer!");
  expect(platform.taken()).toEqual([]);
  await choose("Primary customer", "Farm");
  expect(offered()).toEqual(["Dairy", "Farm", "Barn"]);
  expect(screen.getByText(/^Will be deleted/).textContent).toBe("Will be deleted: Dairy, Barn");
  await press("Merge");
  await told("error", "Not both.");
  merge.status = "success";
  list.customers = [mill, north, customers[1]!];
  await press("Merge");
  await told("success", "Customer merge successful! Farm");
  const sent = ["/vendors/57/customers/merge", { primary_customer_id: 9, customer_ids: [8, 9, 10] }];
  expect(platform.taken()).toEqual([sent, sent]);
  await waitFor(() => expect(names()).toEqual(["Farm", "Mill", "Northfield *"]));
  // Who is gone can't be chosen any more either.
  fireEvent.mouseDown(screen.getByLabelText("Customers", { selector: "input" }));
  expect(offered()).toEqual(["Farm", "Mill"]);
});

test("a group shows its members, and leaves them in the list once it is deleted", async () => {
  const members = [7, 8].map((id) => ({
    ...mill,
    id,
    name: id === 7 ? "Mill" : "Dairy",
    customer_group_id: 3,
  }));
  const groups = { customer_groups: [{ id: 3, name: "Foods" }], applications };
  const details = { status: "failure", message: "Too busy." };
  const deletion = { status: "failure", message: "It is in use." };
  const list = { customers: members, ...groups };
  const platform = open(1, "", {
    "customers/list": list,
    "/customer-groups/3/details": details,
    "/customer-groups/3/delete": deletion,
    "/customers/8/details": { customer_name: "Dairy" },
  });
  fireEvent.click(await screen.findByText("Foods"));
  await screen.findByText(/Too busy/);
  details.status = "success";
  await press("Try again");
  await waitFor(() =>
    expect(textsOf("#customer_view_form .ant-table-row strong")).toEqual(["Dairy", "Mill"]),
  );
  await press("Close");
  expect(address()).toBe("");
  fireEvent.click(screen.getByText("Foods"));
  await screen.findByText("Dairy", { selector: "#customer_view_form *" });
  // Each of them is a press away.
  fireEvent.click(screen.getByText("Dairy", { selector: "#customer_view_form *" }));
  expect(address()).toBe("/8/details/view");
  await press("Close");
  fireEvent.click(screen.getByText("Foods"));
  const remove = async () => {
    await press("Delete Group");
    await screen.findAllByText(/^All contacts will be deleted/);
    await press("Ok");
    expect(platform.taken()).toEqual([[expect.stringMatching(/\/customer-groups\/3\/delete$/)]]);
  };
  await remove();
  await screen.findByText("It is in use.");
  expect(address()).toBe("/customer-group/3/details/view");
  deletion.status = "success";
  list.customers = members.map((one) => ({ ...one, customer_group_id: 0 }));
  await remove();
  await waitFor(() => expect(document.querySelector("#customer_view_form")).toBeNull());
  await waitFor(() => expect(names()).toEqual(["Dairy", "Mill"]));
});

test("a link to a customer who is gone says so, and leads to the others", async () => {
  open(1, "/99/details/view", { "/customers/list": { customers: [mill], applications } });
  await screen.findByText("This customer could not be found.");
  await press("Close");
  expect(address()).toBe("");
  expect(names()).toEqual(["Mill"]);
});
