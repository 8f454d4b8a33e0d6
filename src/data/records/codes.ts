/** Categories of things that the application gives a meaning to. */
export const ThingCategoryId = {
  generator: 18,
  cemsStation: 21,
  aaqmsStation: 22,
  eqmsStation: 23,
  environmentStation: 42,
  waterStation: 43,
  ipCamera: 44,
  coldStorage: 45,
  borewell: 63,
  vehicle: 67,
  siteAsset: 69,
  fuelTank: 71,
  compressor: 73,
  tankerTruck: 74,
  electricVehicle: 76,
  dcEnergyMeter: 77,
  electricalMachine: 78,
  energyMeter: 79,
  freezer: 80,
  storageRoom: 81,
  fuelDispenser: 82,
  chiller: 83,
  beacon: 84,
  displayBoard: 85,
  flowMeter: 86,
  pellmoraMonitor: 89,
} as const;

/** Seconds that one row of thing data covers; 0 is raw data. */
export const AggregationPeriod = {
  raw: 0,
  fiveMinutes: 300,
  fifteenMinutes: 900,
  hour: 3600,
  eightHours: 28_800,
  day: 86_400,
} as const;
export type AggregationPeriod = (typeof AggregationPeriod)[keyof typeof AggregationPeriod];

/** How a running machine reports itself. Some rules write a stopped one as empty text. */
export const RunStatus = { running: "1", stopped: "0", notConnected: "2" } as const;
export type RunStatus = "1" | "0" | "2" | "";

export type TimeFormat = "12_hr" | "24_hr";
export type ConnectivityStatus = "online" | "offline";

/** Seconds without data after which a thing counts as not connected, when it names none. */
export const DEFAULT_OFFLINE_TIMEOUT = 900;
