import type { LatestRow } from "@/data/live";
import { failureIn, replyIn } from "@/data/requests/outcome";
import { TankGauge } from "../TankGauge";
import type { Followed } from "./FollowedMachine";
import { FuelSensorTankGauge } from "./FuelSensorTankGauge";
import { Missing } from "./Missing";
import type { TankOptions } from "./options";
import { fuelFiguresOf } from "./panel-figures";
import type { SectionProps } from "./section-props";

interface Props extends SectionProps, Followed {
  row: LatestRow;
  options: TankOptions;
}

/** The fuel in the tank, how long it lasts, and when it was last filled. */
export function Tank({ missions, onRetry, ...props }: Props) {
  const { options } = props;
  const runs = replyIn(missions) ?? [];
  const { level, capacity, estimate, filled, fillNote } = fuelFiguresOf(props, runs);
  const Gauge = options.isPlain ? FuelSensorTankGauge : TankGauge;
  const failure = options.estimate ? failureIn(missions) : undefined;
  return (
    <>
      <div className="generator-fuel">
        <Gauge tankHeight={132} tankCapacity={capacity} tankLevel={level} />
        <dl>
          {options.estimate && !failure && (
            <>
              <dt>Estimated Runhour</dt>
              <dd>{missions ? estimate : "…"}</dd>
            </>
          )}
          <dt>Last Fuel Filled</dt>
          <dd>
            {filled}
            <small>{fillNote}</small>
          </dd>
        </dl>
      </div>
      {failure && (
        <Missing message="The estimated runhour could not be loaded." failure={failure} onRetry={onRetry} />
      )}
    </>
  );
}
