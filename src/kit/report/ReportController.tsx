import { Component, createRef, type RefObject } from "react";
import { Backyard } from "@/data/backyard/Backyard";
import { userZone } from "@/data/time";
import type { DrawnChart } from "@/kit/charts/library";
import { AntButton } from "@/kit/controls/AntButton";
import { AntCol } from "@/kit/controls/AntCol";
import { AntRow } from "@/kit/controls/AntRow";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import type { ReportDescriptor } from "./description";
import { type PdfLook, type PdfOptions, pdfRequest } from "./pdf-request";
import type { reportCsv } from "./report-csv";
import type { reportPdf } from "./report-pdf";
import { ReportBlockView } from "./ReportBlockView";
import type { reportWorkbook, XlsxConfig } from "./report-workbook";
import type { ShapedBlock, shapeReport } from "./shape-report";
import "./ReportController.css";

type Progress = ((percent: number) => void) | null;

interface Props extends Partial<ReportDescriptor>, PdfLook {
  /** After each time that the report has been drawn: files can be asked for. */
  onExportReady?: () => void;
  /** Shows where the blocks will be while the report is prepared. */
  skeleton?: boolean;
  showExportOptions?: { xlsx?: boolean; pdf?: boolean; csv?: boolean };
  progressUpdate?: Progress;
  /** A switch between tables and graphs. */
  g2gSwitch?: { visible?: boolean; disable?: boolean; checked?: boolean };
}

interface State {
  rows?: ShapedBlock[][];
  isFailed: boolean;
  showTable: boolean;
  showGraph: boolean;
}

/**
 * Shows a report description and writes it into files. It reads the description once, so
 * another one needs another `key`.
 */
export class ReportController extends Component<Props, State> {
  override state: State = {
    isFailed: false,
    showTable: !(this.props.g2gSwitch?.visible && this.props.g2gSwitch.checked),
    showGraph: !(this.props.g2gSwitch?.visible && !this.props.g2gSwitch.checked),
  };
  private readonly conf = this.props.conf ?? [];
  private readonly data = this.props.data ?? [];
  private readonly charts = new Map<string, RefObject<DrawnChart | null>>();
  private shaping?: Backyard<typeof shapeReport>;
  /** The blocks, as soon as they have been drawn. */
  private report?: Promise<ShapedBlock[]>;

  override componentDidMount() {
    if (this.isDefined()) this.prepare();
  }

  override componentDidUpdate() {
    if (this.state.rows) this.props.onExportReady?.();
  }

  override componentWillUnmount() {
    const { shaping } = this;
    this.shaping = undefined;
    shaping?.terminate();
  }

  private isDefined() {
    return this.conf.length > 0 && this.data.length > 0;
  }

  private readonly prepare = () => {
    const { conf, data } = this;
    const { zone } = this.props;
    const worker = new Worker(new URL("./shape.worker.ts", import.meta.url), { type: "module" });
    const shaping = new Backyard<typeof shapeReport>(worker, { conf, data, zone });
    this.shaping = shaping;
    this.setState({ isFailed: false });
    this.report = shaping.answer.then(async (rows) => {
      await new Promise<void>((drawn) => this.setState({ rows }, drawn));
      return rows.flat();
    });
    this.report.catch((error: unknown) => {
      if (shaping !== this.shaping) return;
      this.setState({ isFailed: true });
      globalThis.reportError?.(error);
    });
  };

  private async save(name: string, write: (report: ShapedBlock[]) => Promise<Blob>) {
    let file;
    try {
      if (!this.report) throw new Error("There is no report to write.");
      file = await write(await this.report);
    } catch (error) {
      AntMessage("error", "The report could not be written.");
      globalThis.reportError?.(error);
      return;
    }
    await saveReportFileOnDevice(file, name);
  }

  exportCSV = (progress?: Progress) =>
    this.save(`${this.props.file_name}.csv`, async (report) => {
      const worker = new Worker(new URL("./csv.worker.ts", import.meta.url), { type: "module" });
      const file = await new Backyard<typeof reportCsv>(worker, report).answer;
      progress?.(100);
      return file;
    });

  exportXLSX = (progress?: Progress, config?: XlsxConfig) =>
    this.save(`${this.props.file_name}.xlsx`, async (report) => {
      const worker = new Worker(new URL("./xlsx.worker.ts", import.meta.url), { type: "module" });
      const file = await new Backyard<typeof reportWorkbook>(worker, { report, config }).answer;
      progress?.(100);
      return file;
    });

  exportPDF = (options?: PdfOptions) =>
    this.save(options?.fileName ?? `${this.props.file_name}.pdf`, async (report) => {
      const request = await pdfRequest(report, (id) => this.chartRefOf(id).current, this.props, options);
      const worker = new Worker(new URL("./pdf.worker.ts", import.meta.url), { type: "module" });
      return new Backyard<typeof reportPdf>(worker, request).answer;
    });

  private readonly chartRefOf = (id: string): RefObject<DrawnChart | null> => {
    const known = this.charts.get(id) ?? createRef();
    this.charts.set(id, known);
    return known;
  };

  private renderExports() {
    const { showExportOptions: { xlsx, csv, pdf } = {}, progressUpdate } = this.props;
    if (!xlsx && !csv && !pdf) return null;
    return (
      <div className="report-controller-exports">
        {xlsx && <AntButton onClick={() => this.exportXLSX(progressUpdate)}>Export XLSX</AntButton>}
        {csv && <AntButton onClick={() => this.exportCSV(progressUpdate)}>Export CSV</AntButton>}
        {pdf && <AntButton onClick={() => this.exportPDF()}>Export PDF</AntButton>}
      </div>
    );
  }

  private renderSwitch() {
    const { visible, disable, checked } = this.props.g2gSwitch ?? {};
    if (!visible) return null;
    return (
      <div className="report-controller-switch">
        <span className="toggleLabels">Table</span>
        <AntSwitch
          size="small"
          aria-label="Graph"
          disabled={disable}
          defaultChecked={checked}
          onChange={(showGraph) => this.setState({ showGraph, showTable: !showGraph })}
        />
        <span className="toggleLabels">Graph</span>
      </div>
    );
  }

  private renderReport() {
    const { zone = userZone(), skeleton } = this.props;
    const { rows, isFailed, showTable, showGraph } = this.state;
    if (!this.isDefined()) {
      return (
        <>
          <h4>Error:</h4>
          <p>Config and/or Data is not defined</p>
        </>
      );
    }
    if (isFailed) return <FailedNotice message="The report could not be prepared." onRetry={this.prepare} />;
    const look = { zone, showTable, showGraph, chartRefOf: this.chartRefOf };
    return this.conf.map(({ props, child }, row) => (
      <AntRow key={row} {...props}>
        {child.map(({ col_props }, place) => (
          <AntCol key={place} span={24} {...col_props}>
            {rows ? <ReportBlockView shaped={rows[row]![place]!} {...look} /> : skeleton && <SkeletonRows />}
          </AntCol>
        ))}
      </AntRow>
    ));
  }

  override render() {
    return (
      <div className="report-controller">
        {this.renderExports()}
        {this.renderSwitch()}
        <PartGuard name="The report">{this.renderReport()}</PartGuard>
      </div>
    );
  }
}
