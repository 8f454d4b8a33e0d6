import { difference, mapValues, omit, omitBy, pick } from "es-toolkit";
import { isBlank } from "@/data/lenient";
import type { Fields, ThingTemplate, ThingTemplateData } from "@/data/records";
import { machineInfoDateFields, templateDataOf } from "../../shared/machine-info";
import { fieldNamesOf, type MachineForms } from "../machine-forms";
import type { ThingDraft } from "./draft";

export const withMachine = (draft: ThingDraft, values: Fields): ThingDraft => ({
  ...draft,
  machine: { ...draft.machine, ...values },
});

const serials = ["serial_no", "engine_sl_no", "genset_sl_no"];
const SENSOR = "fuel_sensor_type";

/** Nobody's date may be stored as 0. */
const isUnset = (value: unknown, name: string) =>
  isBlank(value) || (machineInfoDateFields.includes(name) && Number(value) === 0);

/** What belongs to the very machine, and stays where a template doesn't name it: numbers, sensor, control and stored dates. */
const ownFields = ({ first }: ThingDraft, { remote_control }: MachineForms) => [
  ...serials,
  SENSOR,
  ...fieldNamesOf({ remote_control }),
  ...machineInfoDateFields.filter((name) => first && !isUnset(first.machine[name], name)),
];

/** What a template fills: all but the machine's numbers, and the sensor that its device reads. */
const givenBy = (values: Fields = {}, { sensorFormState }: ThingDraft) =>
  omitBy(omit(values, sensorFormState ? [...serials, SENSOR] : serials), isBlank) as Fields;

/** As it is stored, or was typed since: what the former template has filled in goes with it. */
function ownValues(draft: ThingDraft, forms: MachineForms): Fields {
  const given = givenBy(draft.fromTemplate, draft);
  return mapValues(pick(draft.machine, ownFields(draft, forms)), (value, name) =>
    value === given[name] ? draft.first?.machine[name] : value,
  );
}

/** The machine becomes the template's: whatever its forms show and the template doesn't name is empty. */
function withMachineInfo(
  draft: ThingDraft,
  id: string,
  values: Fields,
  forms: MachineForms = {},
): ThingDraft {
  const described = difference(fieldNamesOf(forms), ownFields(draft, forms));
  const emptied = mapValues(pick(draft.machine, described), () => "");
  const fromTemplate = givenBy(values, draft);
  const next = withMachine(draft, { ...emptied, ...ownValues(draft, forms), ...fromTemplate });
  return { ...next, machine_info_template: id, fromTemplate };
}

/** The machine that the form began with. What is its own stays as it was typed since. */
export function withFirstMachine(draft: ThingDraft, first: ThingDraft, forms: MachineForms): ThingDraft {
  const { machine, machine_info_template } = first;
  return {
    ...draft,
    machine: { ...machine, ...ownValues(draft, forms) },
    machine_info_template,
    fromTemplate: undefined,
  };
}

/** By hand, a stored machine goes on from what it has, and a new one begins anew. */
export function handleMachineInfoTemplateChange(
  draft: ThingDraft,
  id: string,
  templates: readonly ThingTemplate[],
  forms: MachineForms,
): ThingDraft {
  const { first } = draft;
  const values = templateDataOf(templates.find((one) => String(one.id) === id));
  if (first && id === (first.machine_info_template ?? "custom")) {
    const back = withFirstMachine(draft, first, forms);
    const known = ownFields(draft, forms).filter((name) => !isUnset(back.machine[name], name));
    const given = omit(givenBy(values, draft), known);
    // Quick add only names the template: the machine has nothing of it yet.
    const isOnlyNamed = Object.keys(given).every((name) => isUnset(first.machine[name], name));
    return isOnlyNamed ? { ...withMachine(back, given), fromTemplate: given } : back;
  }
  if (first && id === "custom") return { ...draft, machine_info_template: id };
  return withMachineInfo(draft, id, values, forms);
}

export interface Described {
  data: Partial<ThingTemplateData>;
  machineTemplates?: readonly ThingTemplate[];
  forms?: MachineForms;
  /** The template only comes along with a first device, which changes nothing that is known of the machine. */
  fillsGaps?: boolean;
}

/** The machine that a thing template describes. One that names none leaves it to be described by hand. */
export function withTemplateMachine(
  draft: ThingDraft,
  { data, machineTemplates = [], forms = {}, fillsGaps }: Described,
): ThingDraft {
  const named = machineTemplates.find(({ id }) => Number(id) === Number(data.machine_info_template));
  const values = named ? templateDataOf(named) : data.machine_info;
  if (!values) {
    // One that it names may not have been loaded.
    const isKept = fillsGaps || Number(data.machine_info_template) > 0;
    return isKept ? draft : handleMachineInfoTemplateChange(draft, "custom", [], forms);
  }
  const id = String(named?.id ?? "custom");
  if (!fillsGaps) return withMachineInfo(draft, id, values, forms);
  const known = omitBy(draft.machine, isUnset);
  const gaps = omit(givenBy(values, draft), Object.keys(known));
  const next = { ...withMachine(draft, gaps), fromTemplate: { ...draft.fromTemplate, ...gaps } };
  return Object.keys(values).some((name) => name in known) ? next : { ...next, machine_info_template: id };
}
