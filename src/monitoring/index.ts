/*
 * What the pages of other rooms take from here. Only what a page uses comes into its chunk, as
 * long as no file does anything by being imported.
 */
export { GeneratorDashboard } from "./dashboards/generator/GeneratorDashboard";
export { GensetStatus } from "./detailed-view/generator/genset-status/GensetStatus";
export { EngineGauges } from "./detailed-view/generator/gauges/EngineGauges";
export { GeneratorGauges } from "./detailed-view/generator/gauges/GeneratorGauges";
export { MainsGauges } from "./detailed-view/generator/gauges/MainsGauges";
export type { EngineRecord, PhaseGaugeRecord } from "./detailed-view/generator/gauges/records";
export { LoadedPart } from "./detailed-view/generator/LoadedPart";
export { ActivityFaultPanel } from "./detailed-view/widgets/activity-fault/ActivityFaultPanel";
export { faultyParamFunc } from "./detailed-view/widgets/activity-fault/faults";
export { FaultStatusPanel } from "./detailed-view/widgets/activity-fault/FaultStatusPanel";
export type { ActivityRecord, FaultRecord } from "./detailed-view/widgets/activity-fault/records";
export { DetailGraph } from "./detailed-view/widgets/DetailGraph";
export { buildGaugeConfig, type GaugeOptions } from "./detailed-view/widgets/gauge";
export { GeneratorCommonHeader } from "./detailed-view/widgets/GeneratorCommonHeader";
export type { DrawerThing, HeaderRecord } from "./detailed-view/widgets/header-record";
export { ThingSelectDrawer } from "./detailed-view/widgets/ThingSelectDrawer";
