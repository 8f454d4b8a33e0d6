import { type StationAttributes, ThingCategoryId } from "@/data/records";
import type { Asset } from "./asset";
import { DAY } from "./calendar";
import { startedAt } from "./clock";

/** The analysers of a stack's station, and the gas cylinders against which they are checked. */
export function analysersOf(asset: Asset): Pick<StationAttributes, "parts" | "calibration"> {
  if (asset.category !== ThingCategoryId.cemsStation) return {};
  const keys = asset.behaviour.parameters.map(({ key }) => key);
  const gases = keys.filter((key) => ["so2", "no2", "nox", "co"].includes(key));
  const analyser = (number: number, parameters_measured: string[]) => ({
    vendor: "Aerlin Instruments",
    make: "Aerlin",
    model: `A${number}00`,
    certification: "EN 15267",
    serial_no: `AN${asset.id}-${number}`,
    status_flag: "U",
    parameters_measured,
  });
  const cylinder = (cyl_channel_no: number, cyl_conc_in_ppm: number) => ({
    check_duration: 125,
    cyl_channel_no,
    cyl_conc_in_ppm,
    cyl_conc_factor: 1,
    cyl_no: `CY-${cyl_channel_no}0${asset.index}`,
    cyl_supl_by: "Norval Gases",
    cyl_due: (Math.floor(startedAt / DAY) + 200) * DAY,
  });
  return {
    parts: [analyser(1, gases), analyser(2, keys.filter((key) => !gases.includes(key)).slice(0, 2))],
    ...(gases[0] && { calibration: { [gases[0]]: cylinder(1, 250.5), zero: cylinder(2, 0) } }),
  };
}
