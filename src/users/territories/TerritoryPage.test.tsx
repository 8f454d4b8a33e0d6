import { act, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { choose, entriesIn, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import { ann, entry, platformWith, roleIds, territories } from "../fixtures";
import { TerritoryPage } from "./TerritoryPage";

vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));

// What jsdom leaves out.
Element.prototype.scrollIntoView = vi.fn();

test("a territory shows whom it has, and keeps them with another name and a further user", async () => {
  const cy = {
    ...ann,
    contact_id: 9,
    first_name: "Cy",
    last_name: "Day",
    role_details: [entry(17, roleIds.manager)],
  };
  const listed = (name: string) =>
    territories.map((one) => (one.id === 3 ? { ...one, name, user_ids: [9], total_customer_count: 1 } : one));
  const list = { data: territories };
  const platform = platformWith({
    "users/list": { user_details: [ann, { ...cy, contact_id: 10, first_name: "Di" }, cy] },
    "territories/list": list,
    "customers/list": {
      customers: [
        { id: 20, name: "Mill", vendor_id: 55 },
        { id: 30, name: "Dairy", vendor_id: 55 },
      ],
    },
  });
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    if (request.method !== "GET") list.data = listed("Pune City");
    return platform.fetch(address, request);
  });
  const pathname = "/iot-platform/user-management/territory/view";
  const page = {
    client_id: 55,
    application_id: 17,
    logged_in_user_client_id: 55,
    logged_in_user_role_type: roleIds.manager,
    enabled_features: ["UserManagement:Territory"],
    location: { pathname, search: "" },
  } as unknown as PageProps;
  render(<TerritoryPage {...page} />, { wrapper: MemoryRouter });
  const tree = await screen.findByRole("tree");
  // A colleague gives it to Cy before it is opened.
  list.data = listed("Pune");
  const back = screen.getByLabelText("Back to the users").getAttribute("href");
  expect(back).toBe("/iot-platform/user-management/users/view");
  const remove = async () => (await screen.findByText("Delete")).closest("button")!;
  fireEvent.click(within(tree).getByText("West"));
  expect((await remove()).disabled).toBe(true);
  fireEvent.click(within(tree).getByText("Pune"));
  await screen.findByText("Customers Associated: 1");
  expect((await remove()).disabled).toBe(false);
  await press("Show the customers");
  await waitFor(() => expect(textsOf(".territory-customer-names li")).toEqual(["Dairy"]));
  await press("Close");
  expect(isDialogOpen()).toBe(false);
  expect(document.querySelector(".territory-form .ant-select-multiple")!.textContent).toContain("Cy Day");
  await choose("Add user", "Di Day");
  // Whoever has it already stands first. An administrator has them all.
  expect(textsOf(".ant-select-item-option")).toEqual(["Cy Day", "Di Day"]);
  type("Name of the territory *", "Pune City ");
  // Another territory takes its place only after a question.
  fireEvent.click(within(tree).getByText("South"));
  expect(vi.mocked(askFirst).mock.lastCall![0].title).toBe("Discard Changes");
  await press("Apply Changes");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(platform.taken()).toEqual([
    [
      "/clients/55/territories/3/edit",
      { name: "Pune City", parent_id: 2, user_ids: [9, 10], customer_ids: [30] },
    ],
  ]);
  await waitFor(() => expect(textsOf(".territory-tree").join()).toContain("Pune City"));
  // The form is ready for a new one.
  expect(entriesIn(".territory-form")).toEqual([
    "Name of the territory *: ",
    "Parent territory *: India",
    "Add user: Select user(s)",
  ]);
});

test("staff add, move and remove territories of a partner, and not of their own", async () => {
  const platform = platformWith({
    "/clients/9/territories/list": {
      data: territories.map((one) => (one.name === "Pune" ? { ...one, user_ids: [7] } : one)),
    },
    "/clients/9/applications/17/users/list": {
      user_details: [{ ...ann, role_details: [entry(17, roleIds.manager)] }],
    },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const page = {
    client_id: 1,
    application_id: 12,
    logged_in_user_client_id: 1,
    logged_in_user_role_type: roleIds.manager,
    enabled_features: [],
    location: { pathname: "/kelvra-x/customer-management/9/territory/view", search: "" },
  } as unknown as PageProps;
  render(<TerritoryPage {...page} />, { wrapper: MemoryRouter });
  fireEvent.click(within(await screen.findByRole("tree")).getByText("South"));
  await screen.findByText("Delete");
  await press("Delete");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await press("Add new territory");
  await screen.findByLabelText("Name of the territory *");
  // It lies in the topmost one unless another is chosen.
  expect(entriesIn(".territory-form")).toContain("Parent territory *: India");
  await press("Close the form");
  expect(document.querySelector(".territory-form")).toBeNull();
  await press("Add new territory");
  await press("Create");
  await screen.findByText("Please fill all mandatory fields");
  type("Name of the territory *", "East ");
  await choose("Parent territory *", "West");
  await choose("Add user", "Ann Lee");
  await press("Create");
  expect(platform.taken()).toEqual([
    ["/clients/9/territories/4/delete"],
    ["/clients/9/territories/add", { name: "East", parent_id: 2, user_ids: [7], customer_ids: [] }],
  ]);
  // The next one begins with nothing of that.
  await waitFor(() =>
    expect(entriesIn(".territory-form")).toEqual([
      "Name of the territory *: ",
      "Parent territory *: India",
      "Add user: Select user(s)",
    ]),
  );
  // One that is put elsewhere takes its customers along, and may be left without anybody.
  fireEvent.click(within(await screen.findByRole("tree")).getByText("Pune"));
  await screen.findByText("Customers Associated: 1");
  await choose("Parent territory *", "India");
  await choose("Add user", "Ann Lee");
  expect(entriesIn(".territory-form")).toEqual([
    "Name of the territory *: Pune",
    "Parent territory *: India",
    "Add user: Select user(s)",
  ]);
  await press("Apply Changes");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(platform.taken()).toEqual([
    ["/clients/9/territories/3/edit", { name: "Pune", parent_id: 1, user_ids: [], customer_ids: [30] }],
  ]);
});

test("a territory that is renamed stays below its parent, also where the user may not see that one", async () => {
  const platform = platformWith({
    "territories/list": { data: territories.filter(({ name }) => name !== "West") },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const page = {
    ...staff(55, 17, "UserManagement:Territory"),
    location: { pathname: "/iot-platform/user-management/territory/view", search: "" },
  } as unknown as PageProps;
  render(<TerritoryPage {...page} />, { wrapper: MemoryRouter });
  fireEvent.click(within(await screen.findByRole("tree")).getByText("Pune"));
  await screen.findByText("Customers Associated: 1");
  // The tree has it below the topmost one.
  expect(entriesIn(".territory-form")[1]).toBe("Parent territory *: India");
  type("Name of the territory *", "Pune City");
  await press("Apply Changes");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(platform.taken()).toEqual([
    ["/clients/55/territories/3/edit", { name: "Pune City", parent_id: 2, user_ids: [], customer_ids: [30] }],
  ]);
});

test("territories that can't be had are said to be missing, and one that isn't saved stays in its form", async () => {
  const failure = () => ({ status: "failure", message: "Too busy." });
  const [list, users, save] = [{ ...failure(), data: territories }, failure(), failure()];
  const answers = {
    "territories/list": list,
    "users/list": users,
    "territories/add": save,
    "territories/4/delete": { status: "failure", message: "It has customers." },
  };
  const platform = platformWith(answers);
  vi.stubGlobal("fetch", platform.fetch);
  const page = {
    client_id: 55,
    application_id: 17,
    logged_in_user_client_id: 55,
    logged_in_user_role_type: roleIds.manager,
    enabled_features: ["UserManagement:Territory"],
    location: { pathname: "/iot-platform/user-management/territory/view", search: "" },
  } as unknown as PageProps;
  render(<TerritoryPage {...page} />, { wrapper: MemoryRouter });
  await screen.findByText("Too busy.");
  expect([screen.queryByRole("tree"), screen.queryByText(/No Parent/)]).toEqual([null, null]);
  list.status = "success";
  await press("Try again");
  await screen.findByRole("tree");
  await press("Add new territory");
  await screen.findByText("The users could not be loaded. Too busy.");
  // What is typed already stays when they come.
  type("Name of the territory *", "East");
  users.status = "success";
  await press("Try again");
  await waitFor(() => expect(screen.queryByText(/The users could not/)).toBeNull());
  await press("Create");
  await screen.findByText("Too busy.");
  save.status = "success";
  await press("Create");
  const sent = [
    "/clients/55/territories/add",
    { name: "East", parent_id: 1, user_ids: [], customer_ids: [] },
  ];
  expect(platform.taken()).toEqual([sent, sent]);
  // One that can't be deleted isn't said to be gone.
  fireEvent.click(within(await screen.findByRole("tree")).getByText("South"));
  await screen.findByText("Delete");
  await press("Delete");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await screen.findByText("It has customers.");
  expect(entriesIn(".territory-form")[0]).toBe("Name of the territory *: South");
});

const staff = (client_id: number, application_id: number, ...enabled_features: string[]) => ({
  client_id,
  application_id,
  enabled_features,
  logged_in_user_client_id: client_id,
  logged_in_user_role_type: roleIds.manager,
});
test.each([
  [
    "that a customer who is no partner has none",
    "/kelvra-x/customer-management/9",
    staff(1, 12),
    "Only partners have territories.",
  ],
  [
    "staff without the right that they have no access",
    "/iot-platform/user-management",
    staff(55, 17),
    "Access Denied",
  ],
  [
    "those who don't see a whole branch that the tree isn't the real one",
    "/iot-platform/user-management",
    staff(55, 17, "UserManagement:Territory"),
    /^NB: .* not the actual hierarchy/,
  ],
  [
    "that there are no territories yet",
    "/iot-platform/user-management",
    staff(55, 17, "UserManagement:Territory"),
    "No Parent Node Found !!",
    [],
  ],
])("the page of territories tells %s", async (_, place, viewer, text, data?) => {
  const platform = platformWith({
    "/customers/9/details": { application_details: [{ application_id: 16 }] },
    "territories/list": { data: data ?? territories.filter(({ name }) => name !== "West") },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const page = { ...viewer, location: { pathname: `${place}/territory/view`, search: "" } };
  render(<TerritoryPage {...(page as unknown as PageProps)} />, { wrapper: MemoryRouter });
  expect(await screen.findByText(text)).toBeTruthy();
});
