import { sumBy } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { open, rest } from "./application";
import { assetOf } from "@demo/world/assets";
import { choose } from "@/kit/fake-user";
import { all, click } from "./page";
import {
  brokenReadings,
  differences,
  end,
  figuresOf,
  nothing,
  readFile,
  readReport,
  readTab,
  start,
  sumsOf,
  twoDays,
  wrongTotals,
} from "./reports";

/* A report holds what was asked for, wherever it is read. */

/** Reports with a tab for each thing: the customer's account, two things, and the pages that tell of such. */
const kinds: Record<string, [account: string, one: number, other: number, ...pages: string[]]> = {
  generators: ["generators", 30010005, 30010006, "template-reports", "dg-run-reports", "fuel-fill-drain"],
  "generators, at a glance": ["generators", 30010005, 30010006, "fault-reports", "critical-trends-reports"],
  "fuel tanks": ["generators", 30010027, 30010026, "fuel-tank/daily-reports", "fuel-tank-fill"],
  compressors: ["compressors", 30070003, 30070001, "compressor/daily-reports", "compressor/run-reports"],
  vehicles: ["generic", 30080029, 30080017, "fleet/daily-reports", "fleet/trip-reports"],
  "tanker trucks": ["generic", 30080025, 30080026, "vehicle/daily-reports", "tanker-truck/trip-reports"],
  "tanks of trucks": ["generic", 30080027, 30080026, "tanker-truck/daily-reports", "fuel-fill-dispense"],
  machines: [
    "machines",
    30150001,
    30150002,
    "electrical-machines/daily-reports",
    "electrical-machines/run-reports",
  ],
  "energy meters": ["generic", 30080035, 30080034, "energy-meter/daily-reports"],
  "flow meters": ["generic", 30080048, 30080047, "flow-meter/daily-reports"],
};

const midnight = (start + end + 1) / 2;

/** What isn't measured, and when: the things stand still on the 11th, and have no energy meter on the 12th. */
const gaps: Record<string, [from: number, upto: number]> = {
  calculated_runhour: [start, midnight],
  fuel_consumption: [start, midnight],
  enrg: [midnight, end + 1],
  calculated_energy: [midnight, end + 1],
};

function makeGaps(thing: number) {
  const { behaviour } = assetOf(thing)!;
  const sum = behaviour.sum!;
  behaviour.sum = (key, from, upto) => {
    const all = sum(key, from, upto);
    const [begin, stop] = gaps[key] ?? [0, 0];
    const [first, last] = [Math.max(from, begin), Math.min(upto, stop)];
    return all && first < last ? all - sum(key, first, last)! : all;
  };
}

test.each(Object.entries(kinds))(
  "reports of %s: two days are those of the week, in the file as on the screen, and all reports agree",
  async (_, [account, one, other, ...pages]) => {
    for (const thing of [one, other]) makeGaps(thing);
    const sums = new Map<string, number>();
    for (const page of pages) {
      await open(account, `/reports/${page}?things=[${other},${one}]&${twoDays}`);
      const parts = await readReport();
      const names = Object.keys(parts);
      expect(names, `${page}: the tabs`).toHaveLength(2);
      const file = await readFile();
      expect(file.join("\n").replaceAll("-11-", " Nov "), `${page}: the file's period`).toContain(
        "11 Nov 2026, 00:00 to 12 Nov 2026, 23:59",
      );
      for (const name of names) {
        const what = `${page}: ${name}`;
        expect(wrongTotals(parts[name]!), `${what}: totals that are no sum of its rows`).toEqual([]);
        expect(brokenReadings(parts[name]!), `${what}: ends of the 11th, beginnings of the 12th`).toEqual([]);
        expect(differences(file, name, parts), `${what} on screen and in the file`).toEqual(nothing);
      }

      // Some have their period only in the form. The platform's owner sees the same.
      if (document.querySelector("main [aria-label='Date range']")) await choose("Date range", "Last Week");
      else {
        const client = Math.floor(one / 10_000);
        await open("owner", `/kelvra-x/reports/${page}?client_id=${client}&things=[${one}]&period=Last_Week`);
      }
      await rest();
      const week = await readTab();
      const part = parts[names[1]!]!;
      const ofTwoDays = week.rows.filter(([date]) => /^1[12] Nov/.test(date!));
      expect(
        part.rows.map((row) => figuresOf(part, row)),
        `${page}: the rows of ${names[1]}, and those of its week`,
      ).toEqual(ofTwoDays.map((row) => figuresOf(part, row)));
      for (const [name, sum] of sumsOf(week)) {
        const known = sums.get(name) ?? sum;
        // Each row is rounded.
        expect(Math.abs(sum - known), `${name} is ${sum} in ${page}, and was ${known}`).toBeLessThan(0.3);
        sums.set(name, known);
      }

      const runSwitch = document.querySelector("#report-run-switch");
      if (!runSwitch) continue;
      await click(runSwitch);
      const { rows } = await readTab();
      expect(rows, `${page}: the week without the day that had no run`).toHaveLength(6);
    }
  },
);

/** Other reports with a file. */
const others: Record<string, [account: string, address: string]> = {
  EnergyMeterAvailabilityReport: ["generic", "/reports/energy-meter/availability-reports"],
  ParameterReports: ["meterreadings", "/reports/parameter-reports"],
  LifetimeReports: ["meterreadings", "/reports/lifetime-reports"],
  FuelTankSnapShotReports: ["generators", "/reports/fuel-tank/snapshot-reports"],
  AlertSubscriptionThingsReport: ["meterreadings", "/reports/alert-delivery-summary-reports"],
  AlertsSubscriptionCustomers: ["rental", "/iot-platform/partner-reports/alert-delivery-report"],
  DgStatusReport: ["rental", "/iot-platform/partner-reports/dg-status-report"],
  MachineInforeport: ["rental", "/iot-platform/partner-reports/machine-info-report"],
  DataAvailabilityReport: [
    "partner",
    "/iot-platform/partner-reports/data-availability-report?filter=category:67,client_id:3008",
  ],
  "TripView, trips": [
    "generic",
    "/trip-view/trips?filter=category:67,thing_id:30080017,date_range:Last_Week",
  ],
  "TripView, days": ["generic", "/trip-view/daily?filter=category:67,thing_id:30080017,date_range:Last_Week"],
};

test.each(Object.entries(others))(
  "%s: the file has the figures of the screen",
  async (_, [account, address]) => {
    await open(account, address);
    const parts = await readReport();
    const file = await readFile();
    // Further rows may sum up what all have in common.
    const tables = new Set(
      Object.values(parts).map(({ rows }) => JSON.stringify(rows.filter(({ length }) => length > 2))),
    );
    expect(tables, "different tables, one for each thing").toHaveLength(Object.keys(parts).length);
    for (const thing of Object.keys(parts)) {
      expect(wrongTotals(parts[thing]!), `totals ${thing} that are no sum of the rows`).toEqual([]);
      expect(differences(file, thing, parts).onlyOnScreen, `not in the file ${thing}`).toEqual([]);
    }
  },
);

/** Lists with a file: the account, the address, and a filter with one of its options. */
const lists: Record<string, [account: string, address: string, filter: string, option: string]> = {
  OrdersList: ["rental", "/iot-platform/rental-orders", "Order Status", "Completed Rent"],
  SubscriptionList: ["partner", "/iot-platform/subscriptions", "Thing Type", "Compressor"],
  DeliveryTrackingDashboard: ["dispensers", "/dashboard", "Filter Thing", "Pune Dispenser 1"],
};

test.each(Object.entries(lists))(
  "%s: the file lists what the filter leaves, as the page does",
  async (_, [account, address, filter, option]) => {
    await open(account, address);
    // Further columns are told in other words.
    const namesOf = (rows: string[][]) => rows.map((row) => row.slice(0, 2).join());
    const all = namesOf((await readTab()).rows);
    await choose(filter, option);
    await rest();
    const left = namesOf((await readTab()).rows);
    const gone = all.filter((name) => !left.includes(name));
    expect(gone, `what "${option}" leaves out`).not.toEqual([]);
    const file = namesOf(await readFile());
    expect(file.filter((name) => left.includes(name) || gone.includes(name))).toEqual(left);
  },
);

test("ParameterReports: each generator has the sums of its daily report", async () => {
  makeGaps(30170001);
  await open("meterreadings", "/reports/parameter-reports");
  const { titles, rows } = await readTab();
  await open("meterreadings", "/reports/template-reports");
  const { figures } = await readTab();
  const name = document.querySelector(".template-report-tab [role=tab]")!.textContent;
  const own = rows.filter(([thing]) => thing === name);
  expect(wrongTotals({ figures, titles, rows: own }), `other figures of ${name}`).toEqual([]);
});

test("violations: the summary counts those that the file lists", async () => {
  await open("pellmora", "/reports/violation-summary-report?thing_id=30100002");
  const { titles, rows } = await readTab();
  const listed = (await readFile()).filter(([date]) => /^\d\d \w{3} 2026/.test(date!));
  const count = (parameter: string, type: string) =>
    listed.filter((line) => line.includes(type) && (parameter === "Total" || line.includes(parameter)))
      .length;
  const parameters = titles.slice(1, titles.indexOf("Warning"));
  expect(rows[0]!.slice(1)).toEqual(
    parameters.flatMap((name) => [`${count(name, "Warning")}`, `${count(name, "Exceedance")}`]),
  );
});

class AllInSight {
  constructor(private readonly tell: (entries: object[]) => void) {}
  observe() {
    this.tell([{ isIntersecting: true }]);
  }
  disconnect() {}
}

test("CriticalReports: each chart draws what its total tells", async () => {
  vi.stubGlobal("IntersectionObserver", AllInSight);
  await open("meterreadings", "/reports/critical-trends-reports?things=[30170003]&period=Last_Week");
  const charts = all("figure").map(({ textContent }) => textContent);
  expect(charts).toHaveLength(4);
  for (const chart of charts.filter((text) => !text.includes(" per "))) {
    const [, name, hours, minutes, total, points = "[]"] =
      /^(\D+) (?:(\d+):(\d+)|([\d.]+)) .*?(\[\[.*\]\])$/.exec(chart) ?? [];
    const sum = sumBy(JSON.parse(points) as number[][], ([, value]) => value!);
    const told = total ? Number(total) : Number(hours) + Number(minutes) / 60;
    expect(told, `the total of ${name}`).toBeCloseTo(sum, 1);
  }
});
