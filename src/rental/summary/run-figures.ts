import { figureText, hoursText } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { Mission } from "@/data/records";
import { formatTime, readIsoTime } from "@/data/time";

const numberText = (value: number, unit: string) =>
  value && Number.isFinite(value) ? `${figureText(value).replace(/\.00$/, "")} ${unit}` : "";

/** The finished runs that have figures, the newest first. What wasn't measured is blank. */
export function runFigures(missions: readonly Mission[]) {
  return missions
    .filter(({ EndDate }) => EndDate !== "NA")
    .map((mission) => ({ mission, from: readIsoTime(mission.StartDate), upto: readIsoTime(mission.EndDate) }))
    .sort((one, other) => other.from - one.from)
    .flatMap(({ mission: { Details, Devices }, from, upto }, place) => {
      const sums = Details?.aggregate_data;
      if (!sums) return [];
      const sum = (key: string) => numberOf(sums[key]?.sum) || 0;
      const seconds = sum("calculated_runhour") || sum("rnhr");
      const litres = sum("fuel_consumption");
      const energy = sum("calculated_energy") || sum("enrg");
      return {
        id: place + 1,
        dg_id: Number.parseInt(String(Devices?.[0]), 10),
        from,
        upto,
        run_duration: `${formatTime(from, "DD MMM YYYY,  HH:mm")} to ${formatTime(upto, "HH:mm")}`,
        runhour: seconds ? hoursText(seconds, "Hr") : "",
        fuel_consumed: numberText(litres, "Litre"),
        energy: numberText(energy, "KWh"),
        energy_per_fuel: numberText(energy / litres, "KWh/L"),
        mileage: numberText(seconds / 3600 / litres, "Hr/L"),
      };
    });
}

export type RunFigures = ReturnType<typeof runFigures>[number];
