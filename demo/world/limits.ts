/** What may not be exceeded: events tell of it, and the alert rules of the things say the same. */
export const dangerLimits: Record<string, { upper: number; lower?: number }> = {
  "pm2.5": { upper: 90 },
  pm10: { upper: 150 },
  pm: { upper: 50 },
  so2: { upper: 80 },
  no2: { upper: 80 },
  ph: { upper: 8.5, lower: 6.5 },
  bod: { upper: 30 },
  cod: { upper: 250 },
  tss: { upper: 100 },
};

/** Above these a station warns, before its value is a danger. */
export const warningLimits: Record<string, number> = {
  "pm2.5": 75,
  pm10: 130,
  pm: 44,
  so2: 20,
  no2: 48,
  ph: 7.6,
  bod: 21,
  cod: 150,
  tss: 55,
};
