export { loadTrip, type TripReadings } from "./assets/one-trip/load-trip";
export { tripChartBlocks } from "./assets/one-trip/trip-charts";
export { parameterTable, reportBand } from "./framework/file-blocks";
export type { ReportFile } from "./framework/report-file";
export { ReportDownload } from "./framework/ReportDownload";
export { ReportHeader } from "./framework/ReportHeader";
export { Ask } from "./framework/Ask";
export { ReportCard, ReportNote, SummaryTiles } from "./framework/SectionBody";
export { SectionChart } from "./framework/SectionChart";
