import { difference, isPlainObject, omit, pick, union } from "es-toolkit";
import type { Fields } from "@/data/records";
import { byGroup, type Catalogue, type Group, listCheckedParams } from "../shared/catalogue";
import { type DeviceSetup, type DeviceSystem, withStoredNames } from "../shared/configurations";
import { thingFormOptions } from "../shared/form-options";
import { withChoice } from "../shared/second-thoughts";
import {
  newSystem,
  templateIdOf,
  unassignedKeys,
  withSystemGone,
  withSystems,
  withTemplate,
} from "../shared/systems";
import type { LoadedTemplate } from "./SystemSource";

export type SystemForm = "system_config" | "hardware_interface" | "protocol_config";

/** A device without systems shows a first one, which joins the setup with its first change. */
export const shownSystems = ({ systems }: DeviceSetup, category: number | undefined) =>
  Object.keys(systems).length > 0 ? systems : { "1": newSystem(category) };

export const nextNumber = (systems: object) => String(Math.max(0, ...Object.keys(systems).map(Number)) + 1);

function withSystem(
  setup: DeviceSetup,
  number: string,
  change: (system: DeviceSystem) => Partial<DeviceSystem>,
) {
  const system = setup.systems[number];
  return system
    ? { ...setup, systems: { ...setup.systems, [number]: { ...system, ...change(system) } } }
    : setup;
}

/** What was read in one protocol means nothing in another. A template's system keeps its values. */
export function withFormValues(setup: DeviceSetup, number: string, form: SystemForm, changed: Fields) {
  const change = (now: DeviceSetup, more: Partial<DeviceSystem> = {}) =>
    withSystem(now, number, (system) => ({ [form]: { ...system[form], ...changed }, ...more }));
  const system = setup.systems[number];
  const [from, to] = [system?.protocol_config, changed].map((one) => String(one?.["protocol"] ?? ""));
  if (!system || !("protocol" in changed) || from === to || templateIdOf(system) !== "custom")
    return change(setup);
  return withChoice(setup, `protocol ${number}`, { from: from!, to: to! }, (now) =>
    change(now, { param_values: byGroup(() => ({})) }),
  );
}

export const withParameterValues = (
  setup: DeviceSetup,
  number: string,
  group: Group,
  key: string,
  changed: Fields,
) =>
  withSystem(setup, number, ({ param_values }) => ({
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
  const free = unassignedKeys(setup.systems, catalogue)[group];
  const added = union(
    keys,
    keys.flatMap((key) => sourceOf(key) ?? []),
  ).filter((key) => free.includes(key));
  if (added.length === 0) return setup;
  const { systems } = withSystem(setup, number, ({ assigned }) => ({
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
  const { systems } = withSystem(setup, number, ({ assigned }) => {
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
  templates?: readonly LoadedTemplate[],
) => (Object.keys(setup.systems).length > 1 ? withSystemGone(setup, number, catalogue, templates) : setup);

/** The system starts anew by hand: only its interval stays. */
export function asCustom(setup: DeviceSetup, number: string, catalogue: Catalogue) {
  const { systems } = withSystem(setup, number, ({ system_config }) => ({
    ...newSystem(undefined),
    system_config: { ...system_config, template_id: "custom" },
  }));
  return withSystems(setup, systems, catalogue);
}

/** The system takes the template's protocol and, by priority, its parameters with their settings. */
export function withTemplateParameters(
  setup: DeviceSetup,
  number: string,
  template: LoadedTemplate,
  catalogue: Catalogue,
) {
  if (!setup.systems[number]) return setup;
  const { param_settings } = template.details;
  const settings = isPlainObject(param_settings) ? { ...setup.settings, ...param_settings } : setup.settings;
  const systems = withTemplate(setup.systems, number, template, catalogue);
  const next = withSystems({ ...setup, settings }, systems, catalogue);
  // A device that recorded nothing gets all that the template reads.
  return listCheckedParams(next.selection).length > 0
    ? next
    : { ...next, selection: systems[number]!.assigned };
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

/** The fuel sensor was that of the former template. */
export const withTemplateForms = (setup: DeviceSetup, number: string, template: LoadedTemplate) =>
  withSystem(setup, number, ({ system_config }) => {
    const forms = formsOfTemplate(template);
    return {
      ...forms,
      system_config: { ...omit(system_config, ["fuel_sensor_name"]), ...forms.system_config },
    };
  });
