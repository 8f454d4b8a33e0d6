import { mapValues, omit, omitBy, pick } from "es-toolkit";
import type { SystemTemplate, SystemTemplateDetails, ThingCategory } from "@/data/records";
import { byGroup, type Catalogue, keysOf, knownKeys, listCheckedParams } from "../../shared/catalogue";
import {
  assignedKeys,
  backToFirst,
  checkPollutionApplication,
  type FetchedTemplate,
  firstSystem,
  isAsFirst,
  isBackToFirst,
  newSystem,
  nextNumber,
  templateIdOf,
  templateSystem,
  ticksByHand,
  withoutSystems,
  withSystem,
  withSystems,
} from "../../shared/systems";
import type { SetupChange } from "../../systems/editor-props";
import type { MachineForms } from "../machine-forms";
import { type BasicFields, draftOf, type ThingDraft } from "./draft";
import { type Described, withFirstMachine, withMachine, withTemplateMachine } from "./machine";

/**
 * What a choice does to the rest of the draft depends on nothing but the draft. That of a stored thing holds the one
 * that the form began with (`first`): whoever goes back to what was chosen there gets what stood there.
 */
export type Change = (draft: ThingDraft) => ThingDraft;

export const withFields = (draft: ThingDraft, fields: Partial<BasicFields>): ThingDraft => ({
  ...draft,
  fields: { ...draft.fields, ...fields },
});

/** Another type has parameters, templates and forms of its own: of what was set up only the device stays. */
export function withThingType(draft: ThingDraft, category?: ThingCategory): ThingDraft {
  const kept = pick(draft, ["mode", "is_rental", "device", "is_gps_available"]);
  const fields = { ...draft.fields, thingType: category?.id, thingTemplate: "custom" };
  return { ...draftOf(undefined, category), ...kept, fields };
}

/** Unknown where it could not be loaded. */
type Offered = readonly { id: number }[] | undefined;

/** With another customer may come another partner: a new thing keeps only the templates that this one offers. */
export function withOfferedTemplates(
  draft: ThingDraft,
  offered: { thingTemplates?: Offered; machineTemplates?: Offered; systemTemplates?: Offered },
): ThingDraft {
  if (draft.stored) return draft;
  const among = (templates: Offered, id = "custom") =>
    !templates || templates.some((template) => String(template.id) === id) ? id : "custom";
  const gone = Object.entries(draft.systems).flatMap(([number, system]) =>
    among(offered.systemTemplates, templateIdOf(system)) === templateIdOf(system) ? [] : number,
  );
  const next = gone.length > 0 ? withoutGoneSensor(withoutSystems(draft, gone, draft.catalogue)) : draft;
  return {
    ...withFields(next, { thingTemplate: among(offered.thingTemplates, draft.fields.thingTemplate) }),
    machine_info_template: among(offered.machineTemplates, draft.machine_info_template),
  };
}

/** A fuel sensor's template says what kind of sensor it is. */
export function setFuelSensorType(draft: ThingDraft, { id, details = {} }: FetchedTemplate): ThingDraft {
  const { is_fuel_sensor: isSensor, fuel_sensor_type: type } = details;
  if (!type) return draft;
  const sensorFormState = {
    template_id: id,
    fuel_sensor_type: isSensor ? type : "",
    disable_fuel_sensor_type: Boolean(isSensor),
    show_calibration: type === "capacitive" || (Boolean(isSensor) && type === "pressure"),
  };
  return { ...withMachine(draft, { fuel_sensor_type: type }), sensorFormState };
}

const withFirstSensor = (draft: ThingDraft, { machine, sensorFormState }: ThingDraft): ThingDraft => ({
  ...withMachine(draft, { fuel_sensor_type: machine["fuel_sensor_type"] }),
  sensorFormState,
});

/** With its template goes what a fuel sensor has said of itself, or its kind would stay locked. */
function withoutGoneSensor(draft: ThingDraft): ThingDraft {
  const { template_id, disable_fuel_sensor_type: isLocked } = draft.sensorFormState ?? {};
  if (!isLocked || Object.values(draft.systems).some((one) => templateIdOf(one) === template_id))
    return draft;
  return { ...withFirstSensor(draft, draft.first ?? draftOf()), sensorFormState: undefined };
}

/** Every change of a device's systems passes here: with the setup that the form began with comes its kind of fuel sensor. */
export function withSetup(draft: ThingDraft, change: SetupChange): ThingDraft {
  const next = change(draft) as ThingDraft;
  return isBackToFirst(draft, next) ? withFirstSensor(next, draft.first!) : withoutGoneSensor(next);
}

/** What is set up by hand may read everything. */
const readingAll = (catalogue: Catalogue): SystemTemplateDetails => ({
  param_values: byGroup((group) => Object.fromEntries(keysOf(catalogue[group]).map((key) => [key, {}]))),
});

/** A template that the device's systems lack gets a system of its own. */
function withFurtherSystem(draft: ThingDraft, template: FetchedTemplate): ThingDraft {
  const { catalogue, fields, systems } = draft;
  const { id, details = readingAll(catalogue) } = template;
  const blank = newSystem(fields.thingType, checkPollutionApplication(fields.thingType));
  const system = templateSystem(blank, { id, details }, catalogue);
  const next = setFuelSensorType(withSystem(draft, nextNumber(systems), system, catalogue), { id, details });
  // Several that are stored may go by one template.
  return firstSystem(next, "", id) ? withFurtherSystem(next, template) : next;
}

/**
 * One system for each template. Those whose template stays stay as they are. Beside a system that is set up by hand
 * the ticks are the user's. With a new template, or once that system goes, all that is read is recorded.
 */
export const withSystemTemplates = (draft: ThingDraft, templates: readonly FetchedTemplate[]): ThingDraft =>
  withSetup(draft, () => {
    const { systems, catalogue } = draft;
    const ids = templates.map(({ id }) => id);
    const present = Object.values(systems).map(templateIdOf);
    const gone = Object.keys(systems).filter((number) => !ids.includes(templateIdOf(systems[number]!)));
    const added = templates.filter(({ id }) => !present.includes(id));
    const next = added.reduce(withFurtherSystem, withoutSystems(draft, gone, catalogue, templates));
    const isByHand = ids.includes("custom");
    const staysByHand = isByHand === present.includes("custom");
    if (added.length === 0 && (staysByHand || isAsFirst(next))) return backToFirst(draft, next);
    const ticks = isByHand
      ? ticksByHand(draft, next.systems, catalogue)
      : assignedKeys(next.systems, catalogue);
    return backToFirst(draft, { ...next, selection: ticks });
  });

/**
 * The template of a fuel sensor that a system only names, and that has no system of its own yet. None beside a system
 * that is set up by hand: the template would take over what that one reads, and lose where it finds it.
 */
export function sensorTemplateOf({ systems }: ThingDraft, templates: readonly SystemTemplate[] = []) {
  const all = Object.values(systems);
  const sensor = all.map(({ system_config }) => Number(system_config["fuel_sensor_name"])).find(Boolean);
  const template = sensor
    ? templates.find(({ template_key }) => String(template_key) === String(sensor))
    : undefined;
  const present = all.map(templateIdOf);
  return present.includes("custom") || present.includes(String(template?.id)) ? undefined : template;
}

/** The sensor's system takes the place of its name: on screen at once, in the record when the setup is changed. */
export function withSensorSystem(draft: ThingDraft, template: FetchedTemplate): ThingDraft {
  const named = mapValues(draft.systems, (system) => ({
    ...system,
    system_config: omit(system.system_config, ["fuel_sensor_name"]),
  }));
  const next = withFurtherSystem({ ...draft, systems: named }, template);
  // Its stored settings hold, too.
  const settings = mapValues(next.settings, (own, key) => ({ ...own, ...draft.settings[key] }));
  const number = nextNumber(named);
  const systems = { ...next.systems, [number]: { ...next.systems[number]!, param_settings: settings } };
  const machine = { ...next.machine, ...draft.machine };
  return { ...next, systems, settings, machine, namedSensor: template };
}

/** All that a thing template stands for. */
export function renderThingTemplate(
  draft: ThingDraft,
  { systems, ...described }: Described & { systems: readonly FetchedTemplate[] },
): ThingDraft {
  let next = systems.length > 0 ? withSystemTemplates(draft, systems) : draft;
  const listed = knownKeys(draft.catalogue, (group) => described.data.parameters?.[group]);
  if (listCheckedParams(listed).length > 0) next = { ...next, selection: listed };
  if (Object.keys(next.systems).length > 0) next = withSystems(next, next.systems, draft.catalogue);
  return withTemplateMachine(next, described);
}

/**
 * A thing template is chosen that needs no device: whoever goes back to the stored one gets what is stored. By hand, a
 * stored thing goes on from what it has, as its device must not fall silent. Else the setup comes with the device.
 */
export function resetData(draft: ThingDraft, thingTemplate: string, forms: MachineForms = {}): ThingDraft {
  const { first } = draft;
  const next = withFields(draft, { thingTemplate });
  if (first?.fields.thingTemplate === thingTemplate) {
    const setup = pick(first, ["systems", "selection", "settings"]);
    return withFirstSensor(withFirstMachine({ ...next, ...setup }, first, forms), first);
  }
  if (first && thingTemplate === "custom") return next;
  const noSetup = { systems: {}, selection: byGroup(() => []), settings: {} };
  if (thingTemplate === "custom")
    return withoutGoneSensor({ ...next, ...noSetup, machine_info_template: "custom" });
  // A machine's template that was chosen by hand stays. What a new thing's former template has given to the machine
  // would pass for typed when the next device comes.
  const isPicked = Object.keys(draft.systems).length === 0 && draft.machine_info_template !== "custom";
  if (first || isPicked) return withoutGoneSensor({ ...next, ...noSetup });
  const machine = omitBy(draft.machine, (value, name) => value === draft.fromTemplate?.[name]);
  return withoutGoneSensor({ ...next, ...noSetup, machine, machine_info_template: "custom" });
}
