// @vitest-environment jsdom
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import {
  getCategoryAlertRules,
  getUserCategoryAlertRules,
  updateUserAlertRules,
} from "@/data/endpoints/alerts";
import type { UserAlertRule } from "@/data/records";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { press, textsOf, type } from "@/kit/fake-user";
import { notifyUser } from "@/kit/feedback/notify-user";
import { channelsOf, entriesFor } from "./entries";
import type { TabProps } from "../settings/page-props";
import { type ChannelScope, rentalChannels } from "./scopes";
import { UserRuleList } from "./UserRuleList";
import { loadUsers } from "./users";

afterEach(() => vi.unstubAllGlobals());

const person = (contact_id: number, first_name: string, more = {}) => ({
  contact_id,
  first_name,
  applications: [16],
  role_details: [{ application_id: 16 }, { application_id: 16 }],
  ...more,
});
const people: Record<number, object[]> = {
  3001: [
    person(2, "Zoe"),
    person(1, "Abe"),
    person(6, "Zoe"),
    person(3, "Elsewhere", { role_details: [{ application_id: 4 }] }),
  ],
  1: [
    person(1, "Abe", { industries: "*" }),
    person(4, "Ours", { industries: [1100] }),
    person(5, "Theirs", { industries: [9] }),
    person(7, "Pat", { industries: "*" }),
  ],
  1200: [person(8, "Mia"), person(9, "Of another application", { applications: [6] })],
};
vi.mock("@/kit/feedback/notify-user");
vi.mock("@/data/endpoints/alerts");
vi.mock("@/data/endpoints/customers", () => ({
  getClientCustomersList: async () => ({
    status: "success",
    customers: [{ id: 3001, vendor_id: 1100 }],
  }),
}));
vi.mock("@/data/endpoints/users", () => ({
  getClientUsersList: async ({ client_id }: { client_id: number }) =>
    client_id in people ? { status: "success", user_details: people[client_id] } : { status: 403 },
}));

test("the owner is offered each user once, namesakes with their numbers, and no group that is refused", async () => {
  const offered = await loadUsers(
    { application_id: 12, client_id: 1, vendor_id: 1100 },
    { client_id: 3001, application_id: 16 },
    false,
  );
  expect(offered.entries).toMatchObject([
    { title: "Customer Users", entries: [{ name: "Abe" }, { name: "Zoe #2" }, { name: "Zoe #6" }] },
    { title: "Our Users", entries: [{ name: "Ours" }, { name: "Pat" }] },
  ]);
  expect(offered.failure).toBeUndefined();
});

test.each([
  ["a customer: its own", 16, 3001, 1100, [{ name: "Abe" }, { name: "Zoe #2" }, { name: "Zoe #6" }]],
  [
    "a partner: the customer's, and its own",
    17,
    1200,
    1100,
    [
      { title: "Customer Users", entries: [{ name: "Abe" }, { name: "Zoe #2" }, { name: "Zoe #6" }] },
      { title: "Our Users", entries: [{ name: "Mia" }] },
    ],
  ],
  [
    "a customer of the platform's owner: its own, under a heading",
    16,
    3001,
    1,
    [{ title: "Customer Users", entries: [{ name: "Abe" }, { name: "Zoe #2" }, { name: "Zoe #6" }] }],
  ],
  [
    "a partner of the platform's owner: its own, the customer's, and the owner's who serve the partner",
    17,
    1200,
    1,
    [
      { title: "Vendor Users", entries: [{ name: "Mia" }] },
      { title: "Customer Users", entries: [{ name: "Abe" }, { name: "Zoe #2" }, { name: "Zoe #6" }] },
      { title: "Our Users", entries: [{ name: "Ours" }, { name: "Pat" }] },
    ],
  ],
])("the users that are offered to %s", async (_name, application_id, client_id, vendor_id, entries) => {
  const viewer = { application_id, client_id, vendor_id };
  const offered = await loadUsers(viewer, { client_id: 3001, application_id: 16 }, false);
  expect(offered.entries).toMatchObject(entries);
});

test("a channel that can't be set keeps its value, and pre-alerts follow even without a record", () => {
  const records = [
    { id: 2, is_email: true },
    { id: 3, is_sms: true },
  ];
  const rules = [{ id: 2 }, { id: 3 }, { id: 4, pre_rules: [{ id: 5 }, { id: 6 }] }];
  const entries = entriesFor(rules, records, "sms", false, ({ id }) => id === 3);
  expect(entries.map(({ id, is_email, is_sms }) => [id, is_email, is_sms])).toEqual([
    [2, true, false],
    [3, false, true],
    [4, false, false],
    [5, false, false],
    [6, false, false],
  ]);
});

const scopeWith = (own: Partial<ChannelScope>): ChannelScope => ({
  key: "DG for 1",
  id: 7,
  name: "DG",
  user_id: 1,
  channels: channelsOf(["email", "sms"]),
  loadRules: () => Promise.resolve([{ id: 2, is_active: true }]),
  loadRecords: () => Promise.resolve([]),
  save: () => Promise.resolve(),
  nameOf: () => "Low Fuel",
  hides: () => false,
  mayEdit: true,
  bulkFrom: 1,
  ...own,
});
const channel = (label: string) => screen.findByLabelText<HTMLButtonElement>(`${label} for Low Fuel`);

test("a row waits for its reply, and changes one channel of what its user has by then", async () => {
  const replies: (() => void)[] = [];
  const save = vi.fn(
    (_user: number, _entries: UserAlertRule[]) => new Promise<void>((done) => replies.push(done)),
  );
  const tableOf = (user_id: number, records: UserAlertRule[]) => {
    const loadRecords = () => Promise.resolve(records);
    return (
      <UserRuleList scope={scopeWith({ user_id, loadRecords, save: (entries) => save(user_id, entries) })} />
    );
  };

  const { rerender } = render(tableOf(1, [{ id: 2, is_whatsapp: true }]));
  fireEvent.click(await channel("Email"));
  expect((await channel("SMS")).disabled).toBe(true);

  const stored: UserAlertRule[] = [];
  rerender(tableOf(9, stored));
  expect(screen.queryByRole("switch")).toBeNull();
  await channel("SMS");
  await act(async () => replies[0]!());
  stored.push({ id: 2, is_email: true });
  fireEvent.click(await channel("SMS"));
  await waitFor(() => expect(save).toHaveBeenCalledTimes(2));
  expect(save.mock.lastCall).toMatchObject([9, [{ is_email: true, is_sms: true, is_whatsapp: false }]]);
});

test("no switch undoes a bulk change under way, which says where the channel can't be had", async () => {
  let reply!: () => void;
  const save = vi.fn((_entries: UserAlertRule[]) => new Promise<void>((done) => (reply = done)));
  const names: Record<number, string> = { 2: "Low Fuel", 3: "High Load", 4: "Overspeed" };
  const own = {
    loadRules: async () => [2, 3, 4].map((id) => ({ id, is_active: true })),
    // One is barred for this user alone.
    loadRecords: async () => [{ id: 4, is_sms_enabled: false }],
    nameOf: ({ id }: { id: number }) => names[id]!,
  };
  const hides: ChannelScope["hides"] = ({ id }, _record, key) => id === 2 && key === "sms";
  render(<UserRuleList scope={scopeWith({ ...own, save, hides })} />);
  await screen.findByLabelText("Select Low Fuel");
  fireEvent.click(screen.getByLabelText("Select all"));
  fireEvent.click(screen.getByText("Activate"));
  fireEvent.click(await screen.findByRole("menuitem", { name: "SMS" }));
  expect((await channel("Email")).disabled).toBe(true);
  expect(save.mock.lastCall).toMatchObject([[{ is_sms: false }, { is_sms: true }, { is_sms: false }]]);
  await act(async () => reply());
  expect(notifyUser).toHaveBeenCalledWith(
    "warning",
    "SMS can't be changed for 2 of the selected rules.",
    "toast",
  );
});

test.each([
  ["Activate", true],
  ["Deactivate", false],
])("%s sets one channel of the ticked rules, and nothing else", async (action, is_email) => {
  let records: UserAlertRule[] = [{ id: 2, is_email: !is_email, is_sms: true }];
  const save = vi.fn(async (entries: UserAlertRule[]) => void (records = entries));
  const loadRules = async () => [2, 3, 4].map((id) => ({ id, is_active: true }));
  const loadRecords = async () => records;
  const nameOf = ({ id }: { id: number }) => `Rule ${id}`;
  render(<UserRuleList scope={scopeWith({ save, loadRules, loadRecords, nameOf })} />);
  fireEvent.click(await screen.findByLabelText("Select Rule 2"));
  fireEvent.click(screen.getByLabelText("Select Rule 4"));
  fireEvent.click(screen.getByText(action));
  fireEvent.click(await screen.findByRole("menuitem", { name: "Email" }));
  await waitFor(() => expect(save).toHaveBeenCalledOnce());
  const flags = { is_assigned: true, is_email, is_whatsapp: false, is_mobile_app: false };
  expect(save.mock.lastCall).toEqual([
    [
      { id: 2, ...flags, is_sms: true },
      { id: 4, key: 4, ...flags, is_sms: false },
    ],
  ]);
  const shown = () => screen.getAllByLabelText(/^Email for/).map((one) => one.getAttribute("aria-checked"));
  await waitFor(() => expect(shown()).toEqual([String(is_email), "false", String(is_email)]));
  expect(notifyUser).toHaveBeenLastCalledWith("success", "Email alerts updated!", "toast");
  // They stay ticked for the next channel, and keep what the first one has become.
  fireEvent.click(screen.getByText(action));
  fireEvent.click(await screen.findByRole("menuitem", { name: "SMS" }));
  await waitFor(() => expect(save).toHaveBeenCalledTimes(2));
  const both = { ...flags, is_sms: action === "Activate" };
  expect(save.mock.lastCall).toEqual([
    [
      { id: 2, ...both },
      { id: 4, ...both },
    ],
  ]);
});

test("ticked rules that a search hides get the channel, too, once a question has named them", async () => {
  const save = vi.fn(async (_entries: UserAlertRule[]) => {});
  const names = ["Low Fuel", "Fuel Drained", "Overspeed"];
  const loadRules = async () => names.map((_, place) => ({ id: place + 1, is_active: true }));
  render(<UserRuleList scope={scopeWith({ save, loadRules, nameOf: ({ id }) => names[id - 1]! })} />);
  fireEvent.click(await screen.findByLabelText("Select Low Fuel"));
  await press("Select Overspeed");
  await press("Search the rules");
  type("Search the rules", "fuel");
  fireEvent.click(screen.getByText("Activate"));
  fireEvent.click(await screen.findByRole("menuitem", { name: "Email" }));
  await screen.findByText("2 selected, 1 hidden by the filters");
  expect(textsOf(".ant-modal-confirm-title").at(-1)).toBe("Activate Email for DG");
  screen.getByText("Low Fuel, Overspeed");
  expect(save).not.toHaveBeenCalled();
  await press("Ok");
  await waitFor(() => expect(save).toHaveBeenCalledOnce());
  expect(save.mock.lastCall![0].map(({ id, is_email }) => [id, is_email])).toEqual([
    [1, true],
    [3, true],
  ]);
});

test("a bulk change that is refused says so, and leaves the switches and the ticks as they were", async () => {
  const save = () => Promise.reject(new RequestFailure("refused", "Not yours"));
  const loadRecords = async () => [{ id: 2, is_sms: true }];
  render(<UserRuleList scope={scopeWith({ save, loadRecords })} />);
  fireEvent.click(await screen.findByLabelText("Select Low Fuel"));
  fireEvent.click(screen.getByText("Deactivate"));
  fireEvent.click(await screen.findByRole("menuitem", { name: "SMS" }));
  await waitFor(() => expect(notifyUser).toHaveBeenLastCalledWith("error", "Not yours", "toast"));
  await waitFor(async () => expect((await channel("SMS")).disabled).toBe(false));
  expect((await channel("SMS")).getAttribute("aria-checked")).toBe("true");
  const isTicked = () => screen.getByLabelText<HTMLInputElement>("Select Low Fuel").checked;
  expect(isTicked()).toBe(true);
  fireEvent.click(screen.getByText("Deselect All"));
  expect(isTicked()).toBe(false);
});

test("a switch that hung before it was sent doesn't undo a later one", async () => {
  const save = vi.fn((_entries: UserAlertRule[]) => Promise.resolve());
  let answer!: (records: UserAlertRule[]) => void;
  const loadRecords = vi.fn(async (): Promise<UserAlertRule[]> => []);
  const open = () => render(<UserRuleList scope={scopeWith({ save, loadRecords })} />);
  const { unmount } = open();
  const sms = await channel("SMS");
  loadRecords.mockReturnValueOnce(new Promise((done) => (answer = done)));
  fireEvent.click(sms);
  unmount();
  open();
  fireEvent.click(await channel("Email"));
  await waitFor(() => expect(save).toHaveBeenCalledOnce());
  await act(async () => answer([]));
  expect(save.mock.calls).toMatchObject([[[{ is_email: true, is_sms: false }]]]);
});

test("who switches the same alert for one user after the other changes it for both, however slow the first is", async () => {
  const rules = [{ id: 8, name: "Low Fuel", is_active: true }];
  vi.mocked(getCategoryAlertRules).mockResolvedValue({ status: "success", alert_rules: rules });
  const none = { status: "success", alert_rules: [] };
  vi.mocked(getUserCategoryAlertRules).mockResolvedValue(none);
  vi.mocked(updateUserAlertRules).mockResolvedValue({ status: "success" });
  const page = { application_id: 17, client_id: 1100, logged_in_user_role_type: 1 };
  const tab = { page, of: { client_id: 1100, application_id: 17 } } as unknown as TabProps;
  const tableOf = (id: number, name: string) => (
    <UserRuleList scope={rentalChannels(tab, { id, name, isAdministrator: false })} />
  );
  const { rerender } = render(tableOf(5, "Mia"));
  await channel("Email");
  let answer!: (reply: typeof none) => void;
  vi.mocked(getUserCategoryAlertRules).mockReturnValueOnce(new Promise((done) => (answer = done)));
  await press("Email for Low Fuel");
  rerender(tableOf(6, "Abe"));
  await channel("Email");
  await press("Email for Low Fuel");
  await act(async () => answer(none));
  const changed = vi
    .mocked(updateUserAlertRules)
    .mock.calls.map(([of, body]) => [
      of.user_id,
      body.alert_rules!.map(({ id, is_email }) => [id, is_email]),
    ]);
  expect(changed).toEqual([
    [6, [[8, true]]],
    [5, [[8, true]]],
  ]);
});

test("the search stays for another thing, without taking the focus, and the ticks go", async () => {
  const tableOf = (id: number) => <UserRuleList scope={scopeWith({ id })} />;
  const { rerender } = render(tableOf(7));
  fireEvent.click(await screen.findByLabelText("Select Low Fuel"));
  const search = () => screen.getByLabelText<HTMLInputElement>("Search the rules");
  fireEvent.click(search());
  for (const [at, value] of ["", "fuel"].entries()) {
    fireEvent.change(search(), { target: { value } });
    rerender(tableOf(8 + at));
    expect([search().value, document.activeElement === search()]).toEqual([value, false]);
  }
  expect((await screen.findByLabelText<HTMLInputElement>("Select Low Fuel")).checked).toBe(false);
  fireEvent.change(search(), { target: { value: "oil" } });
  expect(screen.queryByLabelText("Email for Low Fuel")).toBeNull();
  screen.getByText("No active rule templates found");
});

test("who unticks all that the search found keeps the other ticks, and sees all rules when it is closed", async () => {
  const names = ["Low Fuel", "Fuel Drained", "Overspeed"];
  const loadRules = async () => names.map((_, id) => ({ id, is_active: true }));
  render(<UserRuleList scope={scopeWith({ loadRules, nameOf: ({ id }) => names[id]! })} />);
  await screen.findByLabelText("Select Low Fuel");
  fireEvent.click(screen.getByLabelText("Select all"));
  await press("Search the rules");
  type("Search the rules", "fuel");
  await press("Select all");
  const ticks = () =>
    screen
      .getAllByLabelText<HTMLInputElement>(/^Select (?!all)/)
      .map((box) => [box.getAttribute("aria-label"), box.checked]);
  expect(ticks()).toEqual([
    ["Select Low Fuel", false],
    ["Select Fuel Drained", false],
  ]);
  await press("Close the search");
  expect(ticks()).toEqual([
    ["Select Low Fuel", false],
    ["Select Fuel Drained", false],
    ["Select Overspeed", true],
  ]);
});

test("switches that can't be loaded anew after a change make room for the reason, and another try brings them", async () => {
  let loadRecords = async (): Promise<UserAlertRule[]> => [];
  const save = async () => {
    loadRecords = () => Promise.reject(new RequestFailure("failed", "The database is down."));
  };
  render(<UserRuleList scope={scopeWith({ save, loadRecords: () => loadRecords() })} />);
  fireEvent.click(await screen.findByLabelText("Select Low Fuel"));
  fireEvent.click(screen.getByText("Activate"));
  fireEvent.click(await screen.findByRole("menuitem", { name: "SMS" }));
  await screen.findByText("The database is down.");
  expect(screen.queryByLabelText(/for Low Fuel$/)).toBeNull();
  loadRecords = async () => [{ id: 2, is_sms: true }];
  await press("Try again");
  expect((await channel("SMS")).getAttribute("aria-checked")).toBe("true");
});

test("channels whose change got no answer are shown as the platform has them", async () => {
  let records: UserAlertRule[] = [];
  render(<UserRuleList scope={scopeWith({ loadRecords: async () => records })} />);
  expect((await channel("SMS")).getAttribute("aria-checked")).toBe("false");
  records = [{ id: 2, is_sms: true }];
  await act(async () => tellLostAnswer());
  await waitFor(async () => expect((await channel("SMS")).getAttribute("aria-checked")).toBe("true"));
});

test("a phone that is turned shows all rules again: its list has no ticks", async () => {
  const scope = scopeWith({
    loadRules: async () => [2, 3].map((id) => ({ id, is_active: true })),
    nameOf: ({ id }) => `Rule ${id}`,
  });
  const table = () => <UserRuleList scope={scope} />;
  const { rerender } = render(table());
  fireEvent.click(await screen.findByLabelText("Select Rule 2"));
  fireEvent.click(screen.getByLabelText("Show Selected Only"));
  expect(screen.queryByLabelText("Email for Rule 3")).toBeNull();
  // Without ticks there is nothing to show alone.
  await press("Select Rule 2");
  screen.getByLabelText("Email for Rule 3");
  await press("Select Rule 2");
  await press("Show Selected Only");
  expect(screen.queryByLabelText("Email for Rule 3")).toBeNull();
  vi.stubGlobal("innerWidth", 390);
  rerender(table());
  expect(screen.getByLabelText("Email for Rule 3")).toBeTruthy();
});
