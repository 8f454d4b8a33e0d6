import { readFile } from "node:fs/promises";
import { inflateSync } from "node:zlib";
import type { Locator, Page, Route } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";
import { choose, press } from "./steps";

useBrowser();

const INVENTORY = "/kelvra-x/hardware-production/production-inventory";

/** What a document's first page says. */
function textOf(pdf: Buffer): string {
  const start = pdf.indexOf("stream\n") + "stream\n".length;
  return String(inflateSync(pdf.subarray(start, pdf.indexOf("\nendstream"))));
}

test("staff record a product, test it, download its report and send its label", async () => {
  const page = await openAs("owner", "/", { viewport: desktop });
  const drawer = page.getByRole("dialog");
  await page.getByRole("link", { name: "Production" }).click();
  await page.getByRole("tab", { name: "Products" }).click();

  await page.getByRole("button", { name: "Add Product" }).click();
  await choose(drawer, "Type *", "Gateway");
  await choose(drawer, "Model *", "GW-40");
  await press(drawer, "Add");
  await page.getByText("Please provide all the details").waitFor();
  const missing = drawer.getByRole("combobox", { name: "Main Board Serial no *" });
  expect(await missing.evaluate((field) => field === document.activeElement)).toBe(true);
  await choose(drawer, "Main Board Serial no *", "MB-0035");
  await choose(drawer, "Select SIM card 2", "899100000000001040");
  await press(drawer, "Add");
  await page.getByText("Product added successfully").waitFor();
  await press(drawer, "Close");

  // It is found by its circuit, also when it has got a code of its own.
  await page.getByRole("textbox", { name: "Search" }).fill("mb-0035");
  await page.getByText("1-1 of 1 items").first().waitFor();
  const row = page.getByRole("row", { name: /GW-40/ });
  await press(row, "QC Test");
  await drawer.getByLabel("Yes").check();
  await press(drawer, "Submit");
  await drawer.getByLabel(/Input voltage/).fill("12.1");
  await press(drawer, "Submit");
  await page.getByText("Power Supply - test successful").waitFor();
  await drawer.getByRole("tab", { name: "Automatic" }).click();
  await press(drawer, "Start Test");
  await drawer.getByText("QC passed").waitFor();
  await drawer.getByText(/Gateway - KP/).waitFor();
  await press(drawer, "Retest");
  await page.getByText("A new test replaces this result.").waitFor();
  await press(page, "No");
  await press(drawer, "Close");

  const [file] = await Promise.all([page.waitForEvent("download"), press(row, "Report Download")]);
  expect(file.suggestedFilename()).toMatch(/^KP2014GQ_17-Nov-2026_test_report\.pdf$/);
  expect(textOf(await readFile(await file.path()))).toMatch(/GW-40.*Visual Check.*Olive Hart.*Pass/s);

  await press(row, "Print QR");
  await page.getByText("There is no label printer here.").waitFor();
  await page.evaluate("chrome = { webview: { postMessage: (text) => (window.label = text) } }");
  await press(row, "Print QR");
  expect(await page.evaluate("window.label")).toBe("print_product_qr_code::KP2014GQ,GW-40,v2.1");

  await press(row, "Test Reset");
  await press(drawer, "Yes");
  await row.getByText("0% tested", { exact: true }).waitFor();
  expect(await row.getByRole("button", { name: "Report Download" }).count()).toBe(0);
});

test("an item is added from the parts that a colleague has left, also after a refusal", async () => {
  const open = () => openAs("owner", `${INVENTORY}/composites/`, { viewport: desktop });
  const [page, colleague] = [await open(), await open()];
  const board = "Sense Board Serial no *";
  const begin = async (window: Page) => {
    await press(window, "Add Composite");
    await choose(window.getByRole("dialog"), "Type *", "Sense Box");
  };
  const add = async (window: Page, code: string, circuit: string) => {
    const field = window.getByPlaceholder("Please enter the QR code");
    await field.fill(code.slice(4));
    // What was forgotten is typed before it, in small letters.
    await field.press("Home");
    await field.pressSequentially(code.slice(0, 4).toLowerCase());
    await choose(window.getByRole("dialog"), board, circuit);
    await press(window.getByRole("dialog"), "Add");
  };
  const offered = async () => {
    await page.getByRole("combobox", { name: board }).click();
    const options = page.locator(".ant-select-dropdown:visible .ant-select-item-option");
    await options.first().waitFor();
    const texts = await options.allTextContents();
    await page.keyboard.press("Tab");
    return texts;
  };

  await page.locator(".ant-table-row").first().waitFor();
  await begin(colleague);
  let renewList = () => {};
  const untilThen = async (route: Route) => {
    await new Promise<void>((resolve) => (renewList = resolve));
    await route.continue();
  };
  await colleague.route(/production\/inventory$/, untilThen, { times: 1 });
  await add(colleague, "QQ11AA22", "SB-0030");
  await colleague.getByText("Composite added successfully").waitFor();
  await begin(page);
  expect(await offered()).not.toContain("SB-0030");
  // The next one doesn't wait for the list, which may hang.
  await add(colleague, "RR22BB33", "SB-0029");
  await colleague.getByText("RR22BB33").waitFor();
  renewList();
  await add(page, "SS33CC44", "SB-0029");
  await page.getByText("SB-0029 is fitted into another item.").waitFor();
  await page.getByText("RR22BB33").waitFor();
  expect(await offered()).not.toContain("SB-0029");
});

test("a SIM card goes into one product, also while the list of free ones is still on its way", async () => {
  const page = await openAs("owner", `${INVENTORY}/products/`, { viewport: desktop });
  const drawer = page.getByRole("dialog");
  await press(page, "Add Product");
  await choose(drawer, "Type *", "Gateway");
  await choose(drawer, "Model *");
  await choose(drawer, "Main Board Serial no *");
  await choose(drawer, "Select SIM card 1", "899100000000001033");
  await page.route(/production\/options/, () => {});
  await press(drawer, "Add");
  await page.getByText("Product added successfully").waitFor();
  await drawer.getByRole("combobox", { name: "Select SIM card 1", exact: true }).click();
  const options = page.locator(".ant-select-dropdown:visible .ant-select-item-option");
  await options.first().waitFor();
  expect(await options.allTextContents()).not.toContain("899100000000001033");
});

test("on a phone a tester finishes a half-stored module, comes back after a reload, and reads the log", async () => {
  const page = await openAs("owner", `${INVENTORY}/circuits/?search=MB-0039`);
  const drawer = page.getByRole("dialog");
  await press(page.getByRole("article"), "QC Test");
  expect(await drawer.getByLabel(/Logic rail/).inputValue()).toBe("3.3");
  await drawer.getByLabel(/Idle current/).fill("41");

  await page.route(/results\/add/, (route) => route.abort(), { times: 1 });
  await press(drawer, "Submit");
  await page.getByText("This may have been saved").waitFor();
  await press(drawer, "Submit");
  await drawer.getByText("All lights come on").waitFor();

  await page.reload();
  await drawer.getByLabel("No", { exact: true }).check();
  await press(drawer, "Submit");
  await drawer.getByText("QC failed").waitFor();
  await press(drawer, "Close");
  await press(page.getByRole("article"), "Test Log");
  await press(drawer, "Previous");
  await drawer.getByText("Idle current (20 to 60 mA) : 41 mA").waitFor();
  expect(page.url()).toMatch(/circuits\/log\/3\/3039\/\?search=MB-0039$/);
});

test("who tests an item beside a colleague keeps the other's results, and replaces a pass only if asked", async () => {
  const open = async () => {
    const window = await openAs("owner", `${INVENTORY}/circuits/?search=MB-0040`, { viewport: desktop });
    await press(window.getByRole("row", { name: /MB-0040/ }), "QC Test");
    await window.getByText("Solder joints are clean").waitFor();
    return { window, drawer: window.getByRole("dialog").first() };
  };
  const [{ window, drawer }, colleague] = [await open(), await open()];
  const checkVisually = async (tester: Locator) => {
    await tester.getByLabel("Yes").check();
    await tester.getByLabel("Batch mark").fill("K7");
    await press(tester, "Submit");
  };
  const answers = () => window.waitForResponse(/results\/add/).then((answer) => answer.json());

  await checkVisually(colleague.drawer);
  await colleague.drawer.getByLabel(/Logic rail/).fill("3.3");
  await colleague.drawer.getByLabel(/Idle current/).fill("40");
  await press(colleague.drawer, "Submit");
  await colleague.drawer.getByText("All lights come on").waitFor();
  const [merged] = await Promise.all([answers(), checkVisually(drawer)]);
  expect(merged).toMatchObject({ qc_test_progress: 40 });
  await drawer.getByText("All lights come on").waitFor();

  await colleague.drawer.getByLabel("Yes").check();
  await press(colleague.drawer, "Submit");
  await colleague.drawer.getByRole("tab", { name: "Automatic" }).click();
  await press(colleague.drawer, "Start Test");
  await colleague.drawer.getByText("QC passed").waitFor();
  await drawer.getByLabel("Yes").check();
  await press(drawer, "Submit");
  await window.getByText("A new test replaces this result.").waitFor();
  await press(window, "Yes");
  await drawer.getByText("Solder joints are clean").waitFor();
  const [begun] = await Promise.all([answers(), checkVisually(drawer)]);
  expect(begun).toMatchObject({ qc_test_status: 4, qc_test_progress: 20 });

  await press(colleague.drawer, "Close");
  await press(colleague.window.getByRole("row", { name: /MB-0040.*QC passed/ }), "QC Test");
  await colleague.drawer.getByText("(QC test in progress)").waitFor();
});

test("a board with only automatic tests is run over one socket, which closes with the drawer", async () => {
  const page = await openAs("owner", `${INVENTORY}/circuits/?search=SB-0042`, { viewport: desktop });
  const drawer = page.getByRole("dialog");
  const row = page.getByRole("row", { name: /SB-0042/ });
  await row.waitFor();
  const sockets: { isClosed(): boolean }[] = [];
  page.on("websocket", (socket) => socket.url().includes("s_token") && sockets.push(socket));
  await press(row, "QC Test");
  await press(drawer, "Start Test");
  await drawer.getByText("QC passed").waitFor();
  await press(drawer, "Close");
  await row.getByText("QC passed").waitFor();
  await expect.poll(() => sockets.map((socket) => socket.isClosed()), { timeout: 10_000 }).toEqual([true]);
});
