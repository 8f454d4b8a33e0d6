import { parameterOf } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import {
  btsKeysOf,
  energyCounters,
  trendOf,
  type DayRules,
  type GeneratorTrend,
} from "../../pieces/generator-view/trends/offered";
import { generatorParamKeys, mainsParamKeys } from "./keys";

export interface SiteTrend extends GeneratorTrend {
  /** Id of its entry in `paramTypesArray`. */
  type: number;
}

export const paramTypesArray = [
  { id: 1, name: "Mains Parameter", keysOf: () => mainsParamKeys },
  { id: 2, name: "DG Parameter", keysOf: () => generatorParamKeys },
  { id: 3, name: "BTS Parameter", keysOf: btsKeysOf },
];

const runTimes = ["calculated_runhour", "mrun_hr"];
const rules: DayRules = {
  summed: [...runTimes, "enrg", "mt_energy"],
  columns: [...runTimes, ...energyCounters, "fuel"],
};

/** All that a site can be drawn by, mains first. */
export const siteTrends = (thing: Thing): SiteTrend[] =>
  paramTypesArray.flatMap(({ id, keysOf }) =>
    keysOf(thing).flatMap((key) => {
      const parameter = key !== "mc_st" && parameterOf(thing, key);
      return parameter
        ? { ...trendOf(parameter, rules), type: id, showsState: key === "calculated_runhour" }
        : [];
    }),
  );

/** Run times are drawn at first for a site that has nothing before them, but nobody chooses them. */
export const listedTrends = (trends: readonly SiteTrend[], type: number) =>
  trends.filter((trend) => trend.type === type && !trend.runTime);

/** What was looked at on the last site, where this one has it too. Narrow windows begin with the list. */
export const firstTrendOf = (trends: readonly SiteTrend[], last: string | undefined, isNarrow: boolean) =>
  trends.find(({ key }) => key === last) ?? (isNarrow ? undefined : trends[0]);
