import { countBy, difference, isEqual, mapValues, omit, omitBy, pick, sortBy } from "es-toolkit";
import { stationCategories } from "@/data/categories/kinds";
import type { SystemTemplateDetails } from "@/data/records";
import { byGroup, type Catalogue, type Group, keysOf, knownKeys, listCheckedParams } from "./catalogue";
import {
  type DeviceSetup,
  type DeviceSystem,
  type DeviceSystems,
  isFurther,
  withStoredNames,
} from "./configurations";

/** Stations stand under this category, too; it has no pages. */
const OTHER_STATION = 1;
const stations: unknown[] = [OTHER_STATION, ...stationCategories];

export const checkPollutionApplication = (category: number | undefined) => stations.includes(category);

/** A system template with what was fetched of it; "custom" has no details. */
export interface FetchedTemplate {
  id: string;
  details?: SystemTemplateDetails;
}

/** Stations are read more often, those of `OTHER_STATION` only by a template. */
export const newSystem = (
  category: number | undefined,
  isStation = stationCategories.includes(Number(category)),
): DeviceSystem => ({
  priority: 0,
  system_config: {
    template_id: "custom",
    sampling_interval: isStation ? 45 : 60,
  },
  hardware_interface: {},
  protocol_config: {},
  assigned: byGroup(() => []),
  param_values: byGroup(() => ({})),
  param_settings: {},
});

export const nextNumber = (systems: DeviceSystems) =>
  String(Math.max(0, ...Object.keys(systems).map(Number)) + 1);

export const templateIdOf = ({ system_config }: DeviceSystem) =>
  String(system_config["template_id"] || "custom");

/** The system as a template has it: it asks for all parameters that the template reads. */
export function templateSystem(
  before: DeviceSystem,
  { id, details = {} }: FetchedTemplate,
  catalogue: Catalogue,
): DeviceSystem {
  const { param_values, param_settings } = details;
  const protocol = withStoredNames(details.protocol_config);
  return {
    ...before,
    priority: Number(details.priority) || 0,
    system_config: { ...before.system_config, template_id: id },
    protocol_config: protocol["protocol"] ? protocol : before.protocol_config,
    assigned: knownKeys(catalogue, (group) => Object.keys(param_values?.[group] ?? {})),
    param_values: byGroup((group) => ({ ...param_values?.[group] })),
    param_settings: { ...param_settings },
  };
}

/** The keys that any of the systems reads. */
export const assignedKeys = (systems: DeviceSystems, catalogue: Catalogue) =>
  knownKeys(catalogue, (group) => Object.values(systems).flatMap(({ assigned }) => assigned[group]));

/** The keys that none of them reads. Who has set a device up by hand without its "location" isn't offered that. */
export function unassignedKeys({ systems, first }: DeviceSetup, catalogue: Catalogue) {
  const held = assignedKeys(systems, catalogue);
  const [stored] = Object.values(first?.systems ?? {});
  const isByHand = stored !== undefined && templateIdOf(stored) === "custom";
  const isLeftOut = isByHand && !assignedKeys(first!.systems, catalogue).general.includes("location");
  const refused = isLeftOut ? ["location"] : [];
  return byGroup((group) => difference(keysOf(catalogue[group]), [...held[group], ...refused]));
}

/** Whether both were read from the same record. */
export const isOneRecord = (one: DeviceSystem, other: DeviceSystem) =>
  one.stored === other.stored && one.record === other.record;

const isSame = (one: DeviceSystem, other: DeviceSystem) =>
  isOneRecord(one, other) && templateIdOf(one) === templateIdOf(other);

/**
 * The setup with other systems. What they read anew is ticked, what was unticked before stays so, and what another
 * system reads now has the factor, offset and limits that are known there.
 */
export function withSystems<Setup extends DeviceSetup>(
  setup: Setup,
  systems: DeviceSystems,
  catalogue: Catalogue,
): Setup {
  const [before, read] = [setup.systems, systems].map((all) => assignedKeys(all, catalogue));
  const selection = byGroup((group) =>
    read![group].filter((key) => setup.selection[group].includes(key) || !before![group].includes(key)),
  );
  const wasRead = listCheckedParams(before!);
  const taken = Object.entries(systems).map(([number, system]) => {
    const former = setup.systems[number];
    const isKept = former && templateIdOf(former) === templateIdOf(system);
    const own = isKept ? listCheckedParams(former.assigned) : undefined;
    const isTaken = (key: string) => !own || (wasRead.includes(key) && !own.includes(key));
    return pick(system.param_settings, listCheckedParams(system.assigned).filter(isTaken));
  });
  return { ...setup, systems, selection, settings: Object.assign({}, setup.settings, ...taken) };
}

/** Beside a system that is set up by hand the ticks are the user's. What is read again is recorded as at first. */
export function ticksByHand(
  { systems, selection, first }: DeviceSetup,
  next: DeviceSystems,
  catalogue: Catalogue,
) {
  const [before, read] = [systems, next].map((all) => assignedKeys(all, catalogue));
  const isAgain = (group: Group, key: string) =>
    !before![group].includes(key) && first?.selection[group].includes(key);
  return byGroup((group) =>
    read![group].filter((key) => selection[group].includes(key) || isAgain(group, key)),
  );
}

/**
 * What no system reads any more goes to one that knows how: to one that has given it up before, and
 * to one of the same configuration only when there is no other.
 */
function withHeirs(before: DeviceSystems, after: DeviceSystems, catalogue: Catalogue): DeviceSystems {
  const wanted = assignedKeys(before, catalogue);
  const heirs = sortBy(Object.entries(after), [([, one]) => isFurther(one), ([, one]) => -one.priority]);
  return heirs.reduce((systems, [number, system]) => {
    const held = assignedKeys(systems, catalogue);
    const assigned = byGroup((group) => [
      ...system.assigned[group],
      ...wanted[group].filter((key) => key in system.param_values[group] && !held[group].includes(key)),
    ]);
    return { ...systems, [number]: { ...system, assigned } };
  }, after);
}

/** A system of this template that the form began with, and that the others lack. */
export const firstSystem = ({ first, systems }: DeviceSetup, number: string, template: string) =>
  Object.values(first?.systems ?? {}).find(
    (one) =>
      templateIdOf(one) === template &&
      !Object.entries(systems).some(([other, system]) => other !== number && isSame(system, one)),
  );

/**
 * One system is chosen anew, and gets the parameters that it asks for. What another system reads already, it
 * gets only with a priority above all others, and then the other one gives it up. One that the form began with is as it was.
 */
export function withSystem<Setup extends DeviceSetup>(
  setup: Setup,
  number: string,
  chosen: DeviceSystem,
  catalogue: Catalogue,
): Setup {
  const system = firstSystem(setup, number, templateIdOf(chosen)) ?? chosen;
  const others = omit(setup.systems, [number]) as DeviceSystems;
  const wins = Object.values(others).every(({ priority }) => system.priority > priority);
  // Nobody knows whether a further system reads what stands with it.
  const held = assignedKeys(omitBy(others, isFurther) as DeviceSystems, catalogue);
  const assigned = byGroup((group) =>
    system.assigned[group].filter((key) => wins || !held[group].includes(key)),
  );
  const left = mapValues(others, (other) => ({
    // Its record may stand for another template meanwhile.
    ...(system.stored && isOneRecord(other, system) ? omit(other, ["stored", "record"]) : other),
    assigned: byGroup((group) => other.assigned[group].filter((key) => !assigned[group].includes(key))),
  }));
  const systems = withHeirs(setup.systems, { ...left, [number]: { ...system, assigned } }, catalogue);
  return withSystems(setup, systems, catalogue);
}

/** Systems go. What they have read goes to those that know how by what they had before, or by their `templates`. */
export function withoutSystems<Setup extends DeviceSetup>(
  setup: Setup,
  numbers: readonly string[],
  catalogue: Catalogue,
  templates: readonly FetchedTemplate[] = [],
): Setup {
  const read = listCheckedParams(assignedKeys(pick(setup.systems, numbers), catalogue));
  const left = mapValues(omit(setup.systems, numbers) as DeviceSystems, (system) => {
    const known = templates.find(({ id }) => id === templateIdOf(system))?.details;
    return {
      ...system,
      param_values: byGroup((group) => ({
        ...pick({ ...known?.param_values?.[group] }, read),
        ...system.param_values[group],
      })),
      param_settings: { ...pick({ ...known?.param_settings }, read), ...system.param_settings },
    };
  });
  return withSystems(setup, withHeirs(setup.systems, left, catalogue), catalogue);
}

/** It was only added: it reads nothing yet. */
const isBlank = (system: DeviceSystem) =>
  !system.stored && templateIdOf(system) === "custom" && listCheckedParams(system.assigned).length === 0;

const templatesOf = (systems: DeviceSystems) =>
  countBy(
    Object.values(systems).filter((system) => !isBlank(system)),
    templateIdOf,
  );

/** Whether the systems go by the templates that the form began with. */
export const isAsFirst = ({ systems, first }: DeviceSetup) =>
  first !== undefined && isEqual(templatesOf(systems), templatesOf(first.systems));

/** Whether they do so again. */
export const isBackToFirst = (before: DeviceSetup, next: DeviceSetup) =>
  !isAsFirst(before) && isAsFirst(next);

/** Whoever goes back to those templates gets the setup that the form began with. */
export function backToFirst<Setup extends DeviceSetup>(before: Setup, next: Setup): Setup {
  const { first } = next;
  if (!first || !isBackToFirst(before, next)) return next;
  const systems = Object.values(next.systems)
    .filter(isBlank)
    .reduce((all, blank) => ({ ...all, [nextNumber(all)]: blank }), first.systems);
  return { ...next, systems, selection: first.selection, settings: first.settings };
}
