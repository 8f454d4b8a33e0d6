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

/** What belongs to the very machine, and to none of its kind: its numbers, sensor and control, and the dates that are stored. */
const ownFields = ({ first }: ThingDraft, { remote_control }: MachineForms) => [
  ...serials,
  SENSOR,
  ...fieldNamesOf({ remote_control }),
  ...machineInfoDateFields.filter((name) => first && !isUnset(first.machine[name], name)),
];

/** What a template fills. A new machine has nothing of its own yet but its numbers, and the sensor that its device reads. */
function givenBy(values: Fields, draft: ThingDraft, forms: MachineForms) {
  const known = draft.sensorFormState ? [...serials, SENSOR] : serials;
  return omitBy(omit(values, draft.first ? ownFields(draft, forms) : known), isBlank) as Fields;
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
  const next = withMachine(draft, { ...emptied, ...givenBy(values, draft, forms) });
  return { ...next, machine_info_template: id };
}

/** The machine that the form began with. What is its own hangs on no template, and stays as it was typed since. */
export function withFirstMachine(draft: ThingDraft, first: ThingDraft, forms: MachineForms): ThingDraft {
  const { machine, machine_info_template } = first;
  return {
    ...draft,
    machine: { ...machine, ...pick(draft.machine, ownFields(draft, forms)) },
    machine_info_template,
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
    const given = givenBy(values, draft, forms);
    // Quick add only names the template: the machine has nothing of it yet.
    const isOnlyNamed = Object.keys(given).every((name) => isUnset(first.machine[name], name));
    return isOnlyNamed ? withMachine(back, given) : back;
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
  const next = withMachine(draft, { ...givenBy(values, draft, forms), ...known });
  return Object.keys(values).some((name) => name in known) ? next : { ...next, machine_info_template: id };
}
