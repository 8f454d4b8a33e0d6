/** A type of part that a product or a composite item holds. */
export interface PartSlot {
  id: number;
  required?: number | boolean;
}

export interface KeyedName {
  key: string;
  name: string;
}

/** Something that an item is configured with. */
export interface ProductionComponent extends KeyedName {
  /** "single" or "multi": how many of its `options` are chosen. */
  type?: string;
  options?: string[];
  types?: string[];
  /** Its value is the id of a sensor. */
  sensor_details_required?: number | boolean;
}

export interface SensorSlot extends ProductionComponent {
  /** The types of sensors that fit. */
  type_id?: number | number[];
  required_fields?: KeyedName[];
}

export interface ProductionTypeConfig {
  /** Products and composite items. */
  circuit_types?: PartSlot[];
  components?: ProductionComponent[];
  /** Products. */
  composite_item_types?: PartSlot[];
  no_of_sims?: number;
  no_of_sd_cards?: number;
  /** Circuits. */
  imei_required?: number;
  /** Composite items. */
  sensors?: SensorSlot[];
  /** Sensors; only a "matrix" has columns and rows. */
  details?: (KeyedName & { type?: string; columns?: KeyedName[]; rows?: KeyedName[] })[];
  definition_version?: number | string;
  /** Composite items may have further lists of components. */
  [list: string]: unknown;
}

/** A type of product, circuit, composite item or sensor; its configuration depends on the kind. */
export interface ProductionType {
  id: number;
  name: string;
  config: ProductionTypeConfig;
  /** Circuits and sensors: id of the version to its name. */
  versions?: Record<string, string>;
  /** Products. */
  models?: { model_id: number; model_name: string }[];
  /** Sensors. */
  key?: string;
}

export interface ProductionOptions {
  product_types: ProductionType[];
  circuit_types: ProductionType[];
  composite_item_types: ProductionType[];
  sensor_types: ProductionType[];
  /** Customer id to name. */
  client_list: Record<string, string>;
  /** SIM cards that are still free. */
  sim_card_list: string[];
}

/** One produced item; which fields it has depends on its kind. */
export interface ProductionItem {
  id: number;
  type_id: number;
  /** QR code, circuit number or serial number. */
  sl_no: string;
  production_date?: number;
  /** Kind and id of the item that holds this one; 0 for none. */
  entity_type?: number;
  entity_id?: number;
  qc_test_status?: number;
  qc_test_progress?: number | string;
  test_id?: number;
  version_id?: number | string | null;
  imei_no?: string | number | null;
  model_id?: number;
  client_id?: number;
  vendor_id?: number;
  manufacturer_id?: number;
  status?: number;
  config?: Record<string, unknown>;
  /** By position; an empty one is null. */
  sim_cards?: (string | null)[];
  sd_cards?: (string | null)[];
  /** Those that a product's configuration names. */
  sensors?: ProductionItem[];
}

/** What is sent of an item; which fields depends on its kind, and on whether it is new. */
export interface ProductionItemRecord extends Partial<
  Pick<
    ProductionItem,
    "id" | "type_id" | "sl_no" | "model_id" | "version_id" | "imei_no" | "config" | "sim_cards" | "sd_cards"
  >
> {
  /** The id of a part's type to the id of the part. */
  circuits?: Record<string, number>;
  composite_items?: Record<string, number>;
  /** Ids of the fitted sensors; true for one that is installed but not named. */
  sensors?: Record<string, number | true>;
}

/** How the platform names the kind of an item. */
export const ProductionEntityType = { composite: 1, product: 2, circuit: 3, sensor: 4 } as const;

export const QcTestStatus = { notTested: 0, passed: 1, incomplete: 2, failed: 3, inProgress: 4 } as const;

export interface ProductionInventory {
  circuits: ProductionItem[];
  composite_items: ProductionItem[];
  products: ProductionItem[];
  sensors: ProductionItem[];
}

export interface QcTest {
  key: string;
  name: string;
  type?: "manual" | "auto";
  visible?: number;
  result_type?: string;
  result_options?: string[];
  result_unit?: string;
  /** "@value@" stands for what was entered. */
  success_condition?: string;
}
export interface QcModule {
  key: string;
  name: string;
  tests?: QcTest[];
}

export interface QcTestResult {
  value?: string | number | null;
  /** Devices report 1 and 0. */
  status?: boolean | number;
}

/** Module key to test key to the result. */
export type QcTestResults = Record<string, Record<string, QcTestResult>>;

export interface QcTestProgress {
  /** 0 to 100. */
  qc_test_progress?: number;
  qc_test_status?: number;
}

export interface QcTestOptions {
  options?: { definition_id?: number; definition_version?: number | string; modules?: QcModule[] };
  /** Empty when the item has no stored test. */
  details?: { definition_version?: number | string; status?: number; test_results?: QcTestResults };
}

export interface QcTestLog {
  definition?: { definition_version?: number | string; modules?: QcModule[] };
  values?: {
    test_results?: QcTestResults;
    test_status?: number;
    tested_by?: string;
    tested_at?: number;
  };
}

export interface QcSubmission {
  ent_id: number;
  /** A `ProductionEntityType`. */
  type_id: number;
  test_id?: number;
  test_results: { definition_version?: number | string; test_results: QcTestResults };
}
