export { buildAggregatedGraphSeries } from "./aggregated";
export type { SeriesByThing, SeriesPoint } from "./points";
export { buildRawGraphSeries } from "./raw";
export { getVisualizableParameters } from "./visualizable";
export { wholePeriods } from "./whole-periods";
