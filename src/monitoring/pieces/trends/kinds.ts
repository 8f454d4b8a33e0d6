import { ThingCategoryId, type Thing } from "@/data/records";

const hasParameters = (thing: Thing) => Boolean(thing.parameters?.length);
const hasFuel = (thing: Thing) => Boolean(thing.parameters?.some((parameter) => parameter.key === "fuel"));
const typeOf = (thing: Thing) => thing.thing_details?.dg_parameter_type;

/** What all the machines on show have in common: the open one alone, or those of the list. */
export function kindsOf(shown: readonly Thing[], isCardOpen: boolean) {
  const every = (test: (thing: Thing) => boolean) => shown.length > 0 && shown.every(test);
  const noFuelAtAll = every((thing) => hasParameters(thing) && !hasFuel(thing));
  const isMechanical = every((thing) => typeOf(thing) === "mechanical");
  return {
    noFuelAtAll,
    isMechanicalDG: isMechanical && noFuelAtAll,
    isOnlyFuelDG: every((thing) => typeOf(thing) === "fuel_only") || (isMechanical && !noFuelAtAll),
    isTankOpen: isCardOpen && shown[0]?.category === ThingCategoryId.fuelTank,
  };
}
