import type { Page, WebSocketRoute } from "playwright-core";
import { expect, test } from "vitest";
import { accounts } from "@demo/accounts";
import { tokenFor } from "@demo/sessions";
import { openApplication, openAs, platform, signIn, useBrowser } from "./browser";
import { codeOf } from "./one-time-code";

useBrowser();

const accountOf = (page: Page, name: string) => page.getByRole("button", { name: `Account of ${name}` });

async function logOut(page: Page, name: string) {
  await accountOf(page, name).click();
  await page.getByText("Logout").click();
}

const isStored = (page: Page) => page.evaluate(() => Object.keys(localStorage));

test("a wrong password is refused in words, the right one leads in, and a reload keeps the user there", async () => {
  const page = await openApplication();
  await signIn(page, "generators", "wrong");
  await page.getByText("The password is not right. Please try again.").waitFor();

  await page.getByLabel("Password", { exact: true }).fill("kelvra-demo");
  await page.getByRole("button", { name: "Login", exact: true }).click();
  await page.waitForURL(/#\/dg-monitoring/);

  await page.goto(page.url().replace(/#.*/, "#/dg-monitoring/panel-view?view=list"));
  await page.reload();
  await page.waitForFunction(
    () => !document.querySelector("#mobile_email") && !document.querySelector(".load-center"),
  );
  expect(page.url()).toContain("#/dg-monitoring/panel-view?view=list");
});

test("a mobile number signs in by a one-time code, which serves once", async () => {
  const page = await openApplication();
  await page.getByLabel("Email or Mobile").fill("9000000005");
  await page.getByRole("button", { name: "Next" }).click();
  const code = await codeOf(async () => {
    await page.getByRole("button", { name: "Send OTP" }).click();
    await page.getByText("OTP sent successfully!").waitFor();
  });
  await page.getByLabel("OTP").fill(code);
  await page.getByRole("button", { name: "Login", exact: true }).click();
  await page.waitForURL(/#\/dg-monitoring/);
});

test("a rider signs in to the rental store by a one-time code", async () => {
  const page = await openApplication();
  await page.evaluate(() => localStorage.setItem("package_name", "com.zipparo"));
  await page.reload();
  await page.getByLabel("Enter your phone number").fill("9000000017");
  const code = await codeOf(async () => {
    await page.getByRole("button", { name: "Proceed" }).click();
    await page.getByText("OTP sent successfully!").waitFor();
  });
  await page.getByLabel("Digit 1").fill(code === "111111" ? "222222" : "111111");
  await page.getByText("The OTP is not right.").waitFor();
  // A refused code is gone, or each of these would send another wrong one.
  await page.keyboard.type(code);
  await page.waitForURL(/#\/store\/home/);
});

test.each([
  ["/kelvra-x", ["owner"]],
  ["/iot-platform", ["partner", "rental", "plain", "testdrive"]],
  ["/dg-monitoring", ["generators", "towers", "tanks", "mills"]],
  ["/dg-monitoring", ["single", "compressors", "fleet2000"]],
  ["/dg-monitoring", ["generic", "sites", "workorders", "dunmere", "water"]],
  ["/environment-monitoring", ["pellmora"]],
])("at %s land %s", async (landing, logins) => {
  await Promise.all(
    logins.map(async (login) => {
      const page = await openApplication();
      // The first page may go on at once to the address of the thing that it shows.
      const visited: string[] = [];
      page.on("framenavigated", (frame) => visited.push(new URL(frame.url()).hash));
      await signIn(page, login);
      await page.locator(".page-contains").waitFor();
      expect(visited).toContainEqual(expect.stringContaining(`#${landing}`));
    }),
  );
});

test("whoever signs in next sees nothing of the user before", async () => {
  const page = await openAs("generators");
  await page.getByText("Millbrook Hospitals").waitFor();
  await logOut(page, "Gina Marsh");
  await page.getByLabel("Email or Mobile").waitFor();
  expect(await isStored(page)).toEqual([]);

  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/\/access$/, async (route) => {
    await isAnswered;
    await route.continue();
  });
  await signIn(page, "pellmora");
  await page.getByText("Fetching your application...").waitFor();
  expect(await page.locator("#root").innerText()).not.toMatch(/Millbrook|Gina|Panel View/);
  answer();
  await page.getByText("Pellmora Campus").waitFor();
  expect(await page.locator("#root").innerText()).not.toMatch(/Millbrook|Gina|Panel View/);
});

test("all windows of a browser belong to the one who signed in last, and to nobody after a sign-out", async () => {
  const first = await openApplication();
  const second = await first.context().newPage();
  await second.goto(platform.address);
  await second.getByLabel("Email or Mobile").waitFor();
  await signIn(first, "generators");
  await accountOf(first, "Gina Marsh").waitFor();
  await accountOf(second, "Gina Marsh").waitFor();
  const partner = accounts.find(({ email }) => email.startsWith("partner@"))!;
  await second.evaluate(
    (token) => localStorage.setItem("Refresh-Token", token),
    tokenFor(partner, "refresh"),
  );
  await second.reload();
  await accountOf(first, "Paul Reyes").waitFor();
  // Gina's page is none of his.
  await first.waitForURL(/#\/iot-platform/);
  await logOut(second, "Paul Reyes");
  await first.getByLabel("Email or Mobile").waitFor();
});

test("a sign-in that has run out can be signed out of", async () => {
  const page = await openAs("generators");
  await page.route(/\/logout$/, (route) => route.fulfill({ status: 401, json: { status: "failure" } }));
  await logOut(page, "Gina Marsh");
  await page.getByLabel("Email or Mobile").waitFor();
  expect(await isStored(page)).toEqual([]);
});

test("what was still loading at a sign-out is refused without a word", async () => {
  const page = await openAs("generators");
  await accountOf(page, "Gina Marsh").waitFor();
  let answer = () => {};
  const isSignedOut = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/\/things\/list/, async (route) => {
    await isSignedOut;
    await route.continue();
  });
  const late = page.waitForRequest(/\/things\/list/);
  await page.evaluate(() => (location.hash = "#/reports"));
  await late;
  await logOut(page, "Gina Marsh");
  await page.getByLabel("Email or Mobile").waitFor();
  answer();
  expect((await (await late).response())!.status()).toBe(401);
  await page.getByRole("button", { name: "Next" }).click();
  await page.getByText("Please fill email field!").waitFor();
});

test("a form that is being filled in outlives the sign-in, which is renewed behind it", async () => {
  const page = await openApplication("/things/add");
  const sockets: WebSocketRoute[] = [];
  await page.routeWebSocket(/socket\.io/, (socket) => {
    socket.connectToServer();
    sockets.push(socket);
  });
  await signIn(page, "generators");
  const name = page.getByRole("textbox", { name: "Name" }).first();
  await name.fill("Pump house");
  await expect.poll(() => sockets.length).toBeGreaterThan(0);
  await page.evaluate(() => localStorage.setItem("Auth-Token", "void"));
  await Promise.all(sockets.map((socket) => socket.close()));
  await expect.poll(() => page.evaluate(() => localStorage.getItem("Auth-Token"))).not.toBe("void");
  expect(await name.inputValue()).toBe("Pump house");
});

test("what is typed outlives a sign-in that only the user can renew, also if nobody has pressed anything", async () => {
  const page = await openAs("generators", "/user-management/users/add");
  const name = page.getByRole("dialog").getByRole("textbox").first();
  await name.fill("Asha");
  await page.context().clearCookies();
  await page.evaluate(() => {
    for (const key of ["Auth-Token", "Refresh-Token"]) localStorage.setItem(key, "void");
    // Who comes back to the list behind the form after hours finds it renewed.
    const { now } = Date;
    Date.now = () => now() + 7_200_000;
    document.dispatchEvent(new Event("visibilitychange"));
  });
  await signIn(page, "generators");
  await page.getByLabel("Email or Mobile", { exact: true }).waitFor({ state: "detached" });
  expect(await name.inputValue()).toBe("Asha");
});

test("a browser that may not store anything lets people in", async () => {
  const page = await openApplication();
  await page.addInitScript(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException("Full", "QuotaExceededError");
    };
  });
  await page.reload();
  await signIn(page, "generators");
  await page.getByText("Millbrook Hospitals").waitFor();
});

test.each([403, "failure"])(
  "who may not come in (%s) can try again, and let somebody else sign in",
  async (status) => {
    const page = await openApplication();
    const refusal = { status, message: "Your account is suspended." };
    await page.route(/\/(access|logout)$/, (route) => route.fulfill({ json: refusal }));
    await signIn(page, "generators");
    await page.getByRole("button", { name: "Try again" }).click();
    await page.getByText("Your account is suspended.").waitFor();
    await page.getByRole("button", { name: "Sign in as somebody else" }).click();
    await page.getByLabel("Email or Mobile").waitFor();
    await page.reload();
    await page.getByRole("button", { name: "Next" }).waitFor();
  },
);

test("a platform out of reach is told in words", async () => {
  const page = await openApplication();
  await page.route(/\/v1\.0\//, (route) => route.abort());
  await page.getByLabel("Email or Mobile").fill("generators@demo.kelvra.example");
  await page.getByRole("button", { name: "Next" }).click();
  await page.getByText("Unable to load data!").waitFor();
});
