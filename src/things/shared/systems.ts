import { mapValues, omit, pick } from "es-toolkit";
import { stationCategories } from "@/data/categories/kinds";
import type { SystemTemplateDetails } from "@/data/records";
import { byGroup, type Catalogue, keysOf, knownKeys } from "./catalogue";
import { type DeviceSetup, type DeviceSystem, type DeviceSystems, withStoredNames } from "./configurations";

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

const reading = (system: DeviceSystem, assigned: DeviceSystem["assigned"]): DeviceSystem => ({
  ...system,
  assigned,
  param_values: byGroup((group) => pick(system.param_values[group], assigned[group])),
});

/**
 * One system takes a template's protocol and parameters. What another system reads already, it
 * gets only with a priority above all others, and then the other one loses it.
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
  const held = assignedKeys(others, catalogue);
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
    param_values: byGroup((group) => param_values?.[group] ?? {}),
  };
  const left = ({ assigned }: DeviceSystem) =>
    byGroup((group) => assigned[group].filter((key) => !taken[group].includes(key)));
  return { ...mapValues(others, (other) => reading(other, left(other))), [number]: reading(system, taken) };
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
