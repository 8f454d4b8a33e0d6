/*
 * What the pages of other rooms take from here. Only what a page uses comes into its chunk, as
 * long as no file does anything by being imported.
 */
export { EngineGauges } from "./pieces/gauges/EngineGauges";
export { GeneratorGauges } from "./pieces/gauges/GeneratorGauges";
export { MainsGauges } from "./pieces/gauges/MainsGauges";
export type { EngineRecord, PhaseGaugeRecord } from "./pieces/gauges/records";
export { buildGaugeConfig } from "./pieces/widgets/gauge";
export { isRunning } from "./maps/map-things";
export { kindMap } from "./maps/kind-map";
export type { MapPanelProps } from "./maps/panel-props";
export { StatusMapPage, type StatusMapOptions } from "./maps/StatusMapPage";
export { aqiFiguresOf, weatherOf } from "./maps/panels/air-quality";
export { AqiSummary, AqiTrend } from "./maps/panels/AqiSummary";
export { ElectricalMachinePanel } from "./maps/panels/ElectricalMachinePanel";
export { figureOf, latestOf } from "./maps/panels/figures";
export { MeterCounter } from "./maps/panels/MeterCounter";
export { PanelFigures } from "./maps/panels/PanelFigures";
export { panelRanges } from "./maps/panels/ranges";
export { FleetPanel } from "./maps/vehicles/FleetPanel";
export { inFleet } from "./maps/vehicles/options";
export { TankerPanel } from "./maps/vehicles/TankerPanel";
export { fetchAqiHours } from "./pieces/assets/hourly-aqi";
export { levelChart, type TrendChart } from "./pieces/trend-part/description";
export { TrendPart } from "./pieces/trend-part/TrendPart";
export { LiveThings } from "./live-things/LiveThings";
export type { LiveList, LiveThingsOptions } from "./live-things/options";
export { indexColumns, loadAirHours, STATION_SILENCE, type AirHours } from "./pieces/air-hours";
export { AqiScale } from "./pieces/AqiScale";
export { aqiHourOf, aqiWindow, type AqiHour } from "./pieces/assets/hourly-aqi";
export { graphPoints, summaryOf } from "./pieces/parameters/figures";
export { loadSeries } from "./pieces/parameters/load";
export { TrendSummary } from "./pieces/parameters/TrendSummary";
export { askHistory } from "./dashboards/panel-views/generator/history";
export type { MachineHistory } from "./pieces/panel-card/panel-record";
export { MachineCard } from "./dashboards/panel-views/generator/MachineCard";
export { OnSight, type Answers } from "./dashboards/panel-views/on-sight";
export { GeneratorPanelCard } from "./pieces/panel-card/GeneratorPanelCard";
export { silenceOf } from "./pieces/parameters/figures";
export { StatusDot } from "./pieces/StatusDot";
export type { PanelOptions } from "./pieces/panel-card/panel-record";
export { generatorTrends, type GeneratorTrend } from "./pieces/generator-view/trends/offered";
export { ParameterList, ParameterName } from "./pieces/parameters/ParameterList";
export { LockSwitch } from "./pieces/switches/machine-switches";
export { readingsOf } from "./pieces/generator-view/readings";
export { runHoursTooltip } from "./pieces/generator-view/run-graphs";
export { readingKeysOf, readingsGraph } from "./pieces/generator-view/trends/graphs";
export { siteTrends } from "./detailed-by-kind/cell-tower/trends";
