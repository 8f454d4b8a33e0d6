export { loadTrip, type TripReadings } from "./assets/one-trip/load-trip";
export { tripChartBlocks, tripCharts } from "./assets/one-trip/trip-charts";
export { ChooserField, ChooserShell } from "./framework/ChooserShell";
export { parameterTable, reportBand } from "./framework/file-blocks";
export { type Period, periodOf } from "./framework/period";
export type { ReportFile } from "./framework/report-file";
export { ReportDownload } from "./framework/ReportDownload";
export { ReportHeader } from "./framework/ReportHeader";
