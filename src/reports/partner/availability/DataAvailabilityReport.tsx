import { Component } from "react";
import { getPagePath } from "@/data/page-paths";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { type DownloadRequest, getInputDataSet, hasDownloadFlagInUrl } from "@/kit/report/headless";
import { showTitle } from "@/kit/text/page-title";
import type { ReportProps } from "../../framework/definition";
import { ReportHeader } from "../../framework/ReportHeader";
import { LoadingCard } from "../../framework/SectionBody";
import { UnattendedFile } from "../../framework/UnattendedFile";
import { AvailabilityView } from "./AvailabilityView";
import { type Catalogue, filtersOfHost } from "./filters";
import { availabilityFile, loadCatalogue } from "./requests";
import "../../framework/report-page.css";

/** With a host program's input nobody looks at the page. */
type Start = [catalogue: Catalogue, inputDataSet: DownloadRequest | undefined];

const TITLE = "Data Availability Report";

/** How much of each asset's data arrived, day by day, and through which devices. */
export class DataAvailabilityReport extends Component<ReportProps> {
  private giveTitleBack?: () => void;

  override componentDidMount() {
    this.giveTitleBack = showTitle(TITLE);
  }

  override componentWillUnmount() {
    this.giveTitleBack?.();
  }

  private readonly getFilterOptions = (): Promise<Start> => {
    const input = hasDownloadFlagInUrl(this.props) ? getInputDataSet() : undefined;
    return Promise.all([loadCatalogue(this.props), input]);
  };

  private readonly goBackPage = () => this.props.history.returnTo(getPagePath(this.props, "reports"));

  private renderContent({ data, failure, retry }: Answer<Start>) {
    const header = { title: TITLE, onBack: this.goBackPage };
    if (!data) {
      return (
        <>
          <ReportHeader {...header} />
          {failure ? <FailedNotice failure={failure} onRetry={retry} /> : <LoadingCard />}
        </>
      );
    }
    const [catalogue, input] = data;
    if (!input) return <AvailabilityView page={this.props} catalogue={catalogue} header={header} />;
    const subject = { client_id: this.props.client_id, filters: filtersOfHost(input), catalogue };
    return <UnattendedFile format="xlsx" prepare={() => availabilityFile(subject, input.name || TITLE)} />;
  }

  override render() {
    return (
      <div id="data_avilability_reports" className="report-page">
        <Asking ask={this.getFilterOptions}>{(answer) => this.renderContent(answer)}</Asking>
      </div>
    );
  }
}
