import { countBy, uniqBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { Thing } from "@/data/records";
import type { DownloadRequest } from "@/kit/report/headless";
import { plainText } from "@/kit/text/markup";

export const violationTypes = ["Warning", "Exceedance"] as const;
export type ViolationType = (typeof violationTypes)[number];

/** What the platform's events call them. */
export const levelTags: Record<ViolationType, string> = { Warning: "Warning", Exceedance: "Danger" };

export interface ParameterOption {
  label: string;
  /** The parameter's key. */
  value: string;
}

export interface ViolationChoice {
  violation_type: ViolationType[];
  /** Whether `tpara` holds for all things, or each has its list in `thing_wise_param`. */
  param_type_radio: "total" | "thing_wise";
  tpara: ParameterOption[];
  thing_wise_param: Partial<Record<string, ParameterOption[]>>;
}

/** Different parameters of the same name are told apart by their keys. */
export function eachOnce(options: ParameterOption[]): ParameterOption[] {
  const once = uniqBy(options, ({ value }) => value);
  const namesakes = countBy(once, ({ label }) => label);
  return once.map(({ label, value }) => ({
    label: namesakes[label]! > 1 ? `${label} (${value.replaceAll("_", " ")})` : label,
    value,
  }));
}

export const optionsOf = (...things: Thing[]): ParameterOption[] =>
  eachOnce(
    things
      .flatMap(({ parameters }) => listOf(parameters))
      .filter(({ key }) => key !== "data_availability")
      .map(({ key, name }) => ({ label: plainText(name ?? key), value: key })),
  );

/** Everything ticked, in both modes. */
export const allParametersOf = (things: Thing[]) => ({
  tpara: optionsOf(...things),
  thing_wise_param: Object.fromEntries(things.map((thing) => [thing.id, optionsOf(thing)])),
});

export const firstChoice = (things: Thing[]): ViolationChoice => ({
  violation_type: [...violationTypes],
  param_type_radio: "total",
  ...allParametersOf(things),
});

/** An empty common list means all parameters; an empty list of one thing means none. */
export const wholeChoice = (choice: ViolationChoice, things: Thing[]): ViolationChoice =>
  choice.tpara.length > 0 ? choice : { ...choice, tpara: optionsOf(...things) };

export function hostChoice(
  { violation_type, parameters }: DownloadRequest,
  things: Thing[],
): ViolationChoice {
  const types = listOf(violation_type).filter((type) => violationTypes.includes(type));
  const choice = { ...firstChoice(things), ...(types.length > 0 && { violation_type: types }) };
  if (!parameters) return choice;
  return Array.isArray(parameters)
    ? wholeChoice({ ...choice, tpara: parameters }, things)
    : { ...choice, param_type_radio: "thing_wise", thing_wise_param: parameters };
}

export const parametersOf = (choice: ViolationChoice, thing_id: number): ParameterOption[] =>
  choice.param_type_radio === "total" ? choice.tpara : listOf(choice.thing_wise_param[thing_id]);
