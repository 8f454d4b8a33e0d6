import type { MapPanelProps } from "../panel-props";
import { CurrentAddress } from "../panels/CurrentAddress";
import type { VehicleOptions } from "./options";
import { Trips } from "./Trips";

/** What the panels of all vehicles begin with. */
export const VehicleTop = ({ options, ...panel }: MapPanelProps & { options: VehicleOptions }) => (
  <>
    {options.hasLocation && (
      <CurrentAddress thing={panel.thing} row={panel.row}>
        {(address) => <p className="map-panel-note">Current Location : {address}</p>}
      </CurrentAddress>
    )}
    <Trips {...panel} hasTripTab={options.hasTripTab} />
  </>
);
