import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

test("a card leads to its generator, whose figures agree, and whose choices outlast the visit", async () => {
  const page = await openAs("generators", "/dg-monitoring/dashboard", { viewport: desktop });
  const row = page.locator(".generator-row").filter({ has: page.getByRole("switch") });
  await row.first().getByRole("strong").click();
  const card = page.locator(".panel-card").first();
  const lastRun = card.getByText(/\d\d \w{3} \d{4}, .* to /);
  const period = (await lastRun.textContent())!.trim();
  await card.getByRole("button", { name: "Detailed View" }).click();
  await page.waitForURL(/detailed-view\/?\?.*thing_id=\d+/);
  await page.getByRole("region", { name: "Last DG Run Details" }).getByText(period).waitFor();

  const name = page.locator(".machine-header h1");
  const first = await name.textContent();
  const onlyActive = page.getByRole("switch", { name: "View only active fault" });
  await onlyActive.click();
  await page.getByRole("button", { name: "Other things" }).click();
  await page
    .getByRole("list", { name: "Things" })
    .getByRole("button")
    .filter({ hasNotText: first! })
    .first()
    .click();
  await expect.poll(() => name.textContent()).not.toBe(first);
  const second = await name.textContent();

  await page.goBack();
  await page.goBack();
  await page.waitForURL(/dashboard/);
  // The card is open as it was.
  await card.getByText(period).waitFor();
  await page.goForward();
  await page.goForward();
  await expect.poll(() => name.textContent()).toBe(second);

  // An address that names no generator shows the one last looked at.
  await page.evaluate("location.hash = '/more'");
  await name.waitFor({ state: "detached" });
  await page.evaluate("location.hash = '/detailed-view'");
  await expect.poll(() => name.textContent()).toBe(second);
  expect(await onlyActive.isChecked()).toBe(true);
});

/** As the eye reads them; those side by side are joined by "+". */
function sectionsInOrder() {
  const rows = new Map<number, string[]>();
  const places = [...document.querySelectorAll(".generator-view > *")].map((section) => ({
    name: /(?:generator|site)-(?!section|view)([a-z-]+)/.exec(section.className)?.[1] ?? "",
    top: Math.round(section.getBoundingClientRect().top),
    left: section.getBoundingClientRect().left,
  }));
  for (const { name, top } of places.sort((one, other) => one.top - other.top || one.left - other.left)) {
    rows.set(top, [...(rows.get(top) ?? []), name]);
  }
  return [...rows.values()].map((names) => names.join("+")).join(" ");
}

test.each([
  [
    "generators",
    {
      1440: "panel+today+activity trends+faults last-run+critical",
      1024: "panel+today trends last-run+faults+activity critical",
      799: "panel today last-run activity+faults trends critical",
      599: "panel today trends last-run+faults activity critical",
    },
  ],
  [
    "tanks",
    {
      1440: "panel+today+activity last-run+critical",
      930: "panel today+activity last-run+critical",
      900: "panel today activity critical last-run",
    },
  ],
  [
    "towers",
    {
      1440: "supply+activity generator+faults trends",
      1024: "supply generator activity+faults trends",
    },
  ],
])("the sections of %s have their order at each width", async (account, orders) => {
  const page = await openAs(account, "/detailed-view", { viewport: desktop });
  await page.locator(".generator-faults, .generator-critical").first().waitFor();
  for (const [width, order] of Object.entries(orders)) {
    await page.setViewportSize({ width: Number(width), height: 900 });
    await expect.poll(() => page.evaluate(sectionsInOrder), { message: `at ${width} px` }).toBe(order);
  }
});
