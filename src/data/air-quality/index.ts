import { figureText } from "../generator-figures";
import { listOf, numberOf } from "../lenient";
import type { LatestDataRecord, Thing } from "../records";

/** Pollutants that have a share in the air-quality index. */
export const aqiParam = ["pm2.5", "pm10", "so2", "no2", "o3", "co"];

/** Those that a thing measures, in its own order. */
export const getAqiParameters = (thing: Thing | undefined): string[] =>
  listOf(thing?.parameters)
    .map(({ key }) => key)
    .filter((key) => aqiParam.includes(key));

/** What a station can tell of the air as a whole: an index, a count of the finest particles, or both. */
export function getPcPointFiveDetails(thing: Thing, { data }: LatestDataRecord) {
  const particles = listOf(thing.parameters).find(({ key }) => key === "pc0.5");
  return {
    isAqi: getAqiParameters(thing).length > 0,
    isPcPointFive: particles !== undefined,
    pcPointFiveValue: figureText(particles && data["pc0.5"]),
    pcPointFiveUnit: particles?.unit,
    pcpointFiveName: particles?.name,
  };
}

/** The colours are those of the index itself, the same everywhere it is published. */
const categories = [
  { above: 400, status: "Severe", color: "#C00000" },
  { above: 300, status: "Very Poor", color: "#FF0000" },
  { above: 200, status: "Poor", color: "#FF9900" },
  { above: 100, status: "Moderate", color: "#FFFF00" },
  { above: 50, status: "Satisfactory", color: "#92D050" },
];
const good = { above: 0, status: "Good", color: "#00B050" };

/** What an index means, in words and in its colour. */
export function getAqiStatus(value: unknown): { status: string; color: string } {
  const aqi = numberOf(value);
  const { status, color } = categories.find(({ above }) => aqi > above) ?? good;
  return { status, color };
}

/** Columns in these colours: the yellow one would hardly be seen on white. */
export const aqiOutline = { borderWidth: 1, borderColor: "rgba(0, 0, 0, 0.25)" };

/** The same colours for a series of whole values: a point takes the first zone that ends above it. */
export function getAqiColorZones(): { color: string; value: number }[] {
  const upwards = [good, ...[...categories].reverse()];
  return upwards.map(({ color }, place) => {
    const next = upwards[place + 1];
    return { color, value: next ? next.above + 1 : Number.MAX_VALUE };
  });
}
