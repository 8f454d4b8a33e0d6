import { endOf, type RangePresets, startOf, type TimeRange } from "@/data/time";

/** The choice that stands for a range of the user's own. */
export const CUSTOM = "custom";

export interface RangeChoice {
  /** Name of a preset, `CUSTOM`, or nothing. */
  choice?: string;
  /** The custom range. */
  range?: TimeRange;
}

interface Start {
  /** Unix seconds. */
  fromTime?: number | null;
  uptoTime?: number | null;
  ranges?: RangePresets;
  /** What to show for the given range: the name of a preset, or `CUSTOM`. */
  defaultSelectedValue?: string;
  /** Nothing is chosen while there is no range. */
  noDefaultValue?: boolean;
  config?: { showTime?: unknown; zone?: string };
}

/** Presets that end now have moved on since the page computed its range. */
const sameMinute = (one: number, other: number) => Math.abs(one - other) < 60;

/** What a range select shows first for the range that a page gives. */
export function firstChoice(start: Start): RangeChoice {
  const { fromTime, uptoTime, ranges, defaultSelectedValue, noDefaultValue, config } = start;
  const presets = Object.entries(ranges?.() ?? {});
  if (!fromTime || !uptoTime || !ranges) return { choice: noDefaultValue ? undefined : presets[0]?.[0] };
  if (presets.length && defaultSelectedValue) {
    return { choice: defaultSelectedValue, range: [fromTime, uptoTime] };
  }
  const [from, upto] = config?.showTime
    ? [fromTime, uptoTime]
    : [startOf("day", fromTime, config?.zone), endOf("day", uptoTime, config?.zone)];
  const matching = presets.filter(([, range]) => sameMinute(range[0], from) && sameMinute(range[1], upto));
  const [name] = matching[matching.length - 1] ?? [];
  return name === undefined ? { choice: CUSTOM, range: [fromTime, uptoTime] } : { choice: name };
}
