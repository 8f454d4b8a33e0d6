import { readFile } from "node:fs/promises";
import { inflateSync } from "node:zlib";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

const INVENTORY = "/kelvra-x/hardware-production/production-inventory";

function handsOn(page: Page) {
  const drawer = page.getByRole("dialog");
  const press = (name: string, within = drawer) => within.getByRole("button", { name, exact: true }).click();
  const choose = async (field: string, option: string) => {
    await drawer.getByLabel(field).fill(option);
    await page.locator(".ant-select-item-option:visible").getByText(option, { exact: true }).click();
  };
  return { drawer, press, choose };
}

/** What a document's first page says. */
function textOf(pdf: Buffer): string {
  const start = pdf.indexOf("stream\n") + "stream\n".length;
  return String(inflateSync(pdf.subarray(start, pdf.indexOf("\nendstream"))));
}

test("staff record a product, test it, download its report and send its label", async () => {
  const page = await openAs("owner", "/", { viewport: desktop });
  const { drawer, press, choose } = handsOn(page);
  await page.waitForURL(/dashboard/);
  await page.getByRole("link", { name: "Production" }).click();
  await page.getByRole("tab", { name: "Products" }).click();

  await page.getByRole("button", { name: "Add Product" }).click();
  await choose("Type *", "Gateway");
  await choose("Model *", "GW-40");
  await press("Add");
  await page.getByText("Please provide all the details").waitFor();
  await choose("Main Board Serial no *", "MB-0035");
  await choose("Select SIM card 2", "899100000000001040");
  await press("Add");
  await page.getByText("Product added successfully").waitFor();
  await press("Close");

  // It is found by its circuit, also when it has got a code of its own.
  await page.getByRole("textbox", { name: "Search" }).fill("mb-0035");
  await page.getByText("1-1 of 1 items").first().waitFor();
  const row = page.getByRole("row", { name: /GW-40/ });
  await press("QC Test", row);
  await drawer.getByLabel("Yes").check();
  await press("Submit");
  await drawer.getByLabel(/Input voltage/).fill("12.1");
  await press("Submit");
  await page.getByText("Power Supply - test successful").waitFor();
  await drawer.getByRole("tab", { name: "Automatic" }).click();
  await press("Start Test");
  await drawer.getByText("QC passed").waitFor();
  await drawer.getByText(/Gateway - KP/).waitFor();
  await press("Close");

  const [file] = await Promise.all([page.waitForEvent("download"), press("Report Download", row)]);
  expect(file.suggestedFilename()).toMatch(/^KP2014GQ_17-Nov-2026_test_report\.pdf$/);
  expect(textOf(await readFile(await file.path()))).toMatch(/GW-40.*Visual Check.*Olive Hart.*Pass/s);

  await press("Print QR", row);
  await page.getByText("There is no label printer here.").waitFor();
  await page.evaluate("chrome = { webview: { postMessage: (text) => (window.label = text) } }");
  await press("Print QR", row);
  expect(await page.evaluate("window.label")).toBe("print_product_qr_code::KP2014GQ,GW-40,v2.1");

  await press("Test Reset", row);
  await press("Yes");
  await row.getByText("0%", { exact: true }).waitFor();
  expect(await row.getByRole("button", { name: "Report Download" }).count()).toBe(0);
});

test("on a phone a tester finishes a half-stored module, comes back after a reload, and reads the log", async () => {
  const page = await openAs("owner", `${INVENTORY}/circuits/?search=MB-0039`);
  const { drawer, press } = handsOn(page);
  await press("QC Test", page.getByRole("article"));
  expect(await drawer.getByLabel(/Logic rail/).inputValue()).toBe("3.3");
  await drawer.getByLabel(/Idle current/).fill("41");

  await page.route(/results\/add/, (route) => route.abort(), { times: 1 });
  await press("Submit");
  await page.getByText("Unable to load data!").waitFor();
  await press("Submit");
  await drawer.getByText("All lights come on").waitFor();

  await page.reload();
  await drawer.getByLabel("No", { exact: true }).check();
  await press("Submit");
  await drawer.getByText("QC failed").waitFor();
  await press("Close");
  await press("Test Log", page.getByRole("article"));
  await press("Previous");
  await drawer.getByText("Idle current (20 to 60 mA) : 41 mA").waitFor();
  expect(page.url()).toMatch(/circuits\/log\/3\/3039\/\?search=MB-0039$/);
});

test("a board with only automatic tests is run over one socket, which closes with the drawer", async () => {
  const page = await openAs("owner", `${INVENTORY}/circuits/?search=SB-0042`, { viewport: desktop });
  const { drawer, press } = handsOn(page);
  const row = page.getByRole("row", { name: /SB-0042/ });
  await row.waitFor();
  const sockets: { isClosed(): boolean }[] = [];
  page.on("websocket", (socket) => socket.url().includes("s_token") && sockets.push(socket));
  await press("QC Test", row);
  await press("Start Test");
  await drawer.getByText("QC passed").waitFor();
  await press("Close");
  await row.getByText("QC passed").waitFor();
  await expect.poll(() => sockets.map((socket) => socket.isClosed()), { timeout: 10_000 }).toEqual([true]);
});
