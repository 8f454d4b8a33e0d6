import { Component } from "react";
import { Backyard } from "@/data/backyard/Backyard";
import { userZone } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { AntCol } from "@/kit/controls/AntCol";
import { AntRow } from "@/kit/controls/AntRow";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { ReportDescriptor } from "./description";
import { MAKER, type PdfEdges, type PdfLook } from "./pdf-request";
import { ReportBlockView } from "./ReportBlockView";
import type { XlsxConfig } from "./report-workbook";
import type { ShapedBlock, shapeReport } from "./shape-report";
import { type ReportFormat, type ReportLook, showFileFailure, writeReport } from "./write-report";
import "./ReportController.css";

type Progress = ((percent: number) => void) | null;

interface PdfOptions extends PdfEdges {
  /** In place of the description's, with its ending. */
  fileName?: string;
}

interface Props extends Partial<ReportDescriptor>, PdfLook {
  /** Up to three of them fit an upright page. */
  parameters?: readonly unknown[];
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
  private shaping?: Backyard<typeof shapeReport>;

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
    shaping.answer.then(
      (rows) => this.setState({ rows }),
      (error: unknown) => {
        if (shaping !== this.shaping) return;
        this.setState({ isFailed: true });
        globalThis.reportError?.(error);
      },
    );
  };

  /** Resolves with the name of the saved file, and rejects when there is none. */
  private async save(format: ReportFormat, look: ReportLook, progress?: Progress, fileName?: string) {
    const { conf, data, props } = this;
    const { zone, file_name = "Report", parameters = [], isPortrait = parameters.length <= 3 } = props;
    const description = { conf, data, zone, file_name: fileName?.replace(/\.pdf$/, "") ?? file_name };
    const name = await writeReport(description, format, { ...props, isPortrait, ...look });
    progress?.(100);
    return name;
  }

  exportCSV = (progress?: Progress) => this.save("csv", {}, progress);

  exportXLSX = (progress?: Progress, xlsx: XlsxConfig = {}) => this.save("xlsx", { xlsx }, progress);

  exportPDF = (options?: PdfOptions) => {
    const { is_white_label, isPellmora, vendor_name } = this.props;
    const maker = { header: { left: { text: is_white_label || isPellmora ? vendor_name : MAKER } } };
    return this.save("pdf", options ?? maker, null, options?.fileName);
  };

  private renderExports() {
    const { showExportOptions: { xlsx, csv, pdf } = {}, progressUpdate } = this.props;
    if (!xlsx && !csv && !pdf) return null;
    return (
      <div className="report-controller-exports">
        {xlsx && (
          <AntButton onClick={() => this.exportXLSX(progressUpdate).catch(showFileFailure)}>
            Export XLSX
          </AntButton>
        )}
        {csv && (
          <AntButton onClick={() => this.exportCSV(progressUpdate).catch(showFileFailure)}>
            Export CSV
          </AntButton>
        )}
        {pdf && <AntButton onClick={() => this.exportPDF().catch(showFileFailure)}>Export PDF</AntButton>}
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
    const look = { zone, showTable, showGraph };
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
