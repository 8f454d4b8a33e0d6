import { getAqiStatus } from "@/data/air-quality";

const bounds = [0, 50, 100, 200, 300, 400, 500];

export interface AqiBand {
  from: number;
  upto: number;
  status: string;
  color: string;
}

/** The scale of the air-quality index, from good to severe. */
export const aqiBands: AqiBand[] = bounds
  .slice(1)
  .map((upto, index) => ({ from: bounds[index]!, upto, ...getAqiStatus(upto) }));

export const AQI_END = 500;
