import type { Route } from "playwright-core";
import { expect, test } from "vitest";
import type { ThingInfo } from "@/data/records";
import { desktop, holdRequests, loseAnswer, openAs, phone, useBrowser } from "./browser";
import { choose, press, scrollFrom } from "./steps";

useBrowser();

test.each([
  ["a generator with two devices", 3001, 30010006, desktop],
  ["a generator that names its fuel sensor", 3001, 30010001, phone],
  ["a station with analysers", 3008, 30080001, phone],
])("renaming %s loses nothing else", async (_, customer, id, viewport) => {
  const page = await openAs("owner", "/kelvra-x/things/add", { viewport });
  const read = async (open: () => Promise<unknown>): Promise<ThingInfo> => {
    const [reply] = await Promise.all([page.waitForResponse(new RegExp(`/things/${id}/details`)), open()]);
    return reply.json();
  };
  await page.getByText("Thing Type *").waitFor();
  const address = `/kelvra-x/customers/${customer}/applications/16/things/${id}/configuration/general`;
  const before = await read(() => page.evaluate((path) => (location.hash = path), address));

  await page.getByRole("button", { name: "Configure Asset" }).waitFor();
  if (viewport === desktop) await page.getByRole("button", { name: "Edit", exact: true }).click();
  await page.getByLabel("Thing Name").fill("Renamed");
  await page.getByRole("button", { name: "Configure Asset" }).click();
  await page.getByText("Thing Configured successfully").waitFor();

  const after = await read(() => page.reload());
  const { address: place, thing_details, thing_templates, is_rental, vendor_id } = before;
  expect(after).toMatchObject({
    name: "Renamed",
    address: place,
    thing_details,
    thing_templates,
    is_rental,
    vendor_id,
  });
  expect(after.configurations).toEqual(before.configurations);
});

test("a device that is set up by hand reads its fuel where it did, once its sensor has a name", async () => {
  const thing = (list: string) =>
    `/iot-platform/customers/3001/applications/16/${list}/30010002/configuration`;
  const page = await openAs("partner", `${thing("rental-assets")}/device-config`, { viewport: desktop });
  const savedBy = async (button: string) => {
    const [request] = await Promise.all([page.waitForRequest(/30010002\/edit/), press(page, button)]);
    return (request.postDataJSON() as ThingInfo).configurations!;
  };
  await choose(page, "Fuel Sensor", "Capvel Modbus");
  const [named] = await savedBy("Configure");
  await page.getByText("Thing configured successfully").waitFor();
  await page.evaluate((path) => (location.hash = path), `${thing("things")}/general`);
  await press(page, "Edit");
  await page.getByRole("checkbox", { name: "Battery Voltage" }).uncheck();
  const parameters = named!.parameters!.map((one) =>
    one.destination_key === "vbat" ? { ...one, is_active: 0 } : one,
  );
  expect(named!.system_details).toMatchObject({ template_id: "custom", fuel_sensor_name: "3" });
  expect(await savedBy("Configure Asset")).toEqual([
    { ...named, parameters: expect.arrayContaining(parameters) },
  ]);
});

test("a customer of the air-quality brand describes a generator by its ratings, as anybody does", async () => {
  const page = await openAs("pellmora", "/things/add", { viewport: desktop });
  await choose(page, /^Thing Type/, "DG Set");
  await page.getByLabel("Thing Name").fill("Roof generator");
  await page.getByLabel("KVA *").fill("125");
  await page.getByLabel("Fuel Tank Capacity (L) *").fill("250");
  await choose(page, /^DG Type/, "Diesel");
  const [request] = await Promise.all([page.waitForRequest(/things\/add/), press(page, "Add Asset")]);
  const { things } = request.postDataJSON() as { things: ThingInfo[] };
  expect(things[0]!.thing_details).toMatchObject({ kva: "125", capacity: "250", dg_type: "diesel" });
  await page.getByText("Thing Added successfully").waitFor();
});

test("what a new generator lacks is framed and in sight, and without IoT it needs no more than a name", async () => {
  const page = await openAs("partner", "/iot-platform/things/add");
  await choose(page, /^Thing Type/, "DG Set");
  await page.getByLabel("Thing Name").fill("Roof generator");
  await press(page, "Add Asset");
  const framed = page.locator(":is(.ant-input, .ant-select)[class*=status-error]");
  // Its ratings.
  await expect.poll(() => framed.count()).toBe(3);
  await expect.poll(async () => (await framed.first().boundingBox())!.y).toBeLessThan(phone.height / 2);
  await choose(page, /^Device/);
  // A device has to record something, too.
  await expect.poll(() => framed.count()).toBe(4);
  await press(page, "Detailed Advanced Config");
  await page.getByRole("switch", { name: "Enable IoT" }).click();
  await expect.poll(() => framed.count()).toBe(0);
});

test("on a phone, the thing that lacks a name comes into view from far below it", async () => {
  const page = await openAs("rental", "/iot-platform/things/quick-add");
  for (let added = 0; added < 5; added++) await press(page, "Add more things");
  const first = page.getByText("#Thing 1");
  await first.waitFor({ state: "detached" });
  await press(page, "Add Things");
  await first.waitFor();
});

test("who looks whether a thing was added, as no answer came, keeps what was entered", async () => {
  const page = await openAs("plain", "/iot-platform/things/quick-add", { viewport: desktop });
  await choose(page, /Customer Name/);
  await choose(page, /Thing Type/);
  const name = page.getByLabel("Thing Name*");
  await name.fill("Pump 7");
  await loseAnswer(page, /things\/add/);
  await press(page, "Add Things");
  const opened = page.waitForEvent("popup");
  await page.getByRole("link", { name: "See the list" }).click();
  await (await opened).getByText("Pump 7").waitFor();
  expect(await name.inputValue()).toBe("Pump 7");
});

test("a thing is edited in the view that was chosen to look at it", async () => {
  const address = "/kelvra-x/customers/3001/applications/16/things/30010002/configuration/general";
  const page = await openAs("owner", address, { viewport: desktop });
  const quick = page.getByRole("button", { name: "Quick Config" });
  await quick.click();
  await page.getByRole("button", { name: "Edit", exact: true }).click();
  await page.getByPlaceholder("Type Thing Name").waitFor();
  expect(await quick.getAttribute("aria-pressed")).toBe("true");
});

test("a finger that begins on a thing's pin scrolls the page", async () => {
  const address = "/iot-platform/customers/3001/applications/16/things/30010001/configuration/general";
  const page = await openAs("partner", address, { hasTouch: true });
  expect(await scrollFrom(page.locator(".leaflet-marker-icon"))).toBeGreaterThan(100);
});

test("the navigation marks the section that was pressed, until somebody scrolls on", async () => {
  const address = "/kelvra-x/customers/3001/applications/16/things/30010001/configuration/general";
  const page = await openAs("owner", address, { viewport: desktop });
  const marked = page.locator('nav [aria-current="true"]');
  const scrolled = page.evaluate(() => new Promise((end) => addEventListener("scrollend", end)));
  await page.getByTitle("Advanced Options").click();
  await scrolled;
  expect(await marked.getAttribute("title")).toBe("Advanced Options");
  await page.mouse.wheel(0, -600);
  await expect.poll(() => marked.getAttribute("title")).toBe("Location & Address");
});

test("a rental asset's device is out of sync after a change of its systems, until it is synced", async () => {
  const address = "/iot-platform/customers/3001/applications/16/rental-assets/30010004/configuration";
  const page = await openAs("partner", `${address}/device-config`, { viewport: desktop });
  const state = page.locator(".device-config-head");
  await state.getByText("In Sync", { exact: true }).waitFor();
  await page.getByRole("button", { name: "Add system" }).click();
  await choose(page, "Template", "Aerlin EM-30");
  await page.getByRole("button", { name: "Configure", exact: true }).click();
  await state.getByText("Device not in sync").click();
  await page.getByRole("button", { name: /^ok$/i }).click();
  await state.getByText("Syncing...").waitFor();
});

test("the way back from a rental asset takes no typed name away unasked", async () => {
  const address = "/iot-platform/customers/3001/applications/16/rental-assets/30010004/configuration";
  const page = await openAs("partner", `${address}/general`);
  const name = page.getByLabel("Thing Name");
  await name.fill("Renamed");
  await press(page, "Back");
  await press(page, "Cancel");
  expect(await name.inputValue()).toBe("Renamed");
});

test("a tank's capacity that may be read in two ways is not saved", async () => {
  const address = "/iot-platform/customers/3001/applications/16/things/30010002/configuration/general";
  const page = await openAs("partner", address);
  const capacity = page.getByLabel("Fuel Tank Capacity");
  const stored = await capacity.inputValue();
  await capacity.fill("1,025");
  await page.getByRole("button", { name: "Configure Asset" }).click();
  await page.getByText('"1,025" may be 1.025 or 1025').waitFor();
  expect(await capacity.inputValue()).toBe(stored);
  await capacity.fill("1025,5");
  const saved = page.waitForRequest(/things\/30010002\/edit/);
  await page.getByRole("button", { name: "Configure Asset" }).click();
  expect((await saved).postDataJSON().thing_details.capacity).toBe("1025.5");
});

test("a device gets its new settings also when the user goes back during the save", async () => {
  const page = await openAs("partner", "/iot-platform/things");
  const sent: string[] = [];
  page.on("websocket", (socket) => {
    socket.on("framesent", ({ payload }) => void sent.push(String(payload)));
  });
  const held = new Promise<Route>((resolve) => void page.route(/things\/30010002\/edit/, resolve));
  const address = "/iot-platform/customers/3001/applications/16/things/30010002/configuration/general";
  await page.evaluate((path) => (location.hash = path), address);
  await page.getByLabel("Thing Name").fill("Renamed on the way");
  await page.getByRole("button", { name: "Configure Asset" }).click();
  const save = await held;
  await page.goBack();
  await page.getByPlaceholder("Search Assets").waitFor();
  await save.continue();
  await page.getByText("Thing Configured successfully").waitFor();
  await expect.poll(() => sent.join()).toMatch(/sync_settings_to_device.*30010002/);
});

test("a generator that is saved without IoT says nothing to a device that somebody else has fitted meanwhile", async () => {
  const page = await openAs("partner", "/iot-platform/things");
  const sent: string[] = [];
  page.on("websocket", (socket) => {
    socket.on("framesent", ({ payload }) => void sent.push(String(payload)));
  });
  await page.route(
    /things\/30010005\/details/,
    async (route) => {
      const response = await route.fetch();
      const json = { ...(await response.json()), is_iot_enabled: 0, configurations: [] };
      await route.fulfill({ response, json });
    },
    { times: 1 },
  );
  const address = "/iot-platform/customers/3001/applications/16/things/30010005/configuration/general";
  await page.evaluate((path) => (location.hash = path), address);
  await page.getByLabel("Thing Name").fill("Renamed without IoT");
  const saved = page.waitForRequest(/things\/30010005\/edit/);
  await press(page, "Configure Asset");
  expect((await saved).postDataJSON().configurations).toHaveLength(1);
  await page.getByText("Thing Configured successfully").waitFor();
  expect(sent.join()).not.toContain("sync_settings_to_device");
});

test.each([
  ["things", "Configure Asset"],
  ["rental-assets", "Configure"],
])("what others have stored since a page of %s was opened stays", async (list, button) => {
  const address = `/iot-platform/customers/3001/applications/16/${list}/30010003/configuration/general`;
  const page = await openAs("partner", address);
  await page.getByLabel("Thing Name").fill("Renamed later");
  await page.route(/things\/30010003\/details/, async (route) => {
    const response = await route.fetch();
    const thing: ThingInfo = await response.json();
    const thing_details = { ...thing.thing_details, capacity: "777" };
    await route.fulfill({ response, json: { ...thing, thing_details } });
  });
  const saved = page.waitForRequest(/things\/30010003\/edit/);
  await page.getByRole("button", { name: button, exact: true }).click();
  expect((await saved).postDataJSON()).toMatchObject({
    name: "Renamed later",
    thing_details: { capacity: "777" },
  });
});

test("a new generator keeps the ratings that were typed before its device was chosen", async () => {
  const page = await openAs("partner", "/iot-platform/things/add", { viewport: phone });
  await choose(page, /^Customer Name/, "Millbrook");
  await choose(page, /^Thing Type/, "DG Set");
  await choose(page, /^Thing template/, "Standby");
  await page.getByLabel("KVA *").fill("82.5");
  await choose(page, /^Device/);
  await expect.poll(() => page.getByLabel("Model").inputValue()).toBe("N125");
  expect(await page.getByLabel("KVA *").inputValue()).toBe("82.5");
});

test("two system templates that are chosen in a row are both saved", async () => {
  const address = "/iot-platform/customers/3001/applications/16/things/30010003/configuration/general";
  const page = await openAs("partner", address);
  await page.getByRole("combobox", { name: "System Templates" }).waitFor();
  const go = await holdRequests(page, /templates\/\d+/);
  await choose(page, /^System Templates/, "Norval");
  // The second press came before the list had closed.
  await page.locator(".ant-select-item-option").filter({ hasText: "Aerlin" }).dispatchEvent("click");
  go();
  const saved = page.waitForRequest(/things\/30010003\/edit/);
  await press(page, "Configure Asset");
  const { configurations } = (await saved).postDataJSON() as ThingInfo;
  expect(JSON.stringify(configurations)).toMatch(/"template_id":"101".*"template_id":"102"/);
});

test("a chosen device stays where its list doesn't come with the next attempt", async () => {
  const address = "/iot-platform/customers/3001/applications/16/things/30010008/configuration/general";
  const page = await openAs("partner", "/iot-platform/things");
  const lost = { protocols: true, devices: false };
  await page.route(/\/protocols\/list/, (route) => (lost.protocols ? route.abort() : route.continue()));
  await page.route(/devices.*\/list|assignment=/, (route) =>
    lost.devices ? route.abort() : route.continue(),
  );
  await page.evaluate((path) => (location.hash = path), address);
  await choose(page, /^Device/, "KQ30010009");
  Object.assign(lost, { protocols: false, devices: true });
  const failed = page.waitForEvent("requestfailed");
  await page.getByRole("button", { name: "Try again" }).click();
  await failed;
  await page.waitForLoadState("networkidle");
  const saved = page.waitForRequest(/things\/30010008\/edit/);
  await page.getByRole("button", { name: "Configure Asset" }).click();
  expect((await saved).postDataJSON().configurations[0].source_id).toBe(30010009);
});

test("a device that was taken off stays off when a list that was missing comes", async () => {
  const address = "/iot-platform/customers/3001/applications/16/things/30010008/configuration/general";
  const page = await openAs("partner", "/iot-platform/things");
  await page.route(/\/protocols\/list/, (route) => route.abort(), { times: 1 });
  await page.evaluate((path) => (location.hash = path), address);
  await press(page.locator(".thing-field", { hasText: /^Device/ }), "Clear");
  const retry = page.getByRole("button", { name: "Try again" });
  await retry.click();
  await retry.waitFor({ state: "detached" });
  const saved = page.waitForRequest(/things\/30010008\/edit/);
  await press(page, "Configure Asset");
  expect((await saved).postDataJSON().configurations).toEqual([]);
});

test("what was saved without an answer can be taken back", async () => {
  const address = "/iot-platform/customers/3001/applications/16/things/30010007/configuration/general";
  const page = await openAs("partner", address);
  const capacity = page.getByLabel("Fuel Tank Capacity");
  const stored = await capacity.inputValue();
  const save = page.getByRole("button", { name: "Configure Asset" });
  await page.route(
    /things\/30010007\/edit/,
    async (route) => {
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await capacity.fill("777");
  await save.click();
  await page.getByText(/This may have been saved.* The device was not synced\./).waitFor();
  await capacity.fill(stored);
  const saved = page.waitForRequest(/things\/30010007\/edit/);
  await save.click();
  expect((await saved).postDataJSON().thing_details.capacity).toBe(stored);
});

test("a station is saved with the document that was still on its way", async () => {
  const address = "/customers/3008/applications/16/things/30080001/configuration/general";
  const page = await openAs("generic", address, { viewport: desktop });
  const held = new Promise<Route>((resolve) => void page.route(/\/bucket\//, resolve));
  await page.getByRole("button", { name: "Edit", exact: true }).click();
  const certificate = page.locator(".thing-field", { hasText: "Cylinder Certificate" }).first();
  const file = { name: "cert.pdf", mimeType: "application/pdf", buffer: Buffer.from("%PDF-1.4\n%%EOF\n") };
  await certificate.locator("input[type=file]").setInputFiles(file);
  const upload = await held;
  const save = page.getByRole("button", { name: "Configure Asset" });
  expect(await save.isDisabled()).toBe(true);
  await upload.continue();
  const saved = page.waitForRequest(/things\/30080001\/edit/);
  await save.click();
  expect(JSON.stringify((await saved).postDataJSON().thing_details.calibration)).toContain("cert.pdf");
});
