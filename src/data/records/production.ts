/** A type of product, circuit, composite item or sensor; its configuration depends on the kind. */
export interface ProductionType {
  id: number;
  name: string;
  config?: Record<string, unknown>;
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
  sl_no?: string;
  production_date?: number;
  /** Kind and id of the item that holds this one; 0 for none. */
  entity_type?: number;
  entity_id?: number;
  qc_test_status?: number;
  qc_test_progress?: number | string;
  test_id?: number;
  version_id?: number | string | null;
  imei_no?: string | number;
  model_id?: number;
  client_id?: number;
  vendor_id?: number;
  manufacturer_id?: number;
  status?: number;
  config?: Record<string, unknown>;
  sim_cards?: string[];
  sd_cards?: string[];
  sensors?: ProductionItem[];
}

/** What the form of one kind of item sends. */
export type ProductionItemRecord = Record<string, unknown>;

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
  success_condition?: unknown;
}
export interface QcModule {
  key: string;
  name: string;
  tests?: QcTest[];
}

/** Module key to test key to the result. */
export type QcTestResults = Record<string, Record<string, { value?: unknown; status?: boolean }>>;

export interface QcTestProgress {
  /** 0 to 100. */
  qc_test_progress: number;
  qc_test_status: number;
}

export interface QcTestOptions {
  options: { definition_id?: number; definition_version?: number | string; modules?: QcModule[] };
  /** Empty when the item has no stored test. */
  details: { definition_version?: number | string; status?: number; test_results?: QcTestResults };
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
