import { listOf } from "@/data/lenient";
import type { KeyedName, ProductionComponent, ProductionOptions, ProductionType } from "@/data/records";
import { byKind, itemKinds, type Kind } from "./kinds";

/** The sensor types that a composite item's configuration calls by a name instead of their id. */
const staticSensors = [
  ["Alpha Sense", "alphasense"],
  ["O2", "o2"],
  ["Spec Sense", "spec"],
  ["Dust Sensor", "dust"],
  ["EC Sense", "ec"],
] as const;

const GAS_SENSOR = 1;
const gasSets = new Map([
  ["NO2, CO, O3, SO2", ["no2", "co", "o3", "so2"]],
  ["NO, NO2, CO, SO2", ["no", "no2", "co", "so2"]],
  ["NO2, CO, SO2", ["no2", "co", "so2"]],
]);

/** The sets of gases that a sensor of this type can measure, each with the keys of its gases. */
export const gasSetsOf = (type_id: number | undefined): ReadonlyMap<string, string[]> =>
  type_id === GAS_SENSOR ? gasSets : new Map();

export const calibrationColumns = ["auxzero", "wezero", "sensitivity"] as const;

export interface ProductionLookups {
  types: Record<Kind, ReadonlyMap<number, ProductionType>>;
  client_list: ProductionOptions["client_list"];
  sim_card_list: string[];
  sensor_id_key: ReadonlyMap<number, string>;
  alphasense_id?: number;
  o2_id?: number;
  /** Names by key: of the gases, of their calibration values, and of all components and sensor slots. */
  gasNames: ReadonlyMap<string, string>;
  columnNames: ReadonlyMap<string, string>;
  componentNames: ReadonlyMap<string, string>;
}

const namesOf = (entries: KeyedName[]) => new Map(entries.map(({ key, name }) => [key, name]));

/** A composite item type's lists of components and sensor slots, by their keys. */
export const componentListsOf = ({ config }: ProductionType) =>
  Object.entries(config).flatMap(([key, list]) =>
    key !== "circuit_types" && Array.isArray(list) ? [{ key, list: listOf<ProductionComponent>(list) }] : [],
  );

/** Of a circuit type: each version's key and name. */
export const versionsOf = (type_id: number | undefined, { types }: ProductionLookups) =>
  Object.entries(types.circuit.get(type_id!)?.versions ?? {});

export function lookupsOf(options: ProductionOptions): ProductionLookups {
  const { sensor_types, composite_item_types, client_list, sim_card_list } = options;
  const idOf = (name: string) => sensor_types.find((type) => type.name === name)?.id;
  const matrices = sensor_types
    .flatMap(({ config }) => listOf(config.details))
    .filter(({ type }) => type === "matrix");
  return {
    types: byKind((kind) => new Map(options[itemKinds[kind].types].map((type) => [type.id, type]))),
    client_list,
    sim_card_list,
    sensor_id_key: new Map(
      staticSensors.flatMap(([name, key]) => {
        const id = idOf(name);
        return id === undefined ? [] : [[id, key] as const];
      }),
    ),
    alphasense_id: idOf("Alpha Sense"),
    o2_id: idOf("O2"),
    gasNames: namesOf(matrices.flatMap(({ rows }) => listOf(rows))),
    columnNames: namesOf(matrices.flatMap(({ columns }) => listOf(columns))),
    componentNames: namesOf(composite_item_types.flatMap(componentListsOf).flatMap(({ list }) => list)),
  };
}
