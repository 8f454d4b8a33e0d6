import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import type { FuelFlags } from "@/data/generator-figures";
import { AntSpin } from "@/kit/controls/AntSpin";
import type { CardTrip } from "./card-data";
import { CardFigures } from "./CardFigures";

interface Props extends Partial<FuelFlags> {
  trip: CardTrip;
  is_fuel_remove?: boolean;
}

/** What the machine can tell of a run depends on its sensors. The customer's plan orders the figures as it likes. */
function figuresShown({ trip, ...flags }: Props) {
  const figures = trip.paramDetails ?? [];
  const only = (...keys: string[]) => figures.filter(({ key }) => keys.includes(key));
  if (flags.isPanelOnlyFuel) return only("calculated_runhour", "fuel_consumption");
  if (flags.isPanelMechanical) return only("calculated_runhour");
  if (flags.isWithoutFuel || flags.is_fuel_remove) {
    return figures.filter(({ key }) => key !== "fuel_consumption");
  }
  return figures;
}

export function LastRun(props: Props) {
  const { heading, date, tripLoad } = props.trip;
  if (tripLoad) return <AntSpin className="panel-card-loading" />;
  return (
    <div className="panel-card-run">
      <h4>{heading}</h4>
      {date && (
        <p>
          <ClockCircleOutlined /> {date}
        </p>
      )}
      <CardFigures figures={figuresShown(props)} />
    </div>
  );
}
