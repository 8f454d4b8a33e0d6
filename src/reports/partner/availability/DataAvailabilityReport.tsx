import { Component } from "react";
import { getPagePath } from "@/data/page-paths";
import { type Outcome, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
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

interface State {
  /** Missing while it loads. With a host program's input nobody looks at the page. */
  start?: Outcome<[catalogue: Catalogue, inputDataSet: DownloadRequest | undefined]>;
}

const TITLE = "Data Availability Report";

/** How much of each asset's data arrived, day by day, and through which devices. */
export class DataAvailabilityReport extends Component<ReportProps, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();
  private giveTitleBack?: () => void;

  override componentDidMount() {
    this.giveTitleBack = showTitle(TITLE);
    void this.getFilterOptions();
  }

  override componentWillUnmount() {
    this.requests.close();
    this.giveTitleBack?.();
  }

  private readonly getFilterOptions = async () => {
    const isCurrent = this.requests.claim("start");
    this.setState({ start: undefined });
    const input = hasDownloadFlagInUrl(this.props) ? getInputDataSet() : undefined;
    const start = await settled(Promise.all([loadCatalogue(this.props), input]));
    if (isCurrent()) this.setState({ start });
  };

  private readonly goBackPage = () => this.props.history.push(getPagePath(this.props, "reports"));

  private renderContent() {
    const { start } = this.state;
    const header = { title: TITLE, onBack: this.goBackPage };
    if (start?.kind !== "done") {
      return (
        <>
          <ReportHeader {...header} />
          {start ? <FailedNotice message={start.message} onRetry={this.getFilterOptions} /> : <LoadingCard />}
        </>
      );
    }
    const [catalogue, input] = start.reply;
    if (!input) return <AvailabilityView page={this.props} catalogue={catalogue} header={header} />;
    const subject = { client_id: this.props.client_id, filters: filtersOfHost(input), catalogue };
    return <UnattendedFile format="xlsx" prepare={() => availabilityFile(subject, input.name || TITLE)} />;
  }

  override render() {
    return (
      <div id="data_avilability_reports" className="report-page">
        {this.renderContent()}
      </div>
    );
  }
}
