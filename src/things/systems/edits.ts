import { difference, omit, pick, union } from "es-toolkit";
import type { Fields } from "@/data/records";
import { byGroup, type Catalogue, type Group } from "../shared/catalogue";
import { type DeviceSetup, type DeviceSystem, withStoredNames } from "../shared/configurations";
import { thingFormOptions } from "../shared/form-options";
import {
  assignedKeys,
  backToFirst,
  type FetchedTemplate,
  firstSystem,
  isOneRecord,
  newSystem,
  templateIdOf,
  templateSystem,
  ticksByHand,
  unassignedKeys,
  withoutSystems,
  withSystem,
  withSystems,
} from "../shared/systems";
import type { LoadedTemplate } from "./SystemSource";

const forms = ["system_config", "hardware_interface", "protocol_config"] as const;
export type SystemForm = (typeof forms)[number];

/** A device without systems has a first one, which reads whatever is ticked. It joins the setup with its first change. */
export const shownSystems = ({ systems, selection }: DeviceSetup, category: number | undefined) =>
  Object.keys(systems).length > 0 ? systems : { "1": { ...newSystem(category), assigned: selection } };

function inSystem(
  setup: DeviceSetup,
  number: string,
  change: (system: DeviceSystem) => Partial<DeviceSystem>,
): DeviceSetup {
  const system = setup.systems[number];
  return system
    ? { ...setup, systems: { ...setup.systems, [number]: { ...system, ...change(system) } } }
    : setup;
}

const protocolOf = ({ protocol_config }: DeviceSystem) => String(protocol_config["protocol"] ?? "");

/** In another protocol a system set up by hand finds its parameters nowhere yet, but for the stored one. */
function valuesIn(setup: DeviceSetup, number: string, next: DeviceSystem) {
  const system = setup.systems[number]!;
  if (protocolOf(next) === protocolOf(system) || templateIdOf(system) !== "custom")
    return system.param_values;
  const first = firstSystem(setup, number, "custom");
  return first && protocolOf(first) === protocolOf(next) ? first.param_values : byGroup(() => ({}));
}

export const withFormValues = (setup: DeviceSetup, number: string, form: SystemForm, values: Fields) =>
  inSystem(setup, number, (system) => {
    const next = { ...system, [form]: { ...system[form], ...values } };
    return { ...next, param_values: valuesIn(setup, number, next) };
  });

export const withParameterValues = (
  setup: DeviceSetup,
  number: string,
  group: Group,
  key: string,
  changed: Fields,
) =>
  inSystem(setup, number, ({ param_values }) => ({
    param_values: {
      ...param_values,
      [group]: { ...param_values[group], [key]: { ...param_values[group][key], ...changed } },
    },
  }));

export const withSettings = (setup: DeviceSetup, key: string, changed: Fields): DeviceSetup => ({
  ...setup,
  settings: { ...setup.settings, [key]: { ...setup.settings[key], ...changed } },
});

const sourceOf = (key: string) => thingFormOptions.derived_params[key];

/** A reading of the fuel sensor brings the fuel along. */
export function withParameters(
  setup: DeviceSetup,
  number: string,
  group: Group,
  keys: string[],
  catalogue: Catalogue,
) {
  const free = unassignedKeys(setup, catalogue)[group];
  const added = union(
    keys,
    keys.flatMap((key) => sourceOf(key) ?? []),
  ).filter((key) => free.includes(key));
  if (added.length === 0) return setup;
  const { systems } = inSystem(setup, number, ({ assigned }) => ({
    assigned: { ...assigned, [group]: [...assigned[group], ...added] },
  }));
  return withSystems(setup, systems, catalogue);
}

/** The last reading of the fuel sensor takes the fuel with it. Where each was read is kept, for whoever adds it again. */
export function withoutParameter(
  setup: DeviceSetup,
  number: string,
  group: Group,
  key: string,
  catalogue: Catalogue,
) {
  const { systems } = inSystem(setup, number, ({ assigned }) => {
    const source = sourceOf(key);
    const isNeeded = assigned[group].some((other) => other !== key && sourceOf(other) === source);
    const leaving = source && !isNeeded ? [key, source] : [key];
    return { assigned: { ...assigned, [group]: difference(assigned[group], leaving) } };
  });
  return withSystems(setup, systems, catalogue);
}

/** The last one stays. */
export const withoutSystem = (
  setup: DeviceSetup,
  number: string,
  catalogue: Catalogue,
  templates?: readonly FetchedTemplate[],
) =>
  Object.keys(setup.systems).length > 1
    ? backToFirst(setup, withoutSystems(setup, [number], catalogue, templates))
    : setup;

/** The system starts anew by hand: only its interval stays. */
export function asCustom(setup: DeviceSetup, number: string, catalogue: Catalogue) {
  const system = setup.systems[number];
  if (!system) return setup;
  const system_config = { ...system.system_config, template_id: "custom" };
  const custom = { ...system, ...newSystem(undefined), system_config };
  const next = withSystem(setup, number, custom, catalogue);
  return backToFirst(setup, { ...next, selection: ticksByHand(setup, next.systems, catalogue) });
}

/** The system takes the template's protocol and, by priority, its parameters. All that is read then is recorded. */
export function withTemplateParameters(
  setup: DeviceSetup,
  number: string,
  template: FetchedTemplate,
  catalogue: Catalogue,
) {
  const system = setup.systems[number];
  if (!system) return setup;
  const next = withSystem(setup, number, templateSystem(system, template, catalogue), catalogue);
  return backToFirst(setup, { ...next, selection: assignedKeys(next.systems, catalogue) });
}

/** The three forms as a template fills them. */
export function formsOfTemplate({ id, details, key }: LoadedTemplate): Pick<DeviceSystem, SystemForm> {
  const [, systemMake = "", systemModel = ""] = key.split("_");
  const interval = pick(withStoredNames(details.system_config), ["sampling_interval"]);
  return {
    system_config: { ...interval, template_id: id, systemMake, systemModel },
    hardware_interface: withStoredNames(details.hardware_interface),
    protocol_config: withStoredNames(details.protocol_config),
  };
}

/** The stored template's forms are as stored. By hand, they go on from what they show; else the template fills them. */
export const withTemplateForms = (setup: DeviceSetup, number: string, template?: LoadedTemplate) =>
  inSystem(setup, number, (system) => {
    const id = template?.id ?? "custom";
    const isGone = (one: DeviceSystem) => !Object.values(setup.systems).some((now) => isOneRecord(now, one));
    // A system keeps its place in the record. A new one takes that of a stored one that was taken out.
    const first = Object.values(setup.first?.systems ?? {})
      .filter((one) => templateIdOf(one) === id)
      .find((one) => (system.stored ? isOneRecord(one, system) : isGone(one)));
    if (first) return system.stored ? pick(first, forms) : first;
    if (!template) return { system_config: { ...system.system_config, template_id: id } };
    const filled = formsOfTemplate(template);
    // The fuel sensor was that of the former template.
    const kept = omit(system.system_config, ["fuel_sensor_name"]);
    return { ...filled, system_config: { ...kept, ...filled.system_config } };
  });
