import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { readSheet } from "read-excel-file/universal";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AccessKey, PageProps } from "@/data/access";
import {
  getClientCustomersList,
  getCustomerInfo,
  getPlatformDashboardData,
} from "@/data/endpoints/customers";
import {
  addSubscription,
  addSubscriptionDevices,
  addSubscriptionTemplate,
  editSubscription,
  editSubscriptionTemplate,
  getSubscriptionDetails,
  getSubscriptionsList,
  getSubscriptionTemplates,
} from "@/data/endpoints/subscriptions";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { formatTime, LIST_RENEWAL, now } from "@/data/time";
import { choose, entriesIn, enterDate, press, textsOf, type } from "@/kit/fake-user";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { SubscriptionDrawer } from "./SubscriptionDrawer";
import { SubscriptionList } from "./SubscriptionList";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/subscriptions");
vi.mock("@/data/endpoints/things");
vi.mock("@/kit/files/save-report-file-on-device", () => ({ saveReportFileOnDevice: vi.fn() }));
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

// What jsdom leaves out.
Element.prototype.scrollIntoView = vi.fn();

const location = { pathname: "/kelvra-x/subscriptions", search: "", hash: "" };
const push = vi.fn<(path: string) => void>();
const page = {
  client_id: 1,
  application_id: 12,
  logged_in_user_client_id: 1,
  getViewAccess: () => true,
  t: (key: string) => key,
  location,
  history: { location, push },
} as unknown as PageProps;

const haveCustomers = (...names: string[]) =>
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    customers: names.map((name, id) => ({ id, name })),
  } as never);

const haveTypes = () =>
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status: "success",
    applications: [{ id: 16, categories: [18] }],
    things_categories: [{ id: 18, name: "DG Set" }],
  } as never);

beforeEach(() => {
  vi.resetAllMocks();
  for (const endpoint of [getSubscriptionTemplates, getPlatformDashboardData, getApplicationThingCategories])
    vi.mocked(endpoint).mockResolvedValue({ status: "success" } as never);
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [] } as never);
});

test("a customer who was added since the page was opened can be billed", async () => {
  haveCustomers("", "", "Asha Mills");
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  screen.getByText("No subscriptions found");
  haveCustomers("", "", "Asha Mills", "Borg Dairy");
  vi.mocked(getSubscriptionTemplates).mockResolvedValue({ status: "failure", message: "Too busy." });
  await press("Add Subscription");
  screen.getByText(/^The templates could not be loaded/);
  vi.mocked(getSubscriptionTemplates).mockResolvedValue({ status: "success", templates: [] });
  await press("Try again");
  expect(screen.queryByText(/^The templates could not be loaded/)).toBeNull();
  fireEvent.mouseDown(screen.getByLabelText("Owner *"));
  expect(screen.getByTitle("Borg Dairy")).toBeTruthy();
});

async function chooseMonths() {
  fireEvent.mouseDown(screen.getByPlaceholderText("Ending from"));
  fireEvent.click(screen.getByPlaceholderText("Ending from"));
  for (const month of ["Jan", "Mar"]) await act(async () => fireEvent.click(screen.getAllByText(month)[0]!));
}

test("the subscriptions that end in chosen months begin with their first page, stay when these are chosen again, and are in the file", async () => {
  haveCustomers("Kelvra", "", "Asha Mills", "Borg Dairy");
  const year = formatTime(now(), "YYYY");
  const endingOn = (owner_id: number, day: string) => ({
    id: owner_id,
    owner_id,
    end_date: Date.parse(`${year}-${day}T00:00Z`) / 1000,
    mrr: 240,
  });
  const subscriptions = [
    endingOn(3, "06-05"),
    ...Array.from({ length: 25 }, (_, place) => ({ ...endingOn(2, "02-05"), id: place + 100 })),
    { ...endingOn(3, "03-05"), id: 8 },
  ];
  // Another filter still holds, also for the file.
  vi.mocked(getSubscriptionsList).mockImplementation(async (client_id, query) => ({
    status: client_id === 1 && query?.["thing_type"] === "18" ? "success" : "failure",
    subscriptions: Number(query?.["page_no"]) > 1 ? [] : subscriptions,
    total_counts: 27,
  }));
  const column = (dataIndex: string, order: number) => ({ title: "", dataIndex, order, checked: true });
  const columns = { subscription: [column("mrr", 2), column("owner_id", 1)] };
  const own = {
    currentUserPreferences: { page_preferences: { billing_mgmt: columns } },
    location: { ...location, search: "?filter=thing_type:18" },
  };
  await act(async () => render(<SubscriptionList {...page} {...own} />, { wrapper: MemoryRouter }));
  await press("Page 2");
  await chooseMonths();
  await chooseMonths();
  const owners = () => textsOf(".ant-table-row td:first-child");
  const firstPage = Array(25).fill("Asha Mills");
  expect(owners()).toEqual(firstPage);
  // Of these 26.
  expect(screen.getByText("MRR", { selector: "p" }).textContent).toBe("MRR INR 6,240.00");
  await press("Page 2");
  expect(owners()).toEqual(["Borg Dairy"]);
  await press("Export");
  await vi.waitFor(() => expect(saveReportFileOnDevice).toHaveBeenCalled());
  const [file, fileName] = vi.mocked(saveReportFileOnDevice).mock.lastCall!;
  expect(fileName).toMatch(/^Subscriptions - \d\d \w+ \d{4}, \d\d:\d\d\.xlsx$/);
  const [titles, , ...rows] = await readSheet(file);
  const told = [...firstPage, "Borg Dairy"].map((owner) => [owner, "INR 240.00"]);
  // The user's own columns are those of the file, too.
  expect([titles, ...rows]).toEqual([["Owner", "MRR"], ...told]);
});

test("without the months of ending there are all subscriptions again, page by page", async () => {
  haveCustomers("Kelvra", "", "Asha Mills");
  const forEver = { id: 7, owner_id: 2, plan_type: "paid" as const };
  vi.mocked(getSubscriptionsList).mockImplementation(async (_, query) => ({
    status: "success",
    subscriptions: query?.["page_no"] === 1 ? [forEver] : [],
    total_counts: 1,
  }));
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  const owners = () => textsOf(".ant-table-row td:first-child");
  await chooseMonths();
  expect(owners()).toEqual([]);
  await act(async () => fireEvent.click(document.querySelector(".ant-picker-clear")!));
  expect(owners()).toEqual(["Asha Mills"]);
  expect(vi.mocked(getSubscriptionsList).mock.lastCall).toEqual([1, { page_no: 1, results_per_page: 25 }]);
});

test("devices are added to the subscription whose menu was opened, from the chosen day on", async () => {
  haveCustomers("Kelvra", "", "Asha Mills", "Borg Dairy");
  haveTypes();
  const of = { owner_id: 2, end_customer_id: 3, thing_type: 18 };
  const row = { ...of, id: 7, plan_type: "paid" as const, max_things: 10 };
  const other = { ...row, id: 8, max_things: 20 };
  vi.mocked(getSubscriptionsList).mockResolvedValue({
    status: "success",
    subscriptions: [row, other],
    summary: { total_mrr: 12_500 },
    total_counts: 2,
  });
  // They are stored under who pays. A colleague has added two devices since the list was loaded.
  vi.mocked(getSubscriptionDetails).mockImplementation(async ({ owner_id, subscription_id }) => ({
    status: owner_id === 2 ? "success" : "failure",
    subscription: subscription_id === 8 ? other : { ...row, max_things: 12 },
  }));
  vi.mocked(addSubscriptionDevices)
    .mockResolvedValueOnce({ status: "failure", message: "They are counted." })
    .mockResolvedValue({ status: "success" });
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  expect(vi.mocked(getSubscriptionsList).mock.lastCall).toEqual([1, { page_no: 1, results_per_page: 25 }]);
  expect(screen.getByText("MRR", { selector: "p" }).textContent).toBe("MRR INR 12,500.00");
  await press("Start Date");
  const sorted = { order_key: "start_date", order_by: "ASC" };
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toMatchObject(sorted);
  await press("Start Date");
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toMatchObject({ ...sorted, order_by: "DESC" });
  await press("Actions for Asha Mills #8");
  await press("Add Devices");
  await screen.findByText("20", { selector: ".facts *" });
  await press("Cancel");
  await press("Actions for Asha Mills #7");
  await press("Add Devices");
  await screen.findByLabelText("Number of Devices *");
  expect(textsOf(".facts > *")).toEqual([
    "OwnerAsha Mills",
    "End CustomerBorg Dairy",
    "Thing TypeDG Set",
    "Billed Things12",
  ]);
  type("Number of Devices *", "3");
  await press("Add");
  expect(addSubscriptionDevices).not.toHaveBeenCalled();
  enterDate(screen.getByLabelText("Billed From *"), "05 Jan 2026");
  await press("Add");
  await screen.findByText("They are counted.");
  expect(screen.queryByText("Devices added successfully.")).toBeNull();
  const subscriptions = [{ ...row, max_things: 15 }, other];
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions });
  await press("Add");
  const sent = [
    { owner_id: 2, subscription_id: 7 },
    { count: 3, time: Date.parse("2026-01-05T00:00Z") / 1000 },
  ];
  expect(vi.mocked(addSubscriptionDevices).mock.calls).toEqual([sent, sent]);
  screen.getByText("Devices added successfully.");
  await vi.waitFor(() => expect(textsOf(".ant-table-row td:nth-child(5)")).toEqual(["15", "20"]));
});

test("a trial goes on as a paid subscription of the same customer, things and day, which isn't billed twice without a question", async () => {
  haveCustomers("Kelvra", "", "Asha Mills", "Borg Dairy");
  const billed = {
    owner_id: 2,
    end_customer_id: 3,
    basis: "thing",
    thing_type: 18,
    start_date: Date.parse("2026-01-05T00:00Z") / 1000,
  };
  const trial = { ...billed, id: 7, plan_type: "free" as const, status: "active", things_no: 10 };
  const paid: object[] = [];
  const check = { status: "success", message: "Nobody knows." };
  vi.mocked(getSubscriptionsList).mockImplementation(async (client_id, query) =>
    client_id === 1 && query?.["plan_type"] === "paid"
      ? { ...check, subscriptions: paid as [] }
      : { status: "success", subscriptions: [trial] },
  );
  vi.mocked(getSubscriptionDetails).mockResolvedValue({ status: "success", subscription: trial });
  vi.mocked(getCustomerInfo).mockImplementation(async (id) => ({
    status: "success",
    client_currency: id === 2 ? "aed" : "inr",
  }));
  vi.mocked(addSubscription)
    .mockResolvedValueOnce({ status: "failure", message: "Not now." })
    .mockResolvedValue({ status: "success" });
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  await press("Actions for Asha Mills #7");
  await press("Convert to Paid");
  await screen.findByLabelText("Fixed Price");
  type("Fixed Price", "900");
  await press("Forever");
  expect(screen.getByLabelText<HTMLInputElement>("Owner *").disabled).toBe(true);
  // Nobody is billed while it can't be said whether he pays already, or in what.
  check.status = "failure";
  await press("Save");
  await screen.findByText("Nobody knows.");
  check.status = "success";
  vi.mocked(getCustomerInfo).mockResolvedValueOnce({ status: "failure", message: "No currency." });
  await press("Save");
  await screen.findByText("No currency.");
  expect(addSubscription).not.toHaveBeenCalled();
  await press("Save");
  await screen.findByText("Not now.");
  // A colleague has converted it meanwhile.
  paid.push({ ...billed, id: 8, plan_type: "paid" });
  await press("Save");
  await screen.findAllByText("Do you want to bill this a second time ?");
  screen.getByText("Paid since 05 Jan 2026");
  expect(addSubscription).toHaveBeenCalledTimes(1);
  await press("Yes");
  const subscription = {
    ...billed,
    plan_type: "paid",
    plan: "auto",
    billing_freq: "annual",
    fixed_price: 900,
    currency: "aed",
    no_of_billing_cycle: 0,
    preferred_dates: [],
    is_past_entry: true,
    convert_thing_to_paid: true,
  };
  expect(vi.mocked(addSubscription).mock.calls).toEqual([
    [2, subscription],
    [2, subscription],
  ]);
  await vi.waitFor(() => expect(screen.queryByLabelText("Fixed Price")).toBeNull());
  // Whoever begins again reads it at once.
  await press("Actions for Asha Mills #7");
  await press("Convert to Paid");
  await screen.findByText("Paid since 05 Jan 2026", { selector: ".subscription-form *" });
});

test("a filter begins with its first page, as long as the pages before, and shows no others when it can't be loaded", async () => {
  haveCustomers("Kelvra", "", "Asha Mills");
  const row = { id: 7, owner_id: 2, end_customer_id: 2, plan_type: "paid" as const };
  vi.mocked(getSubscriptionsList).mockResolvedValue({
    status: "success",
    subscriptions: [row],
    total_counts: 120,
  });
  const { rerender } = await act(async () =>
    render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }),
  );
  const listed = () => textsOf(".ant-table-row td:first-child");
  expect(listed()).toEqual(["Asha Mills"]);
  // Who is kept from knowing prices has no column of dashes.
  expect(textsOf(".ant-table-thead th")).not.toContain("Price Per Thing");
  await press("Page 3");
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toEqual({ page_no: 3, results_per_page: 25 });
  await choose("Page Size", "50 / page");
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toEqual({ page_no: 3, results_per_page: 50 });
  // So does another order.
  await act(async () => fireEvent.click(screen.getAllByText("MRR", { selector: "th *" })[0]!));
  const sorted = { results_per_page: 50, order_key: "mrr", order_by: "ASC" };
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toEqual({ ...sorted, page_no: 1 });
  // Meanwhile most of them are gone, and the last page is another.
  vi.mocked(getSubscriptionsList).mockResolvedValueOnce({
    status: "success",
    subscriptions: [],
    total_counts: 60,
  });
  await press("Page 3");
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toEqual({ ...sorted, page_no: 2 });
  expect(listed()).toEqual(["Asha Mills"]);
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "failure", message: "Too busy." });
  const search = "?filter=status:due";
  await act(async () => rerender(<SubscriptionList {...page} location={{ ...page.location, search }} />));
  await screen.findByText(/Too busy/);
  const asked = { ...sorted, page_no: 1, status: "due" };
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toEqual(asked);
  expect(listed()).toEqual([]);
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "failure", message: "No file today." });
  await press("Export");
  await screen.findByText("No file today.");
  // The file would be of the filter, too.
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toEqual({ ...asked, results_per_page: 500 });
});

test("a partner's template is sent with all its terms, also after a refusal", async () => {
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    customers: [
      { id: 57, name: "Northfield", is_vendor: 1 },
      { id: 7, name: "Mill" },
    ],
  });
  haveTypes();
  vi.mocked(getPlatformDashboardData).mockResolvedValue({
    status: "success",
    device_type_array: [{ id: 2, name: "Gateway" }],
  } as never);
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success", client_currency: "aed" });
  vi.mocked(addSubscriptionTemplate)
    .mockResolvedValueOnce({ status: "failure", message: "There is one." })
    .mockResolvedValue({ status: "success" });
  const ofTemplates = { ...page.location, search: "?tab=template" };
  await act(async () =>
    render(<SubscriptionList {...page} location={ofTemplates} />, { wrapper: MemoryRouter }),
  );
  await press("Add Template");
  await press("Save");
  const problems = () => textsOf(".subscription-form [class*=explain-error]");
  expect(problems()).toEqual([
    "Please select a partner",
    "Please select a basis",
    "Please select a thing type",
    "Please select a plan type",
  ]);
  // Only a partner has any.
  fireEvent.mouseDown(screen.getByLabelText("Partner *"));
  expect(screen.queryByTitle("Mill")).toBeNull();
  await choose("Partner *", "Northfield");
  await press("Devices");
  await choose("Thing Type *", "Gateway");
  await press("Paid");
  await choose("Billing Frequency", "Quarterly");
  type("Price Per Thing", "450");
  type("Number of Billing Cycles", "4");
  type("Billed Things", "10");
  type("Buffer Period (Days)", "7");
  await choose("Preferred Billing Days", "2 a month");
  type("Day 1", "5");
  type("Day 2", "5");
  await press("Save");
  expect(problems()).toContain("Please enter different days");
  expect(addSubscriptionTemplate).not.toHaveBeenCalled();
  type("Day 2", "20");
  await press("Save");
  await screen.findByText("There is one.");
  await press("Save");
  await vi.waitFor(() => expect(screen.queryByLabelText("Partner *")).toBeNull());
  const template = {
    vendor_id: 57,
    basis: "device",
    thing_type: 2,
    plan: "auto",
    plan_type: "paid",
    billing_freq: "quarterly",
    price_per_thing: 450,
    currency: "aed",
    no_of_billing_cycle: 4,
    max_things: 10,
    buffer_period: 7,
    no_preferred_dates: 2,
    preferred_dates: [5, 20],
  };
  screen.getByText("Northfield, Gateway: Saved successfully.");
  expect(vi.mocked(addSubscriptionTemplate).mock.calls).toEqual([
    [57, template],
    [57, template],
  ]);
});

const billed = {
  id: 7,
  owner_id: 2,
  end_customer_id: 2,
  basis: "thing",
  thing_type: 18,
  plan_type: "paid" as const,
  status: "active",
  billing_freq: "quarterly" as const,
  start_date: Date.parse("2026-01-05T00:00Z") / 1000,
  fixed_price: 500,
  price_per_thing: 20,
  max_things: 10,
  no_of_billing_cycle: 4,
  preferred_dates: [5],
  buffer_period: 5,
};
function haveOne() {
  haveCustomers("Kelvra", "", "Asha Mills");
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [billed] });
  vi.mocked(getSubscriptionDetails).mockResolvedValue({ status: "success", subscription: billed });
}

test("a new price is sent with all that was agreed and with when it begins, which is asked again after a refusal", async () => {
  haveOne();
  vi.mocked(editSubscription)
    .mockResolvedValueOnce({ status: "failure", message: "A bill is under way." })
    .mockResolvedValue({ status: "success" });
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  vi.mocked(getSubscriptionDetails).mockResolvedValueOnce({ status: "failure", message: "Too busy." });
  await press("Actions for Asha Mills #7");
  await press("Edit");
  await screen.findByText(/^Too busy/);
  await press("Try again");
  await screen.findByLabelText("Fixed Price");
  expect(entriesIn(".subscription-form")).toEqual([
    "Owner *: Asha Mills",
    "End Customer: Asha Mills",
    "Basis *: Things",
    "Thing Type *: 18",
    "Plan Type *: Paid",
    "Billing Frequency: Quarterly",
    "Price Per Thing: 20",
    "Fixed Price: 500",
    "Billing Cycles: Fixed",
    "Number of Billing Cycles: 4",
    "Billed Things: 10",
    "Buffer Period (Days): 5",
    "Preferred Billing Days: 1 a month",
    "Day 1: 5",
    "Start Date: 05 Jan 2026",
  ]);
  // Another one would pay for it.
  const isFixed = (label: string) => screen.getByLabelText<HTMLInputElement>(label).disabled;
  expect(["Owner *", "Thing Type *"].map(isFixed)).toEqual([true, false]);
  type("Fixed Price", "750");
  // An emptied field is sent without its value.
  type("Billed Things", "");
  // What a colleague has saved meanwhile stays.
  const changed = { ...billed, buffer_period: 9 };
  vi.mocked(getSubscriptionDetails).mockResolvedValue({ status: "success", subscription: changed });
  await press("Save");
  await screen.findByText("When do you want to apply updated pricing?");
  expect(editSubscription).not.toHaveBeenCalled();
  await press("Next Billing Cycle");
  await screen.findByText("A bill is under way.");
  await press("Save");
  const subscriptions = [{ ...billed, fixed_price: 750 }];
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions });
  await press("Immediate");
  await vi.waitFor(() => expect(textsOf(".ant-table-row td")).toContain("750.00"));
  const { status: _, max_things: __, ...kept } = changed;
  expect(vi.mocked(editSubscription).mock.calls).toEqual(
    ["next", "immediate"].map((apply_settings) => [
      { owner_id: 2, subscription_id: 7 },
      { ...kept, fixed_price: 750, no_preferred_dates: 1, is_past_entry: false, apply_settings },
    ]),
  );
});

test("a partner pays for another of its customers from now on, and nobody is asked about a price that stays", async () => {
  const customer_list = [
    { id: 57, name: "Northfield", is_vendor: 1 },
    { id: 7, name: "Mill", vendor_id: 57 },
    { id: 8, name: "Dairy", vendor_id: 57 },
  ];
  const catalogue = {
    customer_list,
    customer_names: new Map(customer_list.map(({ id, name }) => [id, name])),
    thing_types: [{ id: 18, name: "DG Set" }],
    device_types: [],
  };
  const subscription = {
    id: 4,
    owner_id: 57,
    end_customer_id: 7,
    basis: "thing",
    thing_type: 18,
    plan_type: "paid" as const,
    billing_freq: "quarterly" as const,
    fixed_price: 500,
    no_of_billing_cycle: 4,
    preferred_dates: [5],
  };
  vi.mocked(getSubscriptionDetails).mockImplementation(async ({ owner_id, subscription_id }) => ({
    status: owner_id === 57 && subscription_id === 4 ? "success" : "failure",
    subscription,
  }));
  vi.mocked(editSubscription).mockReset().mockResolvedValue({ status: "success" });
  const onDone = vi.fn();
  await act(async () =>
    render(
      <SubscriptionDrawer
        tab="subscription"
        client_id={1}
        catalogue={catalogue}
        rows={[subscription]}
        stored={subscription}
        mayUseTemplates={false}
        t={(key) => key as never}
        onDone={onDone}
        onClose={noop}
      />,
    ),
  );
  await screen.findByLabelText("Fixed Price");
  await choose("End Customer", "Dairy");
  await press("Save");
  await vi.waitFor(() => expect(onDone).toHaveBeenCalled());
  expect(vi.mocked(editSubscription).mock.calls).toEqual([
    [
      { owner_id: 57, subscription_id: 4 },
      { ...subscription, end_customer_id: 8, no_preferred_dates: 1, is_past_entry: false },
    ],
  ]);
});

test("a buffer period is stored beside all that was agreed, comes back after a refused change, and no other changes while one is saved", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  haveOne();
  const other = { ...billed, id: 8, buffer_period: 12 };
  // The list lacks some of what was agreed.
  const whole = { ...billed, currency: "aed" };
  vi.mocked(getSubscriptionDetails).mockResolvedValue({ status: "success", subscription: whole });
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [billed, other] });
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  const field = (id = 7) => screen.getByLabelText<HTMLInputElement>(`Buffer period of Asha Mills #${id}`);
  const enter = async (days: string) => {
    field().focus();
    type("Buffer period of Asha Mills #7", days);
    await act(async () => fireEvent.keyDown(field(), { key: "Enter" }));
  };
  const renewed = { ...billed, buffer_period: 30 };
  vi.mocked(editSubscription).mockResolvedValue({ status: "success", message: "It is stored." });
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [renewed, other] });
  await enter("30");
  await screen.findByText("It is stored.");
  const { status: _, ...sent } = { ...whole, buffer_period: 30 };
  expect(vi.mocked(editSubscription).mock.lastCall).toEqual([{ owner_id: 2, subscription_id: 7 }, sent]);
  type("Buffer period of Asha Mills #7", "99");
  fireEvent.keyDown(field(), { key: "Escape" });
  expect(field().value).toBe("30");
  // Who empties the field has entered no 0.
  await enter("");
  expect([field().value, vi.mocked(editSubscription).mock.lastCall![1].buffer_period]).toEqual(["30", 30]);
  // The page looks for changes every hour, but not while somebody fills the column.
  const listWith = (own: number, others: number) =>
    vi.mocked(getSubscriptionsList).mockResolvedValue({
      status: "success",
      subscriptions: [
        { ...billed, buffer_period: own },
        { ...other, buffer_period: others },
      ],
    });
  const anHourLater = () => act(async () => void vi.advanceTimersByTime(LIST_RENEWAL));
  let store = () => {};
  vi.mocked(editSubscription).mockReturnValue(
    new Promise((resolve) => (store = () => resolve({ status: "success" }))),
  );
  await enter("31");
  listWith(31, 20);
  await anHourLater();
  expect([field().value, field(8).value]).toEqual(["31", "12"]);
  await act(async () => store());
  expect([field().value, field(8).value]).toEqual(["31", "20"]);
  listWith(31, 12);
  await anHourLater();
  expect(field(8).value).toBe("12");
  vi.mocked(editSubscription).mockResolvedValue({ status: "failure", message: "Too long." });
  // The list that comes after it is late.
  vi.mocked(getSubscriptionsList).mockReturnValue(new Promise(() => {}));
  await enter("90");
  await screen.findByText("Too long.");
  expect([field().value, field(8).value]).toEqual(["31", "12"]);
});

test.each<[string, AccessKey, string[][]]>([
  [
    "add and edit",
    "SubscriptionManagement:SubscriptionManagement",
    [
      ["Edit", "Convert to Paid"],
      ["Edit", "Add Devices"],
    ],
  ],
  ["only edit", "SubscriptionManagement:Edit", [["Edit"], ["Edit", "Add Devices"]]],
  ["only add", "SubscriptionManagement:Add", [["Convert to Paid"], []]],
])("who may %s is offered that for a trial and for what is paid", async (_, right, menus) => {
  haveOne();
  const subscriptions = [{ ...billed, id: 6, plan_type: "free" as const }, billed];
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions });
  const getViewAccess: PageProps["getViewAccess"] = (keys = []) =>
    keys.includes(right) || keys.includes("SubscriptionManagement:View");
  await act(async () =>
    render(<SubscriptionList {...page} getViewAccess={getViewAccess} />, { wrapper: MemoryRouter }),
  );
  const offered = [];
  for (const id of [6, 7]) {
    const menu = screen.queryByLabelText(`Actions for Asha Mills #${id}`);
    if (menu) await act(async () => fireEvent.click(menu));
    offered.push(
      menu ? textsOf("[role=menuitem]", [...document.querySelectorAll("[role=menu]")].at(-1)) : [],
    );
  }
  expect(offered).toEqual(menus);
});

test("a partner's new subscription is for itself or one of its customers, begins with its terms, and isn't billed again unasked after a lost answer", async () => {
  const customers = [
    { id: 57, name: "Northfield", is_vendor: 1 },
    { id: 7, name: "Mill", vendor_id: 57 },
    { id: 8, name: "Dairy", vendor_id: 1 },
  ];
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", customers });
  haveTypes();
  const terms = {
    basis: "thing",
    thing_type: 18,
    billing_freq: "quarterly" as const,
    price_per_thing: 450,
    fixed_price: 0,
    currency: "usd",
    no_of_billing_cycle: 0,
    preferred_dates: [5],
  };
  vi.mocked(getSubscriptionTemplates).mockResolvedValue({
    status: "success",
    templates: [{ ...terms, id: 4, vendor_id: 57 }],
  });
  const trial = { id: 3, owner_id: 57, plan_type: "free" as const, status: "active" };
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [trial] });
  vi.mocked(addSubscription)
    .mockReset()
    .mockRejectedValueOnce(new RequestFailure("failed", "No answer came.", true))
    .mockResolvedValue({ status: "success" });
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  await press("Add Subscription");
  await choose("Owner *", "Northfield");
  // The list behind has a filter of that name.
  fireEvent.mouseDown(screen.getAllByLabelText("End Customer", { selector: "input" })[0]!);
  const choices = [...document.querySelectorAll(".ant-select-dropdown")].at(-1);
  expect(textsOf(".ant-select-item-option", choices)).toEqual(["Northfield", "Mill"]);
  fireEvent.click(within(choices as HTMLElement).getByTitle("Mill"));
  await press("Things");
  await choose("Thing Type *", "DG Set");
  await press("Convert things on free trial to paid");
  // It can be sent again after a moment in which people notice.
  vi.useFakeTimers();
  await press("Save");
  screen.getByText("No answer came.");
  await act(() => vi.advanceTimersByTimeAsync(1000));
  vi.useRealTimers();
  const added = { ...terms, id: 9, owner_id: 57, end_customer_id: 7, plan_type: "paid" as const };
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [trial, added] });
  await press("Save");
  await screen.findAllByText("Do you want to bill this a second time ?");
  expect(addSubscription).toHaveBeenCalledTimes(1);
  await press("Yes");
  await vi.waitFor(() => expect(screen.queryByLabelText("Owner *")).toBeNull());
  expect(vi.mocked(addSubscription).mock.lastCall).toEqual([
    57,
    {
      owner_id: 57,
      end_customer_id: 7,
      ...terms,
      no_preferred_dates: 1,
      plan: "auto",
      plan_type: "paid",
      is_past_entry: false,
      convert_thing_to_paid: true,
    },
  ]);
});

test("a new subscription has its owner's terms for the chosen type, also where they come late, from the chosen day on", async () => {
  const customer_list = [
    { id: 57, name: "Northfield", is_vendor: 1 },
    { id: 7, name: "Mill", vendor_id: 57 },
    { id: 8, name: "Dairy", vendor_id: 1 },
  ];
  const catalogue = {
    customer_list,
    customer_names: new Map(customer_list.map(({ id, name }) => [id, name])),
    thing_types: [{ id: 18, name: "DG Set" }],
    device_types: [],
  };
  vi.setSystemTime(Date.parse("2026-03-10T12:00Z"));
  const terms = {
    basis: "thing",
    thing_type: 18,
    billing_freq: "quarterly" as const,
    price_per_thing: 450,
    fixed_price: 0,
    no_of_billing_cycle: 4,
    preferred_dates: [5],
  };
  const templates = [{ ...terms, id: 4, vendor_id: 57 }];
  let answer = () => {};
  vi.mocked(getSubscriptionTemplates).mockReturnValue(
    new Promise((resolve) => (answer = () => resolve({ status: "success", templates }))),
  );
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [] });
  vi.mocked(getCustomerInfo).mockImplementation(async (id) => ({
    status: "success",
    client_currency: id === 57 ? "aed" : "inr",
  }));
  vi.mocked(addSubscription).mockResolvedValue({ status: "success" });
  const onDone = vi.fn();
  await act(async () =>
    render(
      <SubscriptionDrawer
        tab="subscription"
        client_id={1}
        catalogue={catalogue}
        rows={[
          { id: 3, owner_id: 57, plan_type: "free", status: "expired" },
          { id: 4, owner_id: 7, plan_type: "free", status: "active" },
        ]}
        mayUseTemplates
        t={(key) => key as never}
        onDone={onDone}
        onClose={noop}
      />,
    ),
  );
  const parties = () => textsOf(".subscription-form .ant-select-content").slice(0, 2);
  await choose("Owner *", "Dairy");
  expect(parties()).toEqual(["Dairy", "Dairy"]);
  await choose("Owner *", "Northfield");
  expect(parties()).toEqual(["Northfield", "Select"]);
  await press("Things");
  await choose("Thing Type *", "DG Set");
  await act(async () => answer());
  expect(entriesIn(".subscription-form").slice(4)).toEqual([
    "Plan Type *: Paid",
    "Billing Frequency: Quarterly",
    "Price Per Thing: aed450",
    "Fixed Price: aed0",
    "Billing Cycles: Fixed",
    "Number of Billing Cycles: 4",
    "Billed Things: ",
    "Buffer Period (Days): ",
    "Preferred Billing Days: 1 a month",
    "Day 1: 5",
    "Start Date: ",
  ]);
  // There is no trial to convert: its own has ended, and another customer's is none of its.
  expect(screen.queryByText("Convert things on free trial to paid")).toBeNull();
  // The day can be corrected.
  for (const day of ["08 Feb 2026", "01 Feb 2026"]) enterDate(screen.getByLabelText("Start Date"), day);
  await press("Save");
  await vi.waitFor(() => expect(onDone).toHaveBeenCalled());
  const added = {
    ...terms,
    owner_id: 57,
    plan: "auto",
    plan_type: "paid",
    currency: "aed",
    no_preferred_dates: 1,
    start_date: Date.parse("2026-02-01T00:00Z") / 1000,
    is_past_entry: true,
  };
  expect(vi.mocked(addSubscription).mock.lastCall).toEqual([57, added]);
});

test("who may only view subscriptions reads all of them, and is offered no change of any", async () => {
  haveOne();
  const day = (text: string) => Date.parse(`${text}T00:00Z`) / 1000;
  const reckoned = { things_no: 12, mrr: 240, last_billed: day("2026-04-05"), expire_remaining_day: 40 };
  const listed = { ...billed, ...reckoned, end_date: day("2026-07-05") };
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [listed] });
  const getViewAccess: PageProps["getViewAccess"] = (keys = []) =>
    keys.includes("SubscriptionManagement:View");
  await act(async () =>
    render(<SubscriptionList {...page} getViewAccess={getViewAccess} />, { wrapper: MemoryRouter }),
  );
  const cells = textsOf(".ant-table-row td");
  expect(textsOf(".ant-table-thead th").map((title, place) => `${title}: ${cells[place]}`)).toEqual([
    "Owner: Asha Mills",
    "End Customer: Asha Mills",
    "Thing Type: -",
    "Status: Active",
    "Billed Things: 10",
    "Unbilled Things: 2",
    "Billing Frequency: Quarterly",
    "Fixed Price: 500.00",
    "Price Per Thing: 20.00",
    "MRR: INR 240.00",
    "Start Date: 05 Jan 2026",
    "Last Billed: 05 Apr 2026",
    "Renewal: Next Renewal On 05 Jul 2026",
    "Days Left: 40",
    "Buffer Period (Days): 5",
  ]);
  expect(screen.queryByText("Add Subscription")).toBeNull();
  expect(screen.queryByLabelText(/^(Actions for|Buffer period of)/)).toBeNull();
});

test.each([
  ["a partner reads what it pays for its customers", 57, 17, "Northfield"],
  ["a customer reads what it pays", 7, 16, "Mill"],
])(
  "%s, under the names of both, and is offered no change",
  async (_, client_id, application_id, client_name) => {
    /** Whoever asks for another gets nothing. */
    const only = (wanted: number, reply: object) => async (asked: unknown) =>
      (asked === wanted
        ? { status: "success", ...reply }
        : { status: "failure", message: "Not yours." }) as never;
    const customers = [
      { id: 7, name: "Mill" },
      { id: 8, name: "Dairy" },
    ];
    vi.mocked(getClientCustomersList).mockImplementation(only(57, { customers }));
    vi.mocked(getPlatformDashboardData).mockImplementation(only(client_id, {}));
    const types = {
      applications: [{ id: 16, categories: [18] }],
      things_categories: [{ id: 18, name: "DG Set" }],
    };
    vi.mocked(getApplicationThingCategories).mockImplementation(only(application_id, types));
    const subscriptions = [{ ...billed, owner_id: client_id, end_customer_id: 7 }];
    vi.mocked(getSubscriptionsList).mockImplementation(only(client_id, { subscriptions }));
    const viewer = { client_id, application_id, client_name, logged_in_user_client_id: client_id };
    await act(async () => render(<SubscriptionList {...page} {...viewer} />, { wrapper: MemoryRouter }));
    expect(textsOf(".ant-table-row td").slice(0, 4)).toEqual([client_name, "Mill", "DG Set", "Active"]);
    expect(textsOf("#subscription_list [role=alert]")).toEqual([]);
    for (const name of ["Templates", "Add Subscription"]) expect(screen.queryByText(name)).toBeNull();
    // There is no other owner to choose.
    expect(screen.queryByLabelText("Owner")).toBeNull();
    expect(screen.queryByLabelText(/^(Actions for|Buffer period of)/)).toBeNull();
  },
);

test("a template is edited with all that was agreed, and its new price holds at once", async () => {
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    customers: [{ id: 57, name: "Northfield", is_vendor: 1 }],
  });
  haveTypes();
  const { id, owner_id: _, end_customer_id: __, status: ___, start_date: ____, ...terms } = billed;
  const template = { ...terms, id, vendor_id: 57 };
  vi.mocked(getSubscriptionTemplates).mockResolvedValue({
    status: "success",
    templates: [{ ...template, id: 6, thing_type: 71, fixed_price: 900 }, template],
  });
  vi.mocked(editSubscriptionTemplate).mockResolvedValue({ status: "success" });
  vi.mocked(getSubscriptionTemplates).mockResolvedValueOnce({ status: "failure", message: "Too busy." });
  const ofTemplates = { ...page.location, search: "?tab=template" };
  await act(async () =>
    render(<SubscriptionList {...page} location={ofTemplates} />, { wrapper: MemoryRouter }),
  );
  screen.getByText(/Too busy/);
  expect(screen.queryByText("No templates found")).toBeNull();
  await press("Try again");
  expect(vi.mocked(getSubscriptionTemplates).mock.lastCall![0]).toBe(1);
  const rows = [...document.querySelectorAll(".ant-table-row")].map((row) => textsOf("td", row).slice(0, 6));
  expect(rows).toEqual([
    ["Northfield", "-", "Quarterly", "900.00", "20.00", "4"],
    ["Northfield", "DG Set", "Quarterly", "500.00", "20.00", "4"],
  ]);
  await press("Actions for Northfield #7");
  // Devices are added to what is billed.
  expect(textsOf("[role=menuitem]")).toEqual(["Edit"]);
  await press("Edit");
  await screen.findByLabelText("Fixed Price");
  // Another one's would be another template.
  const isFixed = (label: string) => screen.getByLabelText<HTMLInputElement>(label).disabled;
  expect(["Partner *", "Thing Type *", "Fixed Price"].map(isFixed)).toEqual([true, true, false]);
  type("Fixed Price", "750");
  // What a colleague has saved meanwhile stays.
  const changed = { ...template, buffer_period: 9 };
  vi.mocked(getSubscriptionTemplates).mockResolvedValue({ status: "success", templates: [changed] });
  await press("Save");
  await vi.waitFor(() => expect(screen.queryByLabelText("Partner *")).toBeNull());
  expect(vi.mocked(editSubscriptionTemplate).mock.calls).toEqual([
    [
      { vendor_id: 57, thing_type: 18 },
      { ...changed, fixed_price: 750, no_preferred_dates: 1 },
    ],
  ]);
});

test("names that can't be loaded are said to be missing, and nothing is exported without them", async () => {
  haveOne();
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "failure", message: "Too busy." });
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  screen.getByText(/Some names of customers or types could not be loaded/);
  const isClosed = () => screen.getByLabelText<HTMLButtonElement>("Export").disabled;
  expect([isClosed(), textsOf(".ant-table-row td")[0]]).toEqual([true, "-"]);
  haveOne();
  await press("Try again");
  expect([isClosed(), textsOf(".ant-table-row td")[0]]).toEqual([false, "Asha Mills"]);
});

test("a partner's templates are chosen among the templates", async () => {
  const customers = ["Northfield", "Southfield"].map((name, place) => ({
    id: 57 + place,
    name,
    is_vendor: 1,
  }));
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", customers });
  const history = { ...page.history, push: push.mockClear() };
  const ofTemplates = { ...page, history, location: { ...page.location, search: "?tab=template" } };
  const { rerender } = await act(async () =>
    render(<SubscriptionList {...ofTemplates} />, { wrapper: MemoryRouter }),
  );
  await choose("Partner", "Southfield");
  expect(push.mock.calls).toEqual([["/kelvra-x/subscriptions?tab=template?filter=vendor_id:58"]]);
  const chosen = { ...page.location, search: "?tab=template?filter=vendor_id:58" };
  const there = { location: chosen, history: { ...history, location: chosen } };
  await act(async () => rerender(<SubscriptionList {...ofTemplates} {...there} />));
  const asked = { page_no: 1, results_per_page: 500, vendor_id: "58" };
  expect(vi.mocked(getSubscriptionTemplates).mock.lastCall).toEqual([1, asked]);
  expect(textsOf(".subscription-bar .ant-select-content")[0]).toBe("Southfield");
});

test("who may add subscriptions, but has no templates, gets a form without a word about them, and reads in it what is missing", async () => {
  haveOne();
  vi.mocked(getSubscriptionTemplates).mockResolvedValue({ status: "failure", message: "Not yours." });
  const getViewAccess: PageProps["getViewAccess"] = (keys = []) =>
    keys.includes("SubscriptionManagement:Add") || keys.includes("SubscriptionManagement:View");
  await act(async () =>
    render(<SubscriptionList {...page} getViewAccess={getViewAccess} />, { wrapper: MemoryRouter }),
  );
  await press("Add Subscription");
  screen.getByLabelText("Owner *");
  expect(screen.queryByText(/^The templates could not be loaded/)).toBeNull();
  vi.mocked(addSubscription).mockClear();
  await press("Save");
  expect(textsOf(".subscription-form [class*=explain-error]")).toEqual([
    "Please select an owner",
    "Please select a basis",
    "Please select a thing type",
    "Please select a plan type",
  ]);
  expect(addSubscription).not.toHaveBeenCalled();
});

test("who may not see subscriptions reads so", async () => {
  haveOne();
  const { rerender } = await act(async () =>
    render(<SubscriptionList {...page} getViewAccess={() => false} />, { wrapper: MemoryRouter }),
  );
  screen.getByText("Access Denied");
  expect(screen.queryByText("Asha Mills")).toBeNull();
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: 403, message: "Not yours." } as never);
  await act(async () => rerender(<SubscriptionList {...page} />));
  screen.getByText("Not yours.");
  expect(screen.queryByText("Add Subscription")).toBeNull();
});

test("the templates are a tab away, and begin in their own order", async () => {
  haveOne();
  const { rerender } = await act(async () =>
    render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }),
  );
  // They renew where they end.
  await press("Renewal");
  const byEnd = { order_key: "end_date", order_by: "ASC" };
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toMatchObject(byEnd);
  push.mockClear();
  await press("Templates");
  expect(push.mock.calls).toEqual([["/kelvra-x/subscriptions?tab=template"]]);
  const search = "?tab=template";
  await act(async () => rerender(<SubscriptionList {...page} location={{ ...page.location, search }} />));
  const all = { page_no: 1, results_per_page: 500 };
  expect(vi.mocked(getSubscriptionTemplates).mock.lastCall).toEqual([1, all]);
});

test("on a phone each subscription has a card, and more of them are a page away, in the order chosen before it was turned", async () => {
  haveOne();
  const reply = { status: "success", subscriptions: [billed], total_counts: 60 };
  vi.mocked(getSubscriptionsList).mockResolvedValue(reply);
  const { rerender } = await act(async () =>
    render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }),
  );
  await press("Start Date");
  vi.stubGlobal("innerWidth", 390);
  await act(async () => rerender(<SubscriptionList {...page} />));
  expect(textsOf(".row-card-title, .row-card-caption, .row-card dl > *")).toEqual([
    "Asha Mills",
    "Asha Mills",
    "Thing Type-",
    "StatusActive",
    "Billed Things10",
    "Unbilled Things0",
    "Billing FrequencyQuarterly",
    "Fixed Price500.00",
    "Price Per Thing20.00",
    "MRR-",
    "Start Date05 Jan 2026",
    "Last BilledNA",
    "RenewalNext Renewal On NA",
    "Days Left-",
    "Buffer Period (Days)",
  ]);
  screen.getByLabelText("Actions for Asha Mills #7");
  await act(async () => fireEvent.click(document.querySelector(".ant-pagination-next button")!));
  expect(vi.mocked(getSubscriptionsList).mock.lastCall![1]).toEqual({
    page_no: 2,
    results_per_page: 25,
    order_key: "start_date",
    order_by: "ASC",
  });
});
