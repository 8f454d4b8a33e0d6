export { buildAggregatedGraphSeries, buildSeriesOnlyWithRows } from "./aggregated";
export { groupByThing, inHours, type SeriesByThing, type SeriesPoint } from "./points";
export { buildRawGraphSeries } from "./raw";
export { getVisualizableParameters } from "./visualizable";
export { wholePeriods } from "./whole-periods";
