import { clamp } from "es-toolkit";
import { getAqiStatus } from "@/data/air-quality";
import { AQI_END, aqiBands } from "../../pieces/aqi-bands";

/** A half circle of the scale's colours, with a knob where the value is. */
export function AqiGauge({ value }: { value: number }) {
  const { status, color } = getAqiStatus(value);
  const turn = (180 * clamp(value, 0, AQI_END)) / AQI_END;
  return (
    <svg className="aqi-gauge" viewBox="0 0 200 114" role="img" aria-label={status}>
      {aqiBands.map((band) => (
        <path
          key={band.from}
          d="M14 100a86 86 0 0 1 172 0"
          pathLength={AQI_END}
          stroke={band.color}
          strokeDasharray={`${band.upto - band.from} ${AQI_END}`}
          strokeDashoffset={-band.from}
        />
      ))}
      <circle cx="14" cy="100" r="9" stroke={color} transform={`rotate(${turn} 100 100)`} />
    </svg>
  );
}
