import { Component, createRef, type RefObject } from "react";
import { phone } from "@/phone";
import { Chart } from "@/kit/charts/Chart";
import type { DrawnChart } from "@/kit/charts/library";
import { getSVG, svgString2Image } from "@/kit/charts/pictures";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { type GraphSection, type ReportData, sectionsOf } from "./report-data";
import { sampleReport } from "./sample-report";

interface Props {
  report_data?: ReportData;
  /** The file has been handed over, or the print window opened. */
  onReportDone?: () => void;
  /** The user has been told why there is no file. */
  onReportFailed?: () => void;
}

interface Graph {
  section: GraphSection;
  chart: RefObject<DrawnChart | null>;
}

/** Writes one file as soon as it is mounted; another file needs another mount. Nothing of it is seen. */
export class Report extends Component<Props> {
  private readonly report = this.props.report_data ?? sampleReport;
  /** Only a PDF has pictures. */
  private readonly graphs = (this.report.report_format === "pdf" ? sectionsOf(this.report) : [])
    .filter((section) => section.type === "graph")
    .map((section): Graph => ({ section, chart: createRef() }));
  private isStarted = false;

  override async componentDidMount() {
    if (this.isStarted) return;
    this.isStarted = true;
    const { report_format } = this.report;
    try {
      if (report_format === "csv") await this.toCSV();
      else if (report_format === "xlsx") await this.toXLSX();
      else if (report_format === "pdf") await this.toPdf(this.report.report_type);
      else return;
      this.props.onReportDone?.();
    } catch (error) {
      AntMessage("error", error instanceof Error ? error.message : "The file could not be written.");
      this.props.onReportFailed?.();
    }
  }

  toCSV = async () => {
    const [{ csvFile }, { reportRows }] = await Promise.all([import("../csv"), import("./report-rows")]);
    await phone.saveFile(`${this.report.file_name}.csv`, csvFile(reportRows(this.report)));
  };

  toXLSX = async () => {
    const [{ spreadsheetFile }, { reportRows }] = await Promise.all([
      import("../spreadsheet"),
      import("./report-rows"),
    ]);
    const file = await spreadsheetFile(reportRows(this.report), this.report.head_section.report_head);
    await phone.saveFile(`${this.report.file_name}.xlsx`, file);
  };

  toPdf = async (report_type?: ReportData["report_type"]) => {
    const drawings = this.graphs.map(({ chart }) => getSVG([chart.current!]));
    const pictures = await Promise.all(drawings.map((svg) => svgString2Image(svg)));
    const { reportPdf } = await import("./report-pdf");
    const pdf = await reportPdf(this.report, pictures);
    if (report_type !== "print") {
      await phone.saveFile(`${this.report.file_name}.pdf`, pdf.output("blob"));
    } else if (!window.open(pdf.autoPrint().output("bloburl"))) {
      throw new Error("The browser has blocked the print window.");
    }
  };

  override render() {
    return (
      <div className="reports-content" hidden>
        {this.graphs.map(({ section, chart }) => (
          <Chart key={section.id} options={section.graph_options} chartRef={chart} />
        ))}
      </div>
    );
  }
}
