import { Component, type ReactNode } from "react";
import { type Outcome, replyIn, settled } from "@/data/requests/outcome";
import { now } from "@/data/time";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { ReportProps } from "../framework/definition";
import { periodOf } from "../framework/period";
import type { ReportFile } from "../framework/report-file";
import { ReportDownload } from "../framework/ReportDownload";
import { ReportHeader, type ReportHeaderProps } from "../framework/ReportHeader";
import { ReportTabs } from "../framework/ReportTabs";
import { LoadingCard } from "../framework/SectionBody";
import { downloadFormats } from "./download-formats";
import type { ReportScope } from "./options";
import "../framework/report-page.css";

interface Props<Options, Report> extends Pick<
  ReportHeaderProps,
  "title" | "onBack" | "onSchedule" | "onCustomize"
> {
  id: string;
  page: Pick<ReportProps, "plan_description" | "user_preferences">;
  /** Another record makes the report anew. */
  options: Options;
  /** One report for each thing. The signal says that nobody waits for them any more. */
  make(options: Options, signal: AbortSignal): Promise<Report[]>;
  /** The reports on screen as a file, and when their figures were asked for. */
  fileOf(reports: Report[], askedAt: number): ReportFile;
  /** The open tab. */
  children(report: Report): ReactNode;
}

interface State<Report> {
  /** Absent while they are made. */
  reports?: Outcome<Report[]>;
  askedAt: number;
  /** The place of the open tab. */
  open: number;
}

/** Header, tabs and download of a parameter report, whether the user or a record says what it shows. */
export class ParameterReportScreen<
  Options extends ReportScope,
  Report extends { id: number; name: string },
> extends Component<Props<Options, Report>, State<Report>> {
  override state: State<Report> = { askedAt: now(), open: 0 };
  private making?: AbortController;

  override componentDidMount() {
    void this.make();
  }

  override componentDidUpdate({ options }: Props<Options, Report>) {
    if (options !== this.props.options) void this.make();
  }

  override componentWillUnmount() {
    this.making?.abort();
  }

  private readonly make = async () => {
    this.making?.abort();
    this.making = new AbortController();
    const { signal } = this.making;
    this.setState({ reports: undefined, askedAt: now(), open: 0 });
    const reports = await settled(this.props.make(this.props.options, signal));
    if (!signal.aborted) this.setState({ reports });
  };

  private renderBody() {
    const { reports, open } = this.state;
    if (!reports) return <LoadingCard />;
    if (reports.kind !== "done") return <FailedNotice failure={reports} onRetry={this.make} />;
    const inOrder = [...reports.reply].sort((one, other) => one.id - other.id);
    const shown = inOrder[open];
    if (!shown) return <NoDataComponent text="No Thing Found" />;
    return (
      <ReportTabs
        labels={inOrder.map(({ name }) => name)}
        open={open}
        onChange={(place) => this.setState({ open: place })}
      >
        {this.props.children(shown)}
      </ReportTabs>
    );
  }

  override render() {
    const { id, page, options, title, onBack, onSchedule, onCustomize } = this.props;
    const { askedAt } = this.state;
    const reports = replyIn(this.state.reports) ?? [];
    return (
      <div id={id} className="report-page">
        <ReportDownload
          name="Parameter"
          formats={downloadFormats(page.plan_description)}
          subject={options}
          prepare={() => this.props.fileOf(reports, askedAt)}
        >
          {(download, isBusy) => (
            <ReportHeader
              {...{ title, onBack, onSchedule, onCustomize }}
              customizeText="Customise your report"
              period={periodOf(page.plan_description, { control: "text" })}
              range={[options.from_time, options.upto_time]}
              time_format={page.user_preferences?.time_format}
              onDownload={reports.length > 0 ? download : undefined}
              isDownloading={isBusy}
            />
          )}
        </ReportDownload>
        {this.renderBody()}
      </div>
    );
  }
}
