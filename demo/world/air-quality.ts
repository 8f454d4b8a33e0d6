/**
 * The national index: a pollutant's sub-index rises evenly between these concentrations, which
 * stand for 0, 50, 100, 200, 300, 400 and 500.
 */
const steps: Record<string, readonly number[]> = {
  "pm2.5": [0, 30, 60, 90, 120, 250, 380],
  pm10: [0, 50, 100, 250, 350, 430, 510],
  so2: [0, 40, 80, 380, 800, 1600, 2400],
  no2: [0, 40, 80, 180, 280, 400, 520],
  o3: [0, 50, 100, 168, 208, 748, 1288],
  co: [0, 1, 2, 10, 17, 34, 51],
};
const levels = [0, 50, 100, 200, 300, 400, 500];

export const pollutants = Object.keys(steps);

/** The sub-index of a pollutant's concentration; nothing for what has none. */
export function subIndex(key: string, concentration: number): number | undefined {
  const bounds = steps[key];
  if (!bounds) return undefined;
  const above = bounds.findIndex((bound) => concentration <= bound);
  if (above < 0) return levels.at(-1)!;
  if (above === 0) return 0;
  const part = (concentration - bounds[above - 1]!) / (bounds[above]! - bounds[above - 1]!);
  return Math.round(levels[above - 1]! + part * (levels[above]! - levels[above - 1]!));
}

interface AirQuality {
  index: number;
  /** The pollutant that sets the index. */
  pollutant: string;
}

/** The index of the air is that of its worst pollutant. */
export function airQuality(concentrations: ReadonlyMap<string, number>): AirQuality | undefined {
  let worst: AirQuality | undefined;
  for (const [pollutant, concentration] of concentrations) {
    const index = subIndex(pollutant, concentration);
    if (index !== undefined && (!worst || index > worst.index)) worst = { index, pollutant };
  }
  return worst;
}
