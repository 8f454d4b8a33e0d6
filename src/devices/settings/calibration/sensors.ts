import type { CalibrationRecord } from "@/data/socket";

export interface CalibrationField {
  key: string;
  label: string;
  /** What a new record begins with. */
  first: string;
}

const field = (key: string, label: string, first = "0"): CalibrationField => ({ key, label, first });

const offset = field("offset", "Offset");
const linear = [offset, field("multiplier", "Multiplier", "1")];
const gas = [
  ...linear,
  field("we_zero", "WEzero"),
  field("aux_zero", "AUXzero"),
  field("sensitivity", "Sensitivity"),
];
const linearWith = (own: CalibrationField) => [offset, field("multiplier", "Multiplier", "1.0"), own];
const ultrasonic = linearWith(field("zeroPoint", "zeroPoint"));

/** Sensors that the devices' firmware has no number for. */
const NONE = -1;

const table: [key: string, name: string, sen_id: number, fields: CalibrationField[]][] = [
  ["pm1", "PM1", 13, linear],
  ["pm2.5", "PM2.5", 14, linear],
  ["pm10", "PM10", 15, linear],
  ["no", "NO", 6, gas],
  ["no2", "NO2", 4, gas],
  ["nox", "NOx", NONE, linear],
  ["so2", "SO2", 3, gas],
  ["o2", "O2 ( Winsen Ze-03 O2 )", 9, linearWith(field("o2_v1", "O2 V1", "1.0"))],
  ["o3", "O3", 5, gas],
  ["ch4", "CH4", NONE, linear],
  ["lead", "Lead", NONE, linear],
  ["co", "CO", 7, gas],
  ["co2", "CO2", 8, linear],
  ["voc", "VOC", NONE, linear],
  ["nh3", "Ammonia", 21, linearWith(field("nh3_v1", "NH3 V1", "1.0"))],
  ["temperature", "Temperature", 1, linear],
  ["humidity", "Humidity", 2, linear],
  ["noise", "Noise", 10, linear],
  ["rain", "Rainfall", 18, linear],
  ["uv", "UV ( ML8511 )", 11, linearWith(field("uv_adcmin", "UV Adcmin"))],
  ["lint", "Light", NONE, linear],
  ["wspeed", "Wind Speed", 16, linear],
  ["wdir", "Wind Direction", 17, linear],
  ["press", "Atmospheric Pressure", 12, linearWith(field("p_height", "Altitude (in Meters)"))],
  ["no3", "Nitrate", NONE, linear],
  ["ph", "pH", NONE, linear],
  ["do", "Dissolved Oxygen", NONE, linear],
  ["nh4", "Ammonium", NONE, linear],
  ["us_mb", "Ultrasonic ( Maxbotix )", 19, ultrasonic],
  ["cur", "Current Sensor", 20, linear],
  ["us_hc04", "Ultrasonic ( HC04 )", 22, ultrasonic],
  // Devices have it, but it is not offered.
  ["orp", "", NONE, linear],
];

const sensors = new Map(table.map(([key, name, sen_id, fields]) => [key, { name, sen_id, fields }]));

export const sensorName = (key: string) => sensors.get(key)?.name || key.toUpperCase();

/** None for a key that isn't known here. */
export const fieldsOf = (key: string) => sensors.get(key)?.fields ?? [];

export const freeSensors = (taken: readonly string[]) =>
  table.filter(([key, name]) => name && !taken.includes(key)).map(([value, label]) => ({ value, label }));

export const firstRecordOf = (key: string): CalibrationRecord => ({
  sen_id: String(sensors.get(key)?.sen_id ?? NONE),
  ...Object.fromEntries(fieldsOf(key).map((entry) => [entry.key, entry.first])),
});
