import { upperFirst } from "es-toolkit";
import type { CalibrationRunDetails, Thing } from "@/data/records";
import { describe, graph, heading, lines, table, titleBand } from "@/kit/report/blocks";
import { equipmentOf, gasParameters, makeFinalGraphData, rawTableData, titleOf } from "./run";

const linesOf = (texts: Record<string, string>) =>
  lines(
    Object.entries(texts).map(([name, text]) => `${upperFirst(name)}: ${text}`),
    { size: 11 },
  );

export function calibrationReport(id: string, run: CalibrationRunDetails, thing: Thing | undefined) {
  const { analyzer, cylinder, docs } = equipmentOf(run, thing);
  const { columns, rows } = rawTableData(run, thing);
  const { config, series_data } = makeFinalGraphData(run, thing);
  const legend = gasParameters(run, thing).map(({ name, unit, colour = "#000000" }) => ({
    name: `${name}, ${unit}`,
    colour,
  }));
  return describe(
    [
      titleBand({ title: "Calibration Details" }),
      linesOf({ Station: thing?.name ?? "NA", Calibration: titleOf(id, run) }),
      heading(["", "Analyzer Details"], { isMajor: true, size: 14 }),
      linesOf({ ...analyzer, docs: docs.map(({ name }) => name).join(", ") || "NA" }),
      heading(["", "Cylinder Details"], { isMajor: true, size: 14 }),
      linesOf(cylinder),
      heading("Real-time Values", { size: 12, newPage: true }),
      table(columns, rows, { rowsPerPage: 20, columnsPerPage: 7 }),
      heading("Parameter Trends", { size: 12, newPage: true }),
      graph(
        { ...config, legend: { enabled: false }, series: series_data },
        { width: 150, height: 90, legend },
      ),
    ],
    "Calibration Details",
  );
}
