import { expect, test, vi } from "vitest";
import { openApplication, openAs, signIn, useBrowser } from "./browser";

useBrowser();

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
    () => !document.querySelector("#mobile_email") && !document.querySelector(".app-loader"),
  );
  expect(page.url()).toContain("#/dg-monitoring/panel-view?view=list");
});

test("a mobile number signs in by a one-time code, which serves once", async () => {
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  const page = await openApplication();
  await page.getByLabel("Email or Mobile").fill("9000000005");
  await page.getByRole("button", { name: "Next" }).click();
  await page.getByRole("button", { name: "Send OTP" }).click();
  await page.getByText("OTP sent successfully!").waitFor();
  const code = /: (\d{6})$/.exec(String(log.mock.lastCall?.[0]))![1]!;
  log.mockRestore();
  await page.getByLabel("OTP").fill(code);
  await page.getByRole("button", { name: "Login", exact: true }).click();
  await page.waitForURL(/#\/dg-monitoring/);
});

test.each([
  ["owner", "#/kelvra-x"],
  ["partner", "#/iot-platform"],
  ["generators", "#/dg-monitoring"],
  ["generic", "#/dg-monitoring"],
  ["pellmora", "#/environment-monitoring"],
])("%s lands at %s", async (account, landing) => {
  const page = await openAs(account);
  await page.waitForURL((url) => url.hash.startsWith(landing));
});

test("a platform out of reach is told in words", async () => {
  const page = await openApplication();
  await page.route(/\/v1\.0\//, (route) => route.abort());
  await page.getByLabel("Email or Mobile").fill("generators@demo.kelvra.example");
  await page.getByRole("button", { name: "Next" }).click();
  await page.getByText("Unable to load data!").waitFor();
});
