import { classes } from "@/kit/controls/classes";
import { CardFailure } from "./CardFailure";
import { CardHeader } from "./CardHeader";
import { CardTank } from "./CardTank";
import type { PanelCardProps } from "./GeneratorPanelCard";
import { LastRun } from "./LastRun";
import "./panel-card.css";

const words: Record<string, string | undefined> = { "1": "Switched On", "2": "Offline" };

/** A generator that is watched through the sensor in its tank: nobody switches it from afar. */
export function FuelPanelCard({ data, className, children, ...props }: PanelCardProps) {
  return (
    <section
      className={classes("klvr-card panel-card", data.dgStatus === "1" && "on-dg", className)}
      aria-label={data.thingValue.thing_name}
    >
      <CardHeader data={data} closeEnabled={props.closeEnabled} onCloseClick={props.onCloseClick}>
        {!data.fuelTankThing && (
          <span className="panel-card-state">{words[data.dgStatus] ?? "Switched Off"}</span>
        )}
      </CardHeader>
      <CardTank data={data} tankHeight={props.tankHeight} />
      {data.lifetimeRunhour && (
        <p className="panel-card-lifetime">
          Lifetime Runhour <strong>{data.lifetimeRunhour}</strong>
        </p>
      )}
      {data.lastTripDetails && <LastRun trip={data.lastTripDetails} />}
      <CardFailure failure={props.failure} onRetry={props.onRetry} />
      {children}
    </section>
  );
}
