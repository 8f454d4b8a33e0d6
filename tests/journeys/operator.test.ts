import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { SocketMessage } from "@/data/socket/events";
import { DEMO_PASSWORD } from "@demo/accounts";
import { customerOf } from "@demo/customers";
import { assetsOf } from "@demo/world/assets";
import { now } from "@demo/world/clock";
import { commandsOf } from "@demo/world/commands";
import { causeFault } from "@demo/world/events";
import { openApplication, signIn, useBrowser } from "../browser";

useBrowser();

const MILLBROOK = 3001;
const fault = { key: "debug_f_oload_w", name: "Fault Overload Warning" };

/** One that watches for the fault, can be reached, and would still run in an hour. */
const runningMachine = () =>
  assetsOf(customerOf(MILLBROOK)!).find(
    (asset) =>
      asset.behaviour.values([fault.key], now())[0] === 0 &&
      commandsOf(asset)?.dg_stop?.status === "allowed" &&
      asset.behaviour.runs?.(now(), now() + 1).some(({ end }) => end > now() + 3600),
  )!;

/** Ends when the page has asked to be told of events. */
const listening = (page: Page) =>
  new Promise<void>((resolve) =>
    page.on("websocket", (socket) =>
      socket.on("framesent", ({ payload }) => {
        if (payload.includes(SocketMessage.subscribeToApplicationEvents)) resolve();
      }),
    ),
  );

test("an operator sees a fault arrive, stops the machine, and finds the fault in the report", async () => {
  const machine = runningMachine();
  const page = await openApplication();
  const isListening = listening(page);
  await signIn(page, "generators");
  await isListening;

  const bell = page.getByRole("button", { name: /^Notifications, / });
  const count = async () => Number(/\d+/.exec((await bell.getAttribute("aria-label"))!)![0]);
  const before = await count();
  causeFault(machine, fault.key);
  await expect.poll(count).toBeGreaterThan(before);

  await bell.click();
  const notifications = page.getByRole("dialog", { name: "All Notifications" });
  await notifications.getByRole("heading", { name: "Tuesday, November 17, 2026" }).waitFor();
  await notifications
    .getByRole("link", { name: `${machine.name} - ${fault.name}`, exact: true })
    .first()
    .click();
  await page.getByRole("heading", { level: 1, name: machine.name }).waitFor();
  await notifications.waitFor({ state: "detached" });

  await page.getByRole("button", { name: "Fault Status" }).click();
  const state = page.getByRole("listitem").filter({ hasText: fault.name });
  await state.getByRole("img", { name: "Active" }).waitFor();
  await page.getByRole("switch", { name: "DG Status: Running" }).click();
  await page.getByPlaceholder("Enter Password").fill(DEMO_PASSWORD);
  await page.getByRole("button", { name: "Apply Changes" }).click();
  await page.getByRole("switch", { name: "DG Status: Stopped" }).waitFor();

  await page.getByRole("link", { name: "Reports" }).click();
  await page.getByRole("link", { name: "Fault Report" }).click();
  await page.getByRole("combobox", { name: "Select Thing" }).fill(machine.name);
  await page.getByTitle(machine.name, { exact: true }).click();
  await page.getByRole("button", { name: "Apply" }).click();
  await page.getByRole("row", { name: new RegExp(`^17 Nov 2026, 10:\\d\\d ${fault.name}`) }).waitFor();
});
