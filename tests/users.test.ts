import type { Route } from "playwright-core";
import { expect, test, vi } from "vitest";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { desktop, openApplication, openAs, signIn, useBrowser } from "./browser";
import { choose, press } from "./steps";

useBrowser();

test("an added user signs in and sees only the chosen thing, until being deactivated", async () => {
  const page = await openAs("generic", "/user-management/users/view");
  await press(page, "Add User");
  await press(page, "Submit");
  await page.getByText("Please enter full name").waitFor();
  await page.getByLabel("Full Name").fill("Nina Roy");
  await page.getByLabel("Email", { exact: true }).fill("owner@demo.kelvra.example");
  await press(page, "Submit");
  await page.getByText("Please select a role").waitFor();
  await choose(page, /Role/, "Operator");
  await choose(page, /Things/, "Mumbai Stack 2");
  // Taken back, "All" leaves what was chosen before.
  for (const press of ["All", "All"]) await choose(page, /Things/, press);
  await page.getByLabel("Designation").click();
  await press(page, "Submit");
  await page.getByText("Another user has this e-mail address already.").waitFor();
  await page.getByLabel("Email", { exact: true }).fill("nina@demo.kelvra.example");
  await press(page, "Submit");
  await page.getByText("User added successfully").waitFor();

  const own = await openAs("nina", "/things");
  await own.getByText("Showing 1-1 of 1 items").waitFor();
  await own.getByText("Mumbai Stack 2").first().waitFor();
  await own.goto(own.url().replace("/things", "/user-management/users/add"));
  await own.getByText("Access Denied").waitFor();
  await own.close();

  await page.getByPlaceholder("Search Users").fill("nina");
  await press(page, "Actions for Nina Roy");
  await page.getByRole("menuitem", { name: "Deactivate" }).click();
  await press(page, "Yes");
  await page.getByText("Inactive").waitFor();
  const later = await openApplication();
  await signIn(later, "nina");
  await later.getByText("Your account has been deactivated.").waitFor();
});

test("a user is invited again, edited without losing a second number, and deleted", async () => {
  const page = await openAs("generic", "/user-management/users/view?user_search=bina.patel");
  const invitation = page.waitForRequest(/users\/3008004\/invitation/);
  await page.getByTitle("Whatsapp").click();
  expect((await invitation).postDataJSON()).toEqual({ channel: "mobile" });
  await page.getByText("Invitation sent successfully").waitFor();

  await page.getByPlaceholder("Search Users").fill("asha");
  await press(page, "Actions for Asha Menon");
  await page.getByRole("menuitem", { name: "Edit" }).click();
  const reloaded = page.waitForResponse(/users\/list/);
  await press(page, "Submit");
  expect(await (await reloaded).text()).toContain('["+918003008001","+917003008001"]');

  await page.getByText("Asha Menon").click();
  await press(page, "Delete");
  await page.getByText("Asha Menon from DG Monitoring").waitFor();
  await press(page, "Yes");
  await page.getByText("No user matches this search.").waitFor();
});

test("a deletion that is answered late takes nobody away from what they do by then", async () => {
  const page = await openAs("generic", "/user-management/users/view");
  await page.clock.install();
  for (const [name, address] of [
    ["Will Odell", "#/user-management/users/3008002/edit"],
    ["Bina Patel", "#/things"],
  ] as const) {
    const held = new Promise<Route>((resolve) => void page.route(/users\/\d+\/delete/, resolve));
    await press(page, name);
    await press(page, "Delete");
    await press(page, "Yes");
    const deletion = await held;
    await page.clock.fastForward(PATIENCE);
    await press(page, "Close");
    await page.evaluate((to) => (location.hash = to), address);
    await page
      .getByRole("button", { name: /Submit|Add/ })
      .first()
      .waitFor();
    await deletion.fulfill({ json: { status: "success" } });
    await page.getByText(`User deleted successfully: ${name}`).waitFor();
    expect(page.url()).toContain(address);
    await page.evaluate(() => (location.hash = "/user-management/users/view"));
  }
});

test("one's own address changes only with its code, and the verified one is saved", async () => {
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  const page = await openAs("towers", "/user-management/users/506/edit");
  const email = page.getByRole("textbox", { name: "Email", exact: true });
  await email.fill("tom@new.example");
  await press(page, "Submit");
  await page.getByText("Please verify email id").waitFor();
  await press(page, "Save");
  await page.getByLabel("OTP").waitFor();
  await press(page, "Verify");
  await page.getByText("The OTP is not right.").waitFor();
  await page.getByLabel("OTP").fill(/tom@new\.example: (\d+)/.exec(log.mock.calls.join())![1]);
  log.mockRestore();
  await press(page, "Verify");
  await page.getByText("Email Id Updated").waitFor();

  await email.fill("tom@third.example");
  await page.getByTitle("Email").getByText("Cancel").click();
  await expect.poll(() => email.inputValue()).toBe("tom@new.example");
  await press(page, "Submit");
  await page.getByText("User details updated successfully").waitFor();
  await page.getByText("tom@new.example").waitFor();
});

test("a role is defined, changed by two people at once, and deleted", async () => {
  const open = () => openAs("owner", "/kelvra-x/user-management/users/view", { viewport: desktop });
  const page = await open();
  const right = (name: string) => page.getByRole("tree").getByText(name, { exact: true });
  await press(page, "Roles");
  await press(page, "New Role");
  await page.getByLabel("Role Name").fill("Auditor");
  await right("View").click();
  await press(page, "Submit");
  const colleague = await open();
  await press(colleague, "Roles");
  await press(colleague, "Edit Auditor");
  await colleague.getByLabel("Description").fill("Reads along");
  await press(page, "Edit Auditor");
  await right("View things").click();
  await press(page, "Submit");
  await page.getByText("Role updated successfully").waitFor();
  const sent = colleague.waitForRequest(
    (request) => request.method() !== "GET" && /role/.test(request.url()),
  );
  await press(colleague, "Submit");
  expect((await sent).postDataJSON()).toMatchObject({ description: "Reads along", access: { length: 2 } });
  await colleague.getByText("Role updated successfully").waitFor();
  await colleague.close();

  const panel = page.locator(".role-panel", { hasText: "Auditor" });
  await panel.getByRole("button", { name: /^Auditor/ }).click();
  await expect.poll(() => panel.getByRole("listitem").allTextContents()).toEqual(["View", "View things"]);
  await press(page, "Delete Auditor");
  await press(page, "Ok");
  await panel.waitFor({ state: "detached" });
});

test("a manager adds a territory, and renames one without moving it from its unseen parent", async () => {
  const page = await openAs("manager", "/iot-platform/user-management/users/view", { viewport: desktop });
  const tree = page.getByRole("tree");
  await press(page, "Territory");
  await page.getByText("It has been modified and shown as per user access.").waitFor();
  await press(page, "Add new territory");
  await page.getByLabel("Name of the territory").fill("Hinjewadi");
  await page.getByLabel("Parent territory *").fill("Pune");
  await page.locator(".ant-select-dropdown").getByText("Pune").click();
  await press(page, "Create");
  await tree.getByText("Hinjewadi").waitFor();

  await tree.getByText("Pune").click();
  await page.getByLabel("Name of the territory").fill("Pune City");
  // What was typed isn't dropped unasked.
  await tree.getByText("Hinjewadi").click();
  await press(page, "Cancel");
  await press(page, "Apply Changes");
  const refusal = { status: "failure", message: "Not now." };
  await page.route(/territories\/4\/edit/, (route) => route.fulfill({ json: refusal }), { times: 1 });
  await press(page, "Yes");
  await page.getByText("Not now.").waitFor();
  // The question stays.
  const sent = page.waitForRequest(/territories\/4\/edit/);
  await press(page.getByRole("dialog").last(), "Yes");
  expect((await sent).postDataJSON()).toMatchObject({ parent_id: 2, customer_ids: [3001] });
  await tree.getByText("Pune City").waitFor();
});

test("a user's form offers a territory that was added in another window", async () => {
  const page = await openAs("owner", "/kelvra-x/customer-management/1100/applications/all/users/view", {
    viewport: desktop,
  });
  const territory = page.getByRole("link", { name: "Territory" });
  const [other] = await Promise.all([page.context().waitForEvent("page"), territory.click()]);
  await press(other, "Add new territory");
  await other.getByLabel("Name of the territory").fill("Nagpur");
  await press(other, "Create");
  await other.getByRole("tree").getByText("Nagpur").waitFor();
  await other.close();
  await press(page, "Add User");
  await page.getByLabel("Select Territory").click();
  await page.locator(".ant-select-dropdown").getByText("Nagpur").waitFor();
});
