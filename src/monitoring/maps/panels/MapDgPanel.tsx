import { generatorOptions } from "../../pieces/machines/generator-options";
import { MachinePanel } from "../../pieces/machines/MachinePanel";
import type { DashboardOptions } from "../../pieces/machines/options";
import { plainPage } from "../../pieces/machines/plain-page";
import { CardFailure } from "../../pieces/panel-card/CardFailure";
import { CardFigures } from "../../pieces/panel-card/CardFigures";
import { CardTank } from "../../pieces/panel-card/CardTank";
import type { PanelCardProps } from "../../pieces/panel-card/GeneratorPanelCard";
import { LastRun } from "../../pieces/panel-card/LastRun";
import type { MapPanelProps } from "../panel-props";
import "./panels.css";

/** Name, switch and service are the header's. */
const Card = ({ data, failure, onRetry }: PanelCardProps) => (
  <div className="panel-card map-panel-card">
    <CardTank data={data} tankHeight={130} />
    <p className="panel-card-lifetime">
      Lifetime Runhour <strong>{data.lifetimeRunhour}</strong>
    </p>
    <CardFigures figures={data.parameterValues} />
    {data.lastTripDetails && <LastRun trip={data.lastTripDetails} />}
    <CardFailure failure={failure} onRetry={onRetry} />
  </div>
);

const options: DashboardOptions = {
  ...generatorOptions,
  panel: { ...generatorOptions.panel, hidesZeroFuel: true, hidesZeroEnergy: true },
  Card,
  hasUpkeep: false,
  hasGpsPath: undefined,
};

/** A generator among things of other kinds, whose parameters may have the same keys: its own go first. */
export const MapDgPanel = ({ page, thing, digest, ...props }: MapPanelProps) => (
  <MachinePanel
    {...props}
    page={plainPage(page)}
    options={options}
    thing={thing}
    digest={{ ...digest, param_data: [...(thing.parameters ?? []), ...digest.param_data] }}
    onPath={() => {}}
  />
);
