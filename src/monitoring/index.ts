/*
 * What the pages of other rooms take from here. Only what a page uses comes into its chunk, as
 * long as no file does anything by being imported.
 */
export { GeneratorDashboard } from "./dashboards/generator/GeneratorDashboard";
export { GensetStatus } from "./pieces/generator-view/genset-status/GensetStatus";
export { EngineGauges } from "./pieces/gauges/EngineGauges";
export { GeneratorGauges } from "./pieces/gauges/GeneratorGauges";
export { MainsGauges } from "./pieces/gauges/MainsGauges";
export type { EngineRecord, PhaseGaugeRecord } from "./pieces/gauges/records";
export { LoadedPart } from "./pieces/LoadedPart";
export { ActivityFaultPanel } from "./pieces/widgets/activity-fault/ActivityFaultPanel";
export { faultyParamFunc } from "./pieces/widgets/activity-fault/faults";
export { FaultStatusPanel } from "./pieces/widgets/activity-fault/FaultStatusPanel";
export type { ActivityRecord, FaultRecord } from "./pieces/widgets/activity-fault/records";
export { DetailGraph } from "./pieces/widgets/DetailGraph";
export { buildGaugeConfig, type GaugeOptions } from "./pieces/widgets/gauge";
export { GeneratorCommonHeader } from "./pieces/widgets/GeneratorCommonHeader";
export type { DrawerThing, HeaderRecord } from "./pieces/widgets/header-record";
export { ThingSelectDrawer } from "./pieces/widgets/ThingSelectDrawer";
export { BesideMap } from "./maps/BesideMap";
export { isRunning, type MapThing } from "./maps/map-things";
export { MapPage } from "./maps/MapPage";
export { MapThingList, SearchedThingList } from "./maps/MapThingList";
export { MapThingRow } from "./maps/MapThingRow";
export type { ListSlot, MapSlot, SheetTab } from "./maps/options";
export type { MapPanelProps, MapWay } from "./maps/panel-props";
export { PinMap, type PinOf } from "./maps/PinMap";
export { StatusFilterCards } from "./maps/StatusFilterCards";
export { StatusMapPage, type StatusMapOptions } from "./maps/StatusMapPage";
export { aqiFiguresOf, weatherOf } from "./maps/panels/air-quality";
export { AqiSummary, AqiTrend } from "./maps/panels/AqiSummary";
export { ElectricalMachinePanel } from "./maps/panels/ElectricalMachinePanel";
export { figureOf, latestOf } from "./maps/panels/figures";
export { PanelFigures } from "./maps/panels/PanelFigures";
export { PanelHeader } from "./maps/panels/PanelHeader";
export { panelRanges } from "./maps/panels/ranges";
export { FleetPanel } from "./maps/vehicles/FleetPanel";
export { inFleet, type VehicleOptions } from "./maps/vehicles/options";
export { TankerPanel } from "./maps/vehicles/TankerPanel";
export { fetchAqiHours } from "./pieces/assets/hourly-aqi";
export { levelChart, type TrendChart } from "./pieces/trend-part/description";
export { TrendPart } from "./pieces/trend-part/TrendPart";
export { LiveThings } from "./live-things/LiveThings";
export type { LiveList, LiveThingsOptions } from "./live-things/options";
export { placeOf } from "./pieces/pointers";
