import { intersection, isEmptyObject, isEqual, mapValues, omit, omitBy, pick, pickBy } from "es-toolkit";
import { isBlank } from "@/data/lenient";
import type { Fields, SystemTemplate, ThingCategory, ThingTemplate, ThingTemplateData } from "@/data/records";
import { byGroup, catalogueOf, keysOf, knownKeys, listCheckedParams } from "../../shared/catalogue";
import type { DeviceSetup, DeviceSystem, DeviceSystems } from "../../shared/configurations";
import { machineInfoDateFields, templateDataOf } from "../../shared/machine-info";
import { withChoice } from "../../shared/second-thoughts";
import {
  assignedKeys,
  goneSystems,
  newSystem,
  templateIdOf,
  unassignedKeys,
  withSystemGone,
  withSystems,
  withTemplate,
  withTemplateChoice,
} from "../../shared/systems";
import { type BasicFields, draftOf, type FetchedTemplate, machineTemplateOf, type ThingDraft } from "./draft";

export type Change = (draft: ThingDraft) => ThingDraft;

export const withFields = (draft: ThingDraft, fields: Partial<BasicFields>): ThingDraft => ({
  ...draft,
  fields: { ...draft.fields, ...fields },
});

export const withMachine = (draft: ThingDraft, values: Fields): ThingDraft => ({
  ...draft,
  machine: { ...draft.machine, ...values },
});

const noSetup: DeviceSetup = { systems: {}, selection: byGroup(() => []), settings: {} };

/** Nothing that was set up for the former type stays, until that is chosen again. */
export function withThingType(draft: ThingDraft, category?: ThingCategory): ThingDraft {
  const { thingType: former } = draft.fields;
  const formerTypes = former ? { ...draft.formerTypes, [former]: draft } : draft.formerTypes;
  const thingType = category?.id;
  const own = formerTypes?.[Number(thingType)] ?? { ...draftOf(), catalogue: catalogueOf(category) };
  const fields = { ...draft.fields, thingType, ...pick(own.fields, ["thingTemplate", "vendorName"]) };
  const kept = pick(draft, ["mode", "is_rental", "formerCustomers"]);
  return withPartner({ ...own, ...kept, fields, formerTypes }, draft.fields.vendorName);
}

/** Whatever a thing template has changed is changed back when the former one, or "Custom", is chosen again. */
export const withThingTemplate = (draft: ThingDraft, thingTemplate: string, choose: Change) =>
  withChoice(draft, "thing template", { from: draft.fields.thingTemplate, to: thingTemplate }, (now) =>
    choose(withFields(now, { thingTemplate })),
  );

/** By hand, a stored thing goes on from what it has: its device must not fall silent. A new one begins anew. */
export const resetData = (draft: ThingDraft, thingTemplate: string): ThingDraft =>
  withThingTemplate(draft, thingTemplate, (now) =>
    now.stored && thingTemplate === "custom" ? now : { ...now, ...noSetup, machine_info_template: "custom" },
  );

/**
 * Each partner has templates and a stock of its own. Who goes back to one finds a new thing as it was set up there, with
 * what was typed since.
 */
export function withPartner(draft: ThingDraft, vendorName?: number): ThingDraft {
  const { stored, fields, machine, systems, choices, formerPartners = [] } = draft;
  const next = withFields(draft, { vendorName });
  if (stored || vendorName === fields.vendorName) return next;
  const former = formerPartners.find((one) => one.fields.vendorName === vendorName);
  const isSetUp = choices || !isEmptyObject(systems);
  if (!former) return isSetUp ? { ...next, formerPartners: [...formerPartners, draft] } : next;
  const brought: Fields = { ...draft.sensorFormState, ...draft.filled?.values };
  const isTyped = (value: unknown, name: string) =>
    !isEqual(value, former.machine[name]) && !isEqual(value, brought[name]);
  return {
    ...former,
    ...pick(draft, ["mode", "is_rental", "station", "formerTypes", "formerCustomers"]),
    fields: { ...next.fields, thingTemplate: former.fields.thingTemplate },
    machine: { ...former.machine, ...pickBy(machine, isTyped) },
  };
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
  const isKept = (system: DeviceSystem) =>
    among(offered.systemTemplates, templateIdOf(system)) === templateIdOf(system);
  const thingTemplate = among(offered.thingTemplates, draft.fields.thingTemplate);
  const machine_info_template = among(offered.machineTemplates, draft.machine_info_template);
  const systems = pickBy(draft.systems, isKept) as DeviceSystems;
  const isSame =
    thingTemplate === draft.fields.thingTemplate && machine_info_template === draft.machine_info_template;
  if (isSame && Object.values(draft.systems).every(isKept)) return draft;
  const next = withFields(withSystems(draft, systems, draft.catalogue), { thingTemplate });
  // What the former partner offered must not come back.
  return { ...next, machine_info_template, choices: undefined };
}

/** A fuel sensor's template says what kind of sensor it is. */
export function setFuelSensorType(draft: ThingDraft, isSensor?: boolean, type?: string): ThingDraft {
  if (!type) return draft;
  const sensorFormState = {
    fuel_sensor_type: isSensor ? type : "",
    disable_fuel_sensor_type: Boolean(isSensor),
    show_calibration: type === "capacitive" || (Boolean(isSensor) && type === "pressure"),
  };
  return { ...withMachine(draft, { fuel_sensor_type: type }), sensorFormState };
}

/** The numbers of those that have gone stay theirs. */
function nextNumber({ systems, choices }: ThingDraft) {
  const gone = choices && [
    ...Object.keys((choices.start as ThingDraft).systems),
    ...choices.made.map(({ name }) => name),
  ];
  const taken = [...Object.keys(systems), ...(gone ?? [])].flatMap((name) => Number(name) || []);
  return String(Math.max(0, ...taken) + 1);
}

function withFurtherSystem(
  draft: ThingDraft,
  { id, details }: FetchedTemplate,
  number = nextNumber(draft),
): ThingDraft {
  const { catalogue } = draft;
  const system = newSystem(draft.fields.thingType);
  if (!details) {
    const custom = {
      ...system,
      assigned: unassignedKeys(draft.systems, catalogue),
      param_values: byGroup((group) => Object.fromEntries(keysOf(catalogue[group]).map((key) => [key, {}]))),
    };
    return { ...draft, systems: { ...draft.systems, [number]: custom } };
  }
  const systems = withTemplate({ ...draft.systems, [number]: system }, number, { id, details }, catalogue);
  const settings = mapValues({ ...details.param_settings }, (own, key) => ({
    ...draft.settings[key],
    ...own,
  }));
  const selection = knownKeys(catalogue, (group) => [
    ...draft.selection[group],
    ...systems[number]!.assigned[group],
  ]);
  const next = { ...draft, systems, selection, settings: { ...draft.settings, ...settings } };
  return setFuelSensorType(next, details.is_fuel_sensor, details.fuel_sensor_type);
}

/** What was read before and not recorded stays so, whichever system reads it now. */
function withFormerTicks(next: ThingDraft, before: ThingDraft): ThingDraft {
  const known = assignedKeys(before.systems, before.catalogue);
  const selection = byGroup((group) =>
    next.selection[group].filter(
      (key) => before.selection[group].includes(key) || !known[group].includes(key),
    ),
  );
  return { ...next, selection };
}

/** A device that recorded nothing gets all that its systems read. */
function withTicks(next: ThingDraft, before: ThingDraft): ThingDraft {
  const ticked = withFormerTicks(withSystems(next, next.systems, next.catalogue), before);
  return listCheckedParams(ticked.selection).length > 0 ? ticked : next;
}

const hasSystemOf = ({ systems }: ThingDraft, template: string) =>
  Object.values(systems).some((system) => templateIdOf(system) === template);

/** A system that went with something else comes back as one whose template is what was stored of it. */
function withFormerSystem(draft: ThingDraft, number: string, former: ThingDraft): ThingDraft {
  const system = former.systems[number];
  if (!system) return draft;
  const param_values = byGroup((group) => pick(system.param_values[group], system.assigned[group]));
  const template = { id: templateIdOf(system), details: { ...system, param_values } };
  const all = { ...draft.systems, [number]: system };
  const next = withSystems(draft, withTemplate(all, number, template, draft.catalogue), draft.catalogue);
  const selection = byGroup((group) =>
    intersection(next.selection[group], [...draft.selection[group], ...former.selection[group]]),
  );
  return { ...next, selection };
}

function withSystemOf(draft: ThingDraft, template: FetchedTemplate): ThingDraft {
  const { id } = template;
  if (hasSystemOf(draft, id)) return draft;
  const add = (number: string, change: Change) => (now: ThingDraft) =>
    withTemplateChoice(now, number, id, (one) => (hasSystemOf(one, id) ? one : change(one)));
  const gone = goneSystems(draft, id);
  const former = draft.choices?.start as ThingDraft;
  if (gone.length > 0)
    return gone.reduce(
      (now, number) => add(number, (one) => withFormerSystem(one, number, former))(now),
      draft,
    );
  const number = nextNumber(draft);
  return add(number, (now) => withTicks(withFurtherSystem(now, template, number), now))(draft);
}

/** One system for each template. Those whose template stays stay as they are, and one that is chosen again is as it was. */
export function withSystemTemplates(draft: ThingDraft, templates: readonly FetchedTemplate[]): ThingDraft {
  // The new ones come first: what they take over from those that go keeps its ticks.
  const { systems } = draft;
  return Object.keys(systems)
    .filter((number) => !templates.some(({ id }) => id === templateIdOf(systems[number]!)))
    .reduce(
      (now, number) => withSystemGone(now, number, draft.catalogue, templates),
      templates.reduce(withSystemOf, draft),
    );
}

/** The template of a fuel sensor that a system only names, and that has no system of its own yet. */
export function sensorTemplateOf({ systems }: ThingDraft, templates: readonly SystemTemplate[] = []) {
  const all = Object.values(systems);
  const sensor = all.map(({ system_config }) => Number(system_config["fuel_sensor_name"])).find(Boolean);
  const template = sensor
    ? templates.find(({ template_key }) => String(template_key) === String(sensor))
    : undefined;
  return all.some((system) => templateIdOf(system) === String(template?.id)) ? undefined : template;
}

/** The sensor's system takes the place of its name: on screen at once, in the record when the setup is changed. */
export function withSensorSystem(draft: ThingDraft, template: FetchedTemplate): ThingDraft {
  const systems = mapValues(draft.systems, (system) => ({
    ...system,
    system_config: omit(system.system_config, ["fuel_sensor_name"]),
  }));
  const next = withFormerTicks(withFurtherSystem({ ...draft, systems }, template), draft);
  // Its stored settings hold, too.
  const settings = mapValues(next.settings, (own, key) => ({ ...own, ...draft.settings[key] }));
  const shown = { systems: next.systems, selection: next.selection, settings };
  return {
    ...next,
    ...shown,
    machine: { ...next.machine, ...draft.machine },
    namedSensor: { template, shown },
  };
}

const serials = ["engine_sl_no", "genset_sl_no"];

/** Nobody's date may be stored as 0. */
const isUnset = (value: unknown, name: string) =>
  isBlank(value) || (machineInfoDateFields.includes(name) && Number(value) === 0);

/**
 * Lays a template's values over the machine's; what it doesn't name stays, and so do the serial
 * numbers and the dates that the machine has. What a template that was chosen before has filled gives way, unless it was changed since.
 */
export function withMachineInfo(draft: ThingDraft, id: string | undefined, values: Fields): ThingDraft {
  const { machine, filled } = draft;
  const own = {
    ...machine,
    ...pickBy({ ...filled?.before }, (_, name) => isEqual(machine[name], filled?.values[name])),
  };
  const dated = machineInfoDateFields.filter((name) => !isUnset(own[name], name));
  const given = omitBy(omit(values, [...serials, ...dated]), isBlank) as Fields;
  return {
    ...draft,
    machine: { ...own, ...given },
    machine_info_template: id,
    filled: { values: given, before: mapValues(given, (_, name) => own[name]) },
  };
}

/** The stored template, and "Custom", change no value: they give back what another template has filled. */
export function handleMachineInfoTemplateChange(
  draft: ThingDraft,
  id: string,
  templates: readonly ThingTemplate[],
): ThingDraft {
  const stored = machineTemplateOf(draft.stored);
  const template = templates.find((one) => String(one.id) === id);
  return withChoice(
    draft,
    "machine template",
    { from: draft.machine_info_template ?? "custom", to: id },
    (now) =>
      id === (stored ?? "custom")
        ? withMachineInfo(now, stored, {})
        : withMachineInfo(now, id, templateDataOf(template)),
  );
}

interface Described {
  data: ThingTemplateData;
  machineTemplates?: readonly ThingTemplate[];
  /** Nobody has chosen the template now: it comes with a first device, which changes nothing that is known of the machine. */
  fillsGaps?: boolean;
}

/** The machine that a thing template describes. */
export function withTemplateMachine(
  draft: ThingDraft,
  { data, machineTemplates = [], fillsGaps }: Described,
): ThingDraft {
  const { machine, sensorFormState, machine_info_template } = draft;
  const named = machineTemplates.find(({ id }) => Number(id) === Number(data.machine_info_template));
  const values = named ? templateDataOf(named) : data.machine_info;
  if (!values) return draft;
  const sensor = pick(machine, sensorFormState ? ["fuel_sensor_type"] : []);
  const id = String(named?.id ?? "custom");
  const known = omitBy(machine, isUnset);
  if (!fillsGaps) return withMachineInfo(draft, id, { ...values, ...sensor });
  const isOther = Object.keys(omit(values, Object.keys(sensor))).some((name) => name in known);
  return withMachineInfo(draft, isOther ? machine_info_template : id, { ...values, ...known });
}

interface Applied extends Described {
  systems: readonly FetchedTemplate[];
}

export function renderThingTemplate(draft: ThingDraft, { systems, ...described }: Applied): ThingDraft {
  let next = systems.length > 0 ? withSystemTemplates(draft, systems) : draft;
  const listed = knownKeys(draft.catalogue, (group) => described.data.parameters?.[group]);
  if (listCheckedParams(listed).length > 0) next = { ...next, selection: listed };
  if (Object.keys(next.systems).length > 0) next = withSystems(next, next.systems, draft.catalogue);
  return withTemplateMachine(next, described);
}
