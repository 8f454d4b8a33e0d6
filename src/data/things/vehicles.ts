/** What a vehicle with an engine reports while it drives, in the order shown. */
export const engineKeys: readonly string[] = [
  "engine_load",
  "temp",
  "vbat",
  "rpm",
  "speed",
  "fuel",
  "barometric_pressure",
  "air_temperature",
];
