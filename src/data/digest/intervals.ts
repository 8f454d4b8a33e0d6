import { numberOf } from "../lenient";

export interface IntervalOption {
  name: string;
  /** The seconds as text. */
  value: string;
}

const units = [
  { name: "Hour", seconds: 3600 },
  { name: "Minute", seconds: 60 },
  { name: "Second", seconds: 1 },
];

function nameOf(interval: number): string {
  let rest = interval;
  let name = "";
  for (const unit of units) {
    const count = Math.floor(rest / unit.seconds);
    rest %= unit.seconds;
    if (count > 0) name += `${count} ${unit.name}${count === 1 ? "" : "s"}`;
  }
  return name;
}

export const labelIntervals = (intervals: readonly number[]): IntervalOption[] =>
  intervals.map((interval) => ({ name: nameOf(numberOf(interval)), value: String(interval) }));
