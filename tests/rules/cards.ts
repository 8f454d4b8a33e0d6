import { told } from "./application";
import { all, click } from "./page";
import type { Asset } from "@demo/world/asset";
import { thingOf } from "@demo/world/thing-records";
import { addressAt } from "@demo/world/whereabouts";

/* Holds what a page says of each machine, and how many it counts, against the platform's records. */

/** The words for each state, and the colours of its pins. */
const states = {
  running: /^(Running|Switched On|Running\/\W?Online|Connected|Online)$| (00b300|1cb89e)$/i,
  moving: /^(Moving|Connected|Online)$| (8eafe7|1cb89e)$/i,
  stopped: /^(Stopped|Switched Off|Connected|Online)$| (ff0000|f65f54)$/i,
  // What neither runs nor stands still, such as a meter.
  connected: /^(Connected|Online|Running\/\W?Online)$| (00b300|1cb89e)$/i,
  offline: /^(Not Connected|Offline)$| 858787$/i,
};
const isState = (text: string) => Object.values(states).some((words) => words.test(text));

export function stateOf(machine: Asset): keyof typeof states {
  const { status, parameters = [] } = thingOf(machine);
  const valueOf = (key: string) => parameters.find((one) => one.key === key)?.value;
  if (status === "offline") return "offline";
  if (valueOf("mc_st") === undefined) return "connected";
  if (!valueOf("mc_st")) return "stopped";
  return valueOf("speed") === undefined ? "running" : "moving";
}

/** The readings that are compared: by these words pages and the platform call them. */
const readings: Record<string, RegExp> = {
  "Run hours": /^(Lifetime )?Runhour( -)?$/,
  // Litres stand behind the size of the tank, or the end of its dial.
  Fuel: /^(Fuel|\d+L|F|Current Fuel Level:)$/,
  "Fuel level": /^Fuel Level$/,
  "Battery voltage": /^Battery Voltage$/,
  Voltage: /^(L-N )?Voltage$/,
  Current: /^Current$/,
  Power: /^(Active )?Power$/,
  Frequency: /^Frequency$/,
  "Engine speed": /^Engine (Speed|RPM)$/,
  Speed: /^Speed$/,
  "Coolant temperature": /^Coolant Temperature$/,
  "Oil pressure": /^(Lube|Engine) Oil Pressure$/,
  "Air pressure": /^Air (Inlet p|P)ressure$/,
  Temperature: /^Temperature$/,
  Humidity: /^Humidity$/,
  Flow: /^Flow$/,
  "Total flow": /^Total Flow$/,
  "Water level": /^Water Level( :)?$/,
  "Power factor": /^Power Factor$/,
  Energy: /^(Active )?Energy$/,
};

/** What comes behind these is told of other times, or of the mains. A tower's page goes on with its generator. */
const elsewhere = /^(Last (DG Run|Run|24 Hr)|Today's Section|Mains Details)/;
const goesOn = "DG Details";

/** What a card says of the machine as it is now. */
function textsOf(card: Element): string[] {
  // A dial's chart, such as "Speed [40]", stands before the figure.
  const words = told(card).map((text) => text.replace(/ \[.*\]$/, ""));
  // Such as "Flow", "(", "m³/hr", ")", "20.03".
  const texts = words.filter((_, at) => !words.slice(Math.max(0, at - 2), at + 1).includes("("));
  const end = texts.findIndex((text) => elsewhere.test(text));
  const next = texts.indexOf(goesOn);
  return texts.filter((_, at) => end < 0 || at < end || (next > end && at > next));
}

const isFigure = (text = "") => /^(-?\d|NA$|[-_]+$)/.test(text);
const isUnit = (text = "") => /^(°C|%)$/.test(text);

/** The readings that are found, each with its figure: behind the name or, where that has the unit behind it, before. */
const readingsIn = (texts: string[]) =>
  Object.entries(readings).flatMap(([name, words]) => {
    const places = texts.flatMap((text, at) => (words.test(text) ? at : []));
    const figure = places.map((at) => texts[isUnit(texts[at + 1]) ? at - 1 : at + 1]).find(isFigure);
    return figure ? [{ name, words, figure }] : [];
  });

/** "12.50 V" is 12.5, and "10 : 30 Hrs" is 10.5. */
function numberIn(text: string) {
  const [, hours, minutes] = /^(\d+) ?: ?(\d\d)/.exec(text) ?? [];
  return hours ? Number(hours) + Number(minutes) / 60 : parseFloat(text);
}

/** Of what stands still a page may tell nothing. But what was never measured isn't 0. */
function isReading(text: string, value: number | null) {
  if (!/\d/.test(text)) return !value;
  return value !== null && Math.abs(numberIn(text) - value) < 0.02 + value / 5000;
}

const timeIn = (timeZone: string, time: number) =>
  new Date(time * 1000).toLocaleString("en-GB", {
    timeZone,
    day: "2-digit",
    month: "short",
    hour: "2-digit",
    minute: "2-digit",
  });

/** In words, what is said of a machine otherwise than the platform knows it. */
function differencesOf(card: Element, machine: Asset): string[] {
  const thing = thingOf(machine);
  const { parameters = [], last_data_received_time: last = 0 } = thing;
  const texts = textsOf(card);
  const differences: string[] = [];
  const differ = (figure: string, here: string, there: unknown) =>
    void differences.push(`${machine.name}: ${figure} is "${here}", and should be "${there}"`);

  for (const state of texts.filter(isState))
    if (!states[stateOf(machine)].test(state)) differ("State", state, stateOf(machine));

  const time = texts.find((text) => /^\d\d \w{3}( \d{4})?, \d\d:\d\d$/.test(text));
  const lastReport = last ? timeIn(machine.customer.timezone, last) : "NA";
  if (time && time.replace(/ \d{4}/, "") !== lastReport) differ("Last report", time, lastReport);

  const pin = texts.find((text) => /^-?[\d.]+ -?[\d.]+ \w{6}$/.test(text));
  const position = `${thing.latitude} ${thing.longitude}`;
  if (pin && !pin.startsWith(position)) differ("Pin", pin, position);

  // Until the name of the place has come, its coordinates stand there.
  const place = texts.find((text, at) => /location ?:$/i.test(texts[at - 1] ?? "") && /[a-z]/.test(text));
  const address = addressAt(machine, last);
  if (place && !address.startsWith(place)) differ("Location", place, address);

  for (const { name, words, figure } of readingsIn(texts)) {
    const value = parameters.find((one) => words.test(one.name))?.value as number | null | undefined;
    // Run hours are counted from 0.
    const reading = value ?? (name === "Run hours" ? 0 : null);
    if (!isReading(figure, reading)) differ(name, figure, reading ?? "NA");
  }
  return differences;
}

/** All around each machine's name, as far as no other is named; but for tabs, which lead to others. */
function cardsOn(machines: Asset[]) {
  const marks = all("body *:not([role=tab], [role=tab] *)").flatMap((element) => {
    const text = [...element.childNodes].map((node) => (node instanceof Text ? node.data : "")).join("");
    const machine = machines.find(({ name }) => name === (element.title || text.trim()));
    return machine ? [{ machine, element }] : [];
  });
  const cards = new Map<Element, Asset>();
  for (const { machine, element } of marks) {
    const others = marks.filter((mark) => mark.machine !== machine);
    let card: Element = element;
    while (card !== document.body && !others.some((other) => card.parentElement!.contains(other.element)))
      card = card.parentElement!;
    cards.set(card, machine);
  }
  return [...cards];
}

export function differencesOn(machines: Asset[]): string[] {
  const cards = cardsOn(machines);
  if (cards.length === 0) throw new Error(`No machine stands at ${location.hash}`);
  return cards.flatMap(([card, machine]) => differencesOf(card, machine));
}

/** The machines of which the page tells no reading, or none by a name that is known here. */
export function withoutReadingsOn(machines: Asset[]): Asset[] {
  const cards = cardsOn(machines);
  const isTold = (machine: Asset) =>
    cards.some(([card, other]) => other === machine && readingsIn(textsOf(card)).length > 0);
  return [...new Set(cards.map(([, machine]) => machine))].filter((machine) => !isTold(machine));
}

/** Such as "3 Stopped" and "5 All Things". */
function countsOn(): string[] {
  const texts = told().filter((text) => !/^(DG|Thing)$/.test(text));
  return texts.flatMap((label, at) => {
    const count = texts[at - 1] ?? "";
    const isCount = /^\d+$/.test(count) && (isState(label) || /^(All [A-Z]|Assets)/.test(label));
    return isCount ? [`${count} ${label}`] : [];
  });
}

/** In words, where a page counts other machines than it shows, or a press on a count leaves others. */
export async function miscountsOn(machines: Asset[]): Promise<string[]> {
  const namesOn = () => new Set(cardsOn(machines).map(([, { name }]) => name));
  const shown = namesOn();
  const counts = countsOn();
  const miscounts: string[] = [];
  for (const count of counts) {
    const label = count.replace(/^\d+ /, "");
    const isCounted = (one: Asset) => !isState(label) || states[stateOf(one)].test(label);
    const counted = machines.filter((one) => shown.has(one.name) && isCounted(one)).map(({ name }) => name);
    if (count !== `${counted.length} ${label}`)
      miscounts.push(`The page counts "${count}", and should count ${counted.length}`);

    const button = all("[role=button], button").find((one) => told(one).join(" ") === count);
    if (!button) continue;
    await click(button);
    const left = namesOn();
    if (left.size !== counted.length || !counted.every((name) => left.has(name)))
      miscounts.push(`A press on "${count}" leaves "${[...left]}", and should leave "${counted}"`);
    if (String(countsOn()) !== String(counts))
      miscounts.push(`A press on "${count}" turns the counts "${counts}" into "${countsOn()}"`);
  }
  return miscounts;
}
