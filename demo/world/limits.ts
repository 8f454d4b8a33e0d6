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
