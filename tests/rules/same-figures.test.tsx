import { uniqBy } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { open } from "./application";
import { differencesOn, miscountsOn, stateOf, withoutReadingsOn } from "./cards";
import { account } from "@demo/call-as";
import { customerOf } from "@demo/customers";
import { assetsOf } from "@demo/world/assets";
import { Connection } from "@demo/world/connection";

/**
 * A machine tells the same on every page: what the platform knows of it, and no number where nothing was measured. And a
 * page counts as many machines as it shows.
 *
 * A line says who looks, where, and in how wide a window. `thing_id=DG` opens the page for machines with "DG" in their
 * names: one of each state, and one that measures nothing.
 */
type Page = [account: string, address: string, width?: number];

const withReadings: Page[] = [
  ["machines", "/real-time?thing_id=Machine"],
  ["lean", "/panel-view"],
  ["lean", "/map-view?thing_id=DG"],
  ["lean", "/real-time?thing_id=DG"],
  ["lean", "/detailed-view?thing_id=DG"],
  // Not on the map: there a tank is online also while the machine that it feeds stands still.
  ["tanks", "/panel-view"],
  ["tanks", "/detailed-view?thing_id=Tank"],
  ["compressors", "/panel-view"],
  ["compressors", "/map-view?thing_id=Compressor"],
  ["compressors", "/detailed-view?thing_id=Compressor"],
  ["mills", "/panel-view"],
  ["mills", "/real-time?thing_id=DG"],
  ["mills", "/detailed-view?thing_id=DG"],
  ["mills", "/dashboard?thing_id=DG"],
  ["owner", "/kelvra-x/dg-monitoring/panel-view?thing_type=18&client_id=3004"],
  ["towers", "/panel-view"],
  ["towers", "/panel-view", 390],
  ["towers", "/detailed-view?thing_id=DG"],
  ["partner", "/iot-platform/dg-monitoring/panel-view?thing_type=67&client_id=3008"],
  ["generic", "/fleet/map-view?thing_id=Truck"],
  ["generic", "/tanker-truck/map-view?thing_id=Tanker"],
  ["generic", "/fleet/map-view?thing_id=Truck", 390],
  ["generic", "/real-time?thing_id=DC Meter"],
  ["generic", "/detailed-view?thing_id=DC Meter"],
  ["dunmere", "/panel-view"],
  ["dunmere", "/map-view?thing_id=DG"],
  ["dunmere", "/detailed-view?thing_id=DG"],
  ["flow", "/panel-view"],
  ["flow", "/real-time?thing_id=Flow"],
  ["flow", "/detailed-view?thing_id=Flow"],
  ["water", "/panel-view"],
  ["water", "/detailed-view?thing_id=Water"],
  ["air", "/environment-monitoring/dashboard?thing_id=Station"],
  ["pellmora", "/panel-view"],
  ["pellmora", "/map-view?thing_id=Air"],
  ["sites", "/panel-view"],
  ["sites", "/detailed-view?thing_id=DG"],
];

/** Here it is only told how the machines are, and where. */
const withoutReadings: Page[] = [
  ["machines", "/map-view"],
  // Its cards call all figures "NA" but for the run hours.
  ["machines", "/panel-view"],
  ["lean", "/dashboard"],
  ["tanks", "/dashboard"],
  ["compressors", "/dashboard"],
  ["towers", "/dashboard"],
  ["partner", "/iot-platform/dg-monitoring/map-view?thing_type=67&client_id=3008"],
  ["generic", "/energy-meter/map-view"],
  ["air", "/environment-monitoring"],
  ["sites", "/map-view"],
  ["sites", "/map-view", 390],
];
const pages = [...withReadings, ...withoutReadings];

const MOMENT = Date.now();

// Nothing is reported while a page opens.
const { lastReport } = Connection.prototype;
Connection.prototype.lastReport = function () {
  return lastReport.call(this, MOMENT / 1000);
};

/** All machines that the page may tell of, and those that its address speaks of. */
function machinesOf([login, address]: Page) {
  const client = Number(/client_id=(\d+)/.exec(address)?.[1] ?? account(login).client_id);
  const word = /thing_id=(.+)/.exec(address)?.[1] ?? "";
  const all = assetsOf(customerOf(client)!);
  const meant = all.filter(({ name }) => name.includes(word));
  return { all, word, meant, blind: meant.at(-2)!, silent: meant.at(-1)! };
}

// The last of them has never sent anything, and the one before measures nothing.
for (const { blind, silent } of pages.map(machinesOf)) {
  silent.connection["reporting"].neverReported = true;
  const valuesOf = blind.behaviour.values.bind(blind.behaviour);
  blind.behaviour.values = (keys, time) =>
    valuesOf(keys, time).map((value, at) => (/^(mc_st|rnhr|lat|long)$/.test(keys[at]!) ? value : null));
}

for (const page of pages) {
  const [login, address, width = 1440] = page;
  test(`${login} on ${address}, ${width} pixels wide: a machine tells what the platform knows of it`, async () => {
    const { all, word, meant, blind, silent } = machinesOf(page);
    const opened = word ? [blind, ...uniqBy([silent, ...meant], stateOf)] : [undefined];
    const differences: string[] = [];
    for (const machine of opened) {
      vi.setSystemTime(MOMENT);
      await open(login, machine ? address.replace(word, String(machine.id)) : address, width);
      differences.push(...differencesOn(all));
      const mute = withReadings.includes(page) ? withoutReadingsOn(all) : [];
      for (const one of mute)
        if (!machine || one === machine)
          differences.push(`${one.name}: no reading has a name that is known in cards.ts`);
      if (!machine) differences.push(...(await miscountsOn(all)));
    }
    expect([...new Set(differences)]).toEqual([]);
  });
}
