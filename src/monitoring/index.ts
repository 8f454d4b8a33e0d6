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
