import { Component } from "react";
import { getPagePath } from "@/data/page-paths";
import { type Failure, failureOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { now } from "@/data/time";
import { BackCloses } from "@/kit/controls/BackCloses";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { type DownloadRequest, getInputDataSet, hasDownloadFlagInUrl } from "@/kit/report/headless";
import { formatOf } from "@/kit/report/write-report";
import type { ReportProps } from "../framework/definition";
import { ReportHeader } from "../framework/ReportHeader";
import { LoadingCard } from "../framework/SectionBody";
import { UnattendedFile } from "../framework/UnattendedFile";
import type { Catalogue } from "./catalogue";
import { CustomReportBuilder } from "./CustomReportBuilder";
import { CustomReportView } from "./CustomReportView";
import { type Draft, inWholeIntervals, recordOf } from "./draft";
import { type CustomReportOptions, optionsOfHost } from "./options";
import { fileOf, makeCustomReport } from "./order";
import type { PredefinedReportOptions } from "./predefined/options";
import { PredefinedParameterReport } from "./predefined/PredefinedParameterReport";
import { loadCatalogue } from "./requests";
import "../framework/report-page.css";

interface Props extends ReportProps {
  /** With the `type` "pre_defined". */
  options?: PredefinedReportOptions;
}

interface State {
  catalogue?: Catalogue;
  failure?: Failure;
  /** What a host program wants. */
  inputDataSet?: DownloadRequest;
  /** What the last report was made of: the builder goes on with it. */
  draft?: Draft;
  /** Of the report on screen; without it the builder is shown. */
  options?: CustomReportOptions;
}

/** The parameter report: first its builder, then the report. */
export class CustomReport extends Component<Props, State> {
  override state: State = {};
  private readonly slots = new RequestSlots();

  override componentDidMount() {
    void this.load();
  }

  override componentWillUnmount() {
    this.slots.close();
  }

  private readonly load = async () => {
    const isCurrent = this.slots.claim("page");
    this.setState({ failure: undefined });
    try {
      const catalogue = await loadCatalogue(this.props);
      const isForHost = isCurrent() && hasDownloadFlagInUrl(this.props.history);
      const inputDataSet = isForHost ? await getInputDataSet() : undefined;
      if (isCurrent()) this.setState({ catalogue, inputDataSet });
    } catch (error) {
      const failure = failureOf(error);
      if (isCurrent()) this.setState({ failure });
    }
  };

  private readonly goBackPage = () => this.props.history.returnTo(getPagePath(this.props, "reports"));

  private readonly reportGenerate = (draft: Draft) =>
    this.setState(({ catalogue }) => ({ draft, options: recordOf(catalogue!, draft) }));

  private readonly closeReport = () => this.setState({ options: undefined });

  private renderBuilder() {
    const { catalogue, failure, draft } = this.state;
    return (
      <div className="report-page">
        <ReportHeader title="Select Your Requirements" onBack={this.goBackPage} />
        {failure && <FailedNotice failure={failure} onRetry={this.load} />}
        {!failure && !catalogue && <LoadingCard />}
        {catalogue && (
          <CustomReportBuilder
            catalogue={catalogue}
            page={this.props}
            draft={draft}
            reportGenerate={this.reportGenerate}
          />
        )}
      </div>
    );
  }

  private renderForHost(catalogue: Catalogue, input: DownloadRequest) {
    const format = formatOf(input.type);
    const order = { page: this.props, catalogue, options: inWholeIntervals(catalogue, optionsOfHost(input)) };
    const prepare = async () => {
      const askedAt = now();
      return fileOf(order, await makeCustomReport(order), askedAt, input.name || "Custom Report");
    };
    return (
      <div className="report-page">{format && <UnattendedFile prepare={prepare} format={format} />}</div>
    );
  }

  private renderContent() {
    // The views hub hands on neither.
    const { type = "custom", data_api = ["data"], options: predefined } = this.props;
    const { catalogue, options, draft, inputDataSet } = this.state;
    if (catalogue && inputDataSet) return this.renderForHost(catalogue, inputDataSet);
    if (!catalogue || (type === "custom" && !options)) return this.renderBuilder();
    const shared = { page: this.props, catalogue };
    if (type === "pre_defined" && predefined) {
      return <PredefinedParameterReport {...shared} options={predefined} onBack={this.goBackPage} />;
    }
    if (!options || !draft || !data_api.includes("data")) return null;
    return (
      <>
        <BackCloses onBack={this.closeReport} />
        <CustomReportView
          {...shared}
          options={options}
          draft={draft}
          reportGenerate={this.reportGenerate}
          onBack={this.closeReport}
        />
      </>
    );
  }

  override render() {
    return <div id="custom_report">{this.renderContent()}</div>;
  }
}
