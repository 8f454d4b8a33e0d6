import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import type { FuelFlags } from "@/data/generator-figures";
import { AntSpin } from "@/kit/controls/AntSpin";
import type { CardTrip } from "./card-data";
import { CardFigures } from "./CardFigures";

interface Props extends Partial<FuelFlags> {
  trip: CardTrip;
  is_fuel_remove?: boolean;
}

/** What the machine can tell of a run depends on its sensors. */
function figuresShown({ trip, ...flags }: Props) {
  const figures = trip.paramDetails ?? [];
  if (flags.isPanelOnlyFuel) return figures.slice(0, 2);
  if (flags.isPanelMechanical) return figures.slice(0, 1);
  if (flags.isWithoutFuel || flags.is_fuel_remove) return figures.filter((_, index) => index !== 1);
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
