import { expect, test, vi } from "vitest";
import { DEMO_PASSWORD } from "@demo/accounts";
import { desktop, openAs, useBrowser } from "./browser";

// A minute passes each second: machines report once in it.
vi.hoisted(() => void (process.env.PLATFORM_SPEED = "60"));
useBrowser();

test("readings change while they are looked at, on the card as in the list", async () => {
  const page = await openAs("generators", "/dg-monitoring/dashboard");
  await page.getByText("List View", { exact: true }).click();
  const row = page.locator(".generator-row").filter({ has: page.getByRole("switch") });
  const reported = row.first().getByTitle("Latest Time");
  const before = await reported.textContent();
  await expect.poll(() => reported.textContent()).not.toBe(before);

  await row.first().getByRole("strong").click();
  const readings = page.locator(".panel-card-figures").first();
  const shown = await readings.textContent();
  expect(shown).toContain("Battery Voltage");
  await expect.poll(() => readings.textContent()).not.toBe(shown);
});

test("on a small phone, the machines of one site can be told apart", async () => {
  const page = await openAs("mills", "/dashboard", { viewport: { width: 320, height: 640 } });
  await page.getByText("List View", { exact: true }).click();
  const name = page.locator(".generator-row-name", { hasText: "Ashoknagar Kalyangarh DG 2" });
  const endOf = (part: Element) => part.getBoundingClientRect().bottom;
  expect(await name.getByRole("strong").evaluate(endOf)).toBeLessThanOrEqual(await name.evaluate(endOf));
});

test("a machine is started with the right password only, and counts as running from then on", async () => {
  const page = await openAs("generators", "/dg-monitoring/dashboard", { viewport: desktop });
  const rows = page.locator(".generator-row");
  const usable = rows.filter({
    has: page.getByRole("switch", { name: "DG Status: Stopped", disabled: false }),
  });
  const name = (await usable.first().getByRole("strong").textContent())!;
  const machine = rows.filter({ hasText: name });

  const start = async (password: string) => {
    await machine.getByRole("switch", { name: "DG Status: Stopped" }).click();
    await page.getByPlaceholder("Enter Password").fill(password);
    await page.getByRole("button", { name: "Apply Changes" }).click();
  };
  await start("wrong");
  await page.getByText("The password is not right").waitFor();
  await start(DEMO_PASSWORD);
  await machine.getByRole("switch", { name: "DG Status: Running" }).waitFor();

  const tile = page.getByRole("button", { pressed: false }).filter({ hasText: /^\d+Running/ });
  await tile.click();
  await machine.waitFor();
  expect(page.url()).toContain("type=running");
});
