import { mapValues, omit, omitBy, pick, sortBy, uniq } from "es-toolkit";
import { stationCategories } from "@/data/categories/kinds";
import type { SystemTemplateDetails } from "@/data/records";
import { byGroup, type Catalogue, keysOf, knownKeys } from "./catalogue";
import {
  type DeviceSetup,
  type DeviceSystem,
  type DeviceSystems,
  isFurther,
  withStoredNames,
} from "./configurations";
import { withChoice } from "./second-thoughts";

/** Stations stand under this category, too; it has no pages. */
const OTHER_STATION = 1;
const stations: unknown[] = [OTHER_STATION, ...stationCategories];

export const checkPollutionApplication = (category: number | undefined) => stations.includes(category);

export const newSystem = (category: number | undefined): DeviceSystem => ({
  priority: 0,
  system_config: { template_id: "custom", sampling_interval: checkPollutionApplication(category) ? 45 : 60 },
  hardware_interface: {},
  protocol_config: {},
  assigned: byGroup(() => []),
  param_values: byGroup(() => ({})),
});

export const templateIdOf = ({ system_config }: DeviceSystem) =>
  String(system_config["template_id"] || "custom");

/** The keys that any of the systems reads. */
export const assignedKeys = (systems: DeviceSystems, catalogue: Catalogue) =>
  knownKeys(catalogue, (group) => Object.values(systems).flatMap(({ assigned }) => assigned[group]));

/** The keys that none of them reads. */
export function unassignedKeys(systems: DeviceSystems, catalogue: Catalogue) {
  const held = assignedKeys(systems, catalogue);
  return byGroup((group) => keysOf(catalogue[group]).filter((key) => !held[group].includes(key)));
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

/**
 * One system takes a template's protocol and parameters. What another system reads already, it
 * gets only with a priority above all others, and then the other one gives it up.
 */
export function withTemplate(
  systems: DeviceSystems,
  number: string,
  template: { id: string | number; details: SystemTemplateDetails },
  catalogue: Catalogue,
): DeviceSystems {
  const { param_values, protocol_config } = template.details;
  const others: DeviceSystems = omit(systems, [number]) as DeviceSystems;
  const priority = Number(template.details.priority) || 0;
  const wins = Object.values(others).every((other) => priority > other.priority);
  // Nobody knows whether a further system reads what stands with it.
  const held = assignedKeys(omitBy(others, isFurther) as DeviceSystems, catalogue);
  const taken = knownKeys(catalogue, (group) =>
    Object.keys(param_values?.[group] ?? {}).filter((key) => wins || !held[group].includes(key)),
  );
  const before = systems[number] ?? newSystem(undefined);
  const protocol = withStoredNames(protocol_config);
  const system = {
    ...before,
    priority,
    system_config: { ...before.system_config, template_id: String(template.id) },
    protocol_config: protocol["protocol"] ? protocol : before.protocol_config,
    assigned: taken,
    param_values: byGroup((group) => param_values?.[group] ?? {}),
  };
  const left = ({ assigned }: DeviceSystem) =>
    byGroup((group) => assigned[group].filter((key) => !taken[group].includes(key)));
  const next = { ...mapValues(others, (other) => ({ ...other, assigned: left(other) })), [number]: system };
  return withHeirs(systems, next, catalogue);
}

/** The selection follows the systems: what they read anew is ticked, and what was unticked before stays so. */
export function withSystems<Setup extends DeviceSetup>(
  setup: Setup,
  systems: DeviceSystems,
  catalogue: Catalogue,
): Setup {
  const [before, read] = [setup.systems, systems].map((all) => assignedKeys(all, catalogue));
  const selection = byGroup((group) =>
    read![group].filter((key) => setup.selection[group].includes(key) || !before![group].includes(key)),
  );
  return { ...setup, systems, selection };
}

const NO_SYSTEM = "";

/** Whatever a template has changed is changed back when the former one is chosen again. */
export function withTemplateChoice<Setup extends DeviceSetup>(
  setup: Setup,
  number: string,
  template: string,
  choose: (setup: Setup) => Setup,
): Setup {
  const system = setup.systems[number];
  const from = system ? templateIdOf(system) : NO_SYSTEM;
  // One that was only added may not be there yet where the choices are made again.
  const started = (now: Setup): Setup =>
    system && !(number in now.systems) ? { ...now, systems: { ...now.systems, [number]: system } } : now;
  return withChoice(setup, number, { from, to: template }, (now) => choose(started(now)));
}

/** The numbers of systems that have gone with this template: choosing it again brings them back. */
export function goneSystems({ systems, choices }: DeviceSetup, template: string) {
  if (!choices) return [];
  const stored = Object.entries((choices.start as DeviceSetup).systems);
  const known = [
    ...stored.map(([name, system]) => ({ name, from: templateIdOf(system) })),
    ...choices.made.filter(({ name }) => Number(name) > 0),
  ];
  return uniq(known.flatMap(({ name, from }) => (from === template && !(name in systems) ? name : [])));
}

/** What it has read goes to those that read it otherwise, by what they had before or by their `templates`. */
export const withSystemGone = <Setup extends DeviceSetup>(
  setup: Setup,
  number: string,
  catalogue: Catalogue,
  templates: readonly { id: string; details?: SystemTemplateDetails }[] = [],
): Setup =>
  withTemplateChoice(setup, number, NO_SYSTEM, (now) => {
    const read = now.systems[number]?.assigned;
    const left = mapValues(omit(now.systems, [number]) as DeviceSystems, (system) => {
      const known = templates.find(({ id }) => id === templateIdOf(system))?.details?.param_values;
      const param_values = byGroup((group) => ({
        ...pick(known?.[group] ?? {}, read?.[group] ?? []),
        ...system.param_values[group],
      }));
      return known ? { ...system, param_values } : system;
    });
    return withSystems(now, withHeirs(now.systems, left, catalogue), catalogue);
  });
