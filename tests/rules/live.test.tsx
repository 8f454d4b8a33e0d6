import { act, cleanup } from "@testing-library/react";
import { sum } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { open, pass, told } from "./application";
import { DEMO_PASSWORD } from "@demo/accounts";
import { customerOf } from "@demo/customers";
import type { Asset } from "@demo/world/asset";
import { assetsOf } from "@demo/world/assets";
import { SocketMessage } from "@/data/socket/events";
// A press is looked at before all has followed: its switch still turns then.
import { press, type } from "@/kit/fake-user";
import { all, click, expectSame } from "./page";
import { io, loseLine } from "./sockets";

interface More {
  /** Is pressed as soon as the page is open, and has to stay so. */
  chosen?: string;
  /** It isn't looked at after midnight. */
  isDayOnly?: true;
  /** Nor as soon as a lost connection is back: some parts follow within minutes. */
  catchesUpLater?: true;
}

/** Whose page, and where. A new live page gets a line. */
const pages: Record<string, [account: string, address: string, more?: More]> = {
  "the dashboard of generators": ["lean", "/dashboard"],
  "the dashboard with a generator's card": ["whitelabel", "/dashboard?thing_id=30180002"],
  "the dashboard of compressors": ["compressors", "/dashboard"],
  "the dashboard with a fuel tank's card": ["tanks", "/dashboard?thing_id=30030007"],
  "the dashboard of flow meters": ["flow", "/asset-dashboard", { chosen: "Yesterday" }],
  "the cards of generators": ["lean", "/panel-view"],
  "the cards of all things": ["sites", "/panel-view"],
  "the map of generators": ["generators", "/map-view", { chosen: "List View" }],
  "the map of all things": ["generic", "/map-view"],
  "the map with a vehicle's panel": ["generic", "/fleet/map-view?thing_id=30080029"],
  "the map with a tanker's panel": ["generic", "/tanker-truck/map-view?thing_id=30080026"],
  "the map with an energy meter's panel": ["generic", "/energy-meter/map-view?thing_id=30080033"],
  "the dials of a generator": ["generators", "/real-time?thing_id=30010005", { chosen: "Generator" }],
  "the dials of a machine": ["machines", "/real-time"],
  "the dials of a stack": ["generic", "/real-time"],
  "the details of a generator": ["generators", "/detailed-view?thing_id=30010002"],
  "the details of a compressor": ["compressors", "/detailed-view?thing_id=30070002"],
  "the details of a fuel tank": ["tanks", "/detailed-view?thing_id=30030007"],
  // At night its chart shows averages of all readings, of which a page hears fewer here.
  "the details of a stack": ["generic", "/detailed-view", { isDayOnly: true }],
  "the details of a water station": ["water", "/detailed-view"],
  "the map of air-quality stations": ["air", "/environment-monitoring"],
  "an air-quality station": ["air", "/environment-monitoring/dashboard?thing_id=30310001"],
  "the cards of a site": ["sites", "/site-panel-view"],
  "a warehouse": ["sites", "/warehouse-view", { catchesUpLater: true }],
  "the list of devices": ["installer", "/iot-platform/devices/assigned"],
  "rental assets": ["rental", "/iot-platform/rental-assets", { catchesUpLater: true }],
  "a rental order": ["rental", "/iot-platform/rental-orders/132/details"],
  "work orders": ["generators", "/work-orders", { catchesUpLater: true }],
  notifications: ["generators", "/user-notifications"],
};

/** What stands behind these words comes with the list of things or of runs alone, or is made of all readings. */
const standsStill = /^(Lifetime|Total Distance|Estimated|Average$)/;
/** Notifications are counted when they are asked for, and not as they come. */
const isCount = /^Showing \d/;

// Things report each five minutes here, as often as pages renew the rest, and some fall silent before lunch.
vi.mock("@demo/world/connection", async (original) => {
  const { Connection } = await original<typeof import("@demo/world/connection")>();
  const [start, end] = ["12:42", "14:00"].map((time) => Date.parse(`2026-11-17T${time}+05:30`) / 1000);
  return {
    Connection: class extends Connection {
      constructor(private readonly own: ConstructorParameters<typeof Connection>[0]) {
        super({ ...own, every: 300 });
      }
      override outages(from: number, upto: number) {
        const isSilent = this.own.seed % 10 === 4 && start! < upto && from < end!;
        return [...super.outages(from, upto), ...(isSilent ? [{ start: start!, end: end! }] : [])];
      }
    },
  };
});

const MINUTE = 60_000;
/** Many machines have just been stopped then. */
const lunch = Date.parse("2026-11-17T13:05:35+05:30");
const afternoon = Date.parse("2026-11-17T15:05:45+05:30");
const afterMidnight = Date.parse("2026-11-18T00:05:35+05:30");
/** Long enough that what pages renew each five minutes has just been renewed. */
const aWhile = 10 * MINUTE + 5000;

/** Pages renew some parts each five minutes: turned in this beat, the clock lets all do so at the same time. */
async function turnClockTo(time: number) {
  const left = 5 * MINUTE - (performance.now() % (5 * MINUTE));
  vi.setSystemTime(time - left);
  await vi.advanceTimersByTimeAsync(left);
}

/** The line is lost while the clock runs on and the page sleeps: only its return can bring what was missed. */
async function sleepUntil(time: number) {
  const comeBack = loseLine();
  vi.setSystemTime(time - 4000);
  // What the platform has to tell now reaches nobody.
  await vi.advanceTimersByTimeAsync(2000);
  comeBack();
}

/** A chart by its last readings, as far apart as they are told: the platform keeps more of them. */
function readingsIn(text: string): string[] {
  const [, name, points] = /^(.*) (\[\[.*\]\])$/.exec(text) ?? [];
  if (!points) return [text];
  const known = (JSON.parse(points) as [number, unknown][]).filter(([, value]) => value !== null);
  return known
    .filter(([at]) => (known.at(-1)![0] - at) % (5 * MINUTE) === 0)
    .slice(-10)
    .map(([at, value]) => `${name} at ${new Date(at).toISOString()}: ${value}`);
}

async function toldAt(time: number) {
  await pass((time - Date.now()) / 1000);
  const texts = told(document.querySelector("main")!);
  return texts
    .filter((text, at) => !standsStill.test(texts[at - 1] ?? "") && !isCount.test(text))
    .flatMap(readingsIn);
}

/** What stands under "Today's …" on all cards together. */
const ofToday = (texts: string[]) =>
  sum(
    texts.map((text, at) =>
      texts[at - 1]?.startsWith("Today's") ? Number.parseFloat(text.replace(":", ".")) || 0 : 0,
    ),
  );

test.each(Object.entries(pages))(
  "%s: an open page tells the same as one that is opened now",
  async (_, [account, address, { chosen, isDayOnly, catchesUpLater } = {}]) => {
    const openAt = async (time: number) => {
      cleanup();
      await turnClockTo(time);
      await open(account, address);
      if (chosen) await press(chosen);
    };

    await openAt(lunch - aWhile);
    const atLunch = await toldAt(lunch);
    await sleepUntil(afternoon);
    const atOnce = await toldAt(afternoon);
    const comeBack = loseLine();
    await turnClockTo(afterMidnight - aWhile);
    comeBack();
    const atNight = isDayOnly ? [] : await toldAt(afterMidnight);

    await openAt(lunch);
    expectSame("After a while", atLunch, await toldAt(lunch));
    if (!catchesUpLater) {
      await openAt(afternoon);
      expectSame("As soon as a lost connection is back", atOnce, await toldAt(afternoon));
    }
    if (isDayOnly) return;
    await openAt(afterMidnight);
    expectSame("After midnight", atNight, await toldAt(afterMidnight));
    expect(ofToday(atNight), `"Today's …" just after midnight`).toBeLessThanOrEqual(ofToday(atLunch));
  },
);

/** Where machines are switched: whose page, and whose machines. The last one there is switched, or locked. */
const switches: Record<string, [account: string, address: string, customer: number, isLock?: true]> = {
  "the cards of generators": ["whitelabel", "/panel-view", 3018],
  "the cards of a partner's customer": ["owner", "/kelvra-x/dg-monitoring/panel-view?client_id=3016", 3016],
  "the cards of all things": ["sites", "/panel-view", 1381, true],
  "the dashboard of generators": ["whitelabel", "/dashboard", 3018],
  "the map with a generator's panel": ["whitelabel", "/map-view?thing_id=30180003", 3018],
  "the dials of a generator": ["whitelabel", "/real-time", 3018, true],
  "the details of a generator": ["whitelabel", "/detailed-view?thing_id=30180003", 3018],
};
/** Each has a day of its own: a machine does again what it was told on that day. */
const mornings = Object.keys(switches).map((_, day) => Date.parse(`2026-11-${20 + day}T11:01:00+05:30`));

test.each(Object.entries(switches))(
  "%s: who switches a machine sees it at once, as does who has the page open",
  async (page, [account, address, customer, isLock]) => {
    const machines = assetsOf(customerOf(customer)!);
    const isOn = ({ behaviour }: Asset) =>
      Number(behaviour.values([isLock ? "dg_lock_status" : "mc_st"], Date.now() / 1000)[0]) === 1;
    /** The machine beside whose name a switch stands. */
    const machineAt = (place: Element): Asset =>
      machines.find(({ name }) => place.textContent.includes(name)) ?? machineAt(place.parentElement!);
    const allSwitches = () => all("[role=switch]");
    /** The last one that can be used. */
    const lastSwitch = () =>
      allSwitches().findLast(
        ({ ariaLabel, ariaDisabled }) =>
          ariaDisabled !== "true" && (isLock ? /ocked$/ : /Running$|Stopped$|^Start/).test(ariaLabel!),
      )!;
    const states = () =>
      allSwitches().map((one) => `${machineAt(one).name}: ${one.ariaLabel} ${one.ariaChecked}`);
    const busy = () => allSwitches().flatMap((one) => (one.ariaBusy === "true" ? machineAt(one).name : []));
    /** The figures come with the next reports. */
    const words = () => told(document.querySelector("main")!).filter((text) => !/\d/.test(text));
    const pressSwitch = async (password: string) => {
      await click(lastSwitch());
      type(/enter your password/, password);
      await press("Apply Changes");
    };

    cleanup();
    await turnClockTo(mornings[Object.keys(switches).indexOf(page)]!);
    await open(account, address);
    // Its line to the platform stands a moment later.
    await pass(10);
    const [statesBefore, wordsBefore, wereOn] = [states(), words(), machines.filter(isOn)];
    const machine = machineAt(lastSwitch());
    const colleague = io("/", {});

    await pressSwitch("wrong");
    expect(told().at(-1), "after a wrong password").toContain("The password is not right");
    await pass(10);
    expectSame("After a refusal", words(), wordsBefore);

    await pressSwitch(DEMO_PASSWORD);
    expect(busy(), "switches that turn after a command").toEqual([machine.name]);
    await pass(10);
    const switched = machines.filter((one) => isOn(one) !== wereOn.includes(one));
    expect(
      switched.map(({ name }) => name),
      "machines that were switched",
    ).toEqual([machine.name]);
    const after = words();
    await open(account, address);
    expectSame("After a command", after, words());

    const command = `dg_${isLock ? "unlock" : isOn(machine) ? "stop" : "start"}`;
    const request = { command, password: DEMO_PASSWORD, thing_id: machine.id };
    colleague.emit(SocketMessage.triggerThingCommand, JSON.stringify(request));
    await act(() => vi.advanceTimersByTimeAsync(100));
    expect(busy(), "switches that turn after a colleague's command").toEqual([machine.name]);
    await pass(10);
    expect(states(), "switches after a colleague's command (+), and before both (-)").toEqual(statesBefore);
    colleague.disconnect();
  },
);
