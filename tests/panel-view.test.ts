import { expect, test } from "vitest";
import { DEMO_PASSWORD } from "@demo/accounts";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

test("a machine is found among the others and started, and its card says so within seconds", async () => {
  const page = await openAs("generators", "/dg-monitoring/panel-view", { viewport: desktop });
  const cards = page.locator(".panel-card");
  await page.locator(".tree-select-div").click();
  await page.getByTitle("Stopped").click();
  const usable = cards.filter({
    has: page.getByRole("switch", { name: "DG Status: Stopped", disabled: false }),
  });
  const name = (await usable.first().getAttribute("aria-label"))!;
  await page.keyboard.press("Escape");
  await page.locator(".tree-selected-values").getByRole("button").click();

  await page.getByPlaceholder("Search DG").fill(name.toUpperCase());
  const card = cards.first();
  await expect.poll(() => card.getAttribute("aria-label")).toBe(name);
  expect(await cards.count()).toBeGreaterThan(1);

  const start = async (password: string) => {
    await card.getByRole("switch", { name: "DG Status: Stopped" }).click();
    await page.getByPlaceholder("Enter Password").fill(password);
    await page.getByRole("button", { name: "Apply Changes" }).click();
  };
  await start("wrong");
  await page.getByText("The password is not right").waitFor();
  await start(DEMO_PASSWORD);
  await card.getByRole("switch", { name: "DG Status: Running" }).waitFor();
});

test("things of any kind: what was filtered stays filtered on the way to a thing and back", async () => {
  const page = await openAs("generic", "/panel-view?view=panel", { viewport: desktop });
  const cards = page.locator(".asset-card");
  await page.getByText("All Assets", { exact: true }).click();
  await page.getByTitle("Flow Meter", { exact: true }).click();
  await page.getByText("4 Assets").waitFor();
  await page.goBack();
  await page.locator("#generic_filter").getByText("All Assets").waitFor();
  await page.goForward();
  await page.locator("#generic_filter").getByText("Flow Meter").waitFor();
  await page.getByPlaceholder("Search Assets").fill("uran");
  await expect.poll(() => cards.count()).toBe(2);
  expect(await page.locator("#thing_status").textContent()).toContain("2 Assets");

  await page.getByText("List View").click();
  await page.getByRole("row", { name: /Uran Flow Meter 2/ }).click();
  await page.getByRole("heading", { level: 1, name: "Uran Flow Meter 2" }).waitFor();
  await page.getByRole("button", { name: "Close" }).click();
  await expect.poll(() => cards.count()).toBe(2);
});

test("no sign on a card is cut", async () => {
  const page = await openAs("compressors", "/panel-view");
  const signs = page.locator(".panel-card").first().locator(".figure-icon svg");
  await signs.first().waitFor();
  const cut = await signs.evaluateAll((drawings) =>
    drawings
      .filter((drawing) => {
        const [frame, sign] = [drawing, drawing.firstElementChild!].map((one) => one.getBoundingClientRect());
        const isInside = sign!.left >= frame!.left && sign!.right <= frame!.right + 0.1;
        return !isInside && getComputedStyle(drawing).overflow !== "visible";
      })
      .map((drawing) => drawing.closest("li")?.title),
  );
  expect(cut).toEqual([]);
});
