import { range } from "es-toolkit";

const points = ["N", "NE", "E", "SE", "S", "SW", "W", "NW"];

/** A place at so many degrees from north, clockwise. */
function at(degrees: number, radius: number) {
  const angle = (degrees * Math.PI) / 180;
  return { x: radius * Math.sin(angle), y: -radius * Math.cos(angle) };
}

const face = (
  <>
    <circle r="92" />
    {range(0, 360, 5).map((degrees) => (
      <path key={degrees} d={`M0 -92v${degrees % 20 ? -4 : -9}`} transform={`rotate(${degrees})`} />
    ))}
    {range(0, 360, 20).map((degrees) => (
      <text key={degrees} {...at(degrees, 112)}>
        {degrees}
      </text>
    ))}
    {points.map((name, step) => (
      <text key={name} className="compass-point" {...at(step * 45, 76)}>
        {name}
      </text>
    ))}
  </>
);

/** The red needle shows the direction; without one there is no needle. */
export const Compass = ({ degrees, label }: { degrees: number; label: string }) => (
  <svg className="compass" viewBox="-125 -125 250 250" role="img">
    <title>{label}</title>
    {face}
    {!Number.isNaN(degrees) && (
      <g transform={`rotate(${degrees})`}>
        <polygon points="-5,0 0,-66 5,0" fill="#CC0000" stroke="#9A0000" />
        <polygon points="-5,0 0,66 5,0" fill="#3465A4" stroke="#1B4684" />
      </g>
    )}
  </svg>
);
