import { levelChart } from "../../pieces/trend-part/description";
import { TrendPart } from "../../pieces/trend-part/TrendPart";
import type { MapPanelProps } from "../panel-props";
import { MeterCounter } from "./MeterCounter";
import { panelRanges } from "./ranges";
import "./panels.css";

const charts = [
  levelChart("On/Off", "mc_st", { name: "On/Off", words: ["Off", "On"] }),
  levelChart("Power", "mt_power", { name: "Power" }),
];

/** On the map of electrical machines: the meter, and when the machine ran in the last week. */
export const ElectricalMachinePanel = (props: MapPanelProps) => (
  <>
    <h3 className="map-panel-heading">Active Energy</h3>
    <MeterCounter thing={props.thing} row={props.row} name="Meter Reading" parameter_key="mt_energy" />
    <TrendPart
      {...props}
      title="Trend Analytics"
      charts={charts}
      ranges={panelRanges("7_days")}
      timeTitle="Date & Time"
    />
  </>
);
