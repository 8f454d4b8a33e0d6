import { TankGauge } from "../../pieces/TankGauge";
import type { Tank } from "./figures";

export const TankLevel = ({ tank }: { tank: Tank }) => (
  <TankGauge tankHeight={130} tankCapacity={tank.capacity} tankLevel={tank.level} />
);

export const LastFill = ({ tank }: { tank: Tank }) => (
  <p className="last-fill">
    Last Fuel Filled: <strong>{tank.filled}</strong>
    {tank.filledOn && <small>(Filled on {tank.filledOn})</small>}
  </p>
);
