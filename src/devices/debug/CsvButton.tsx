import { Component } from "react";
import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import { settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { AntButton } from "@/kit/controls/AntButton";
import { notifyUser } from "@/kit/feedback/notify-user";
import { Report } from "@/kit/files/data-export/Report";
import type { ReportData } from "@/kit/files/data-export/report-data";

interface Props {
  /** Why there can be no file at present. */
  objection?: string;
  fetchReport(): Promise<ReportData>;
  doneText: string;
}

interface State {
  isBusy: boolean;
  report?: ReportData;
}

export class CsvButton extends Component<Props, State> {
  override state: State = { isBusy: false };
  private readonly requests = new RequestSlots();

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly download = async () => {
    const { objection, fetchReport } = this.props;
    if (objection) return notifyUser("warning", objection, "corner");
    const isCurrent = this.requests.claim("file");
    this.setState({ isBusy: true });
    const outcome = await settled(fetchReport());
    if (!isCurrent()) return;
    if (outcome.kind === "done") return this.setState({ report: outcome.reply });
    this.rest();
    notifyUser("error", outcome.message, "corner");
  };

  private readonly rest = () => this.setState({ isBusy: false, report: undefined });

  private readonly handleDone = () => {
    this.rest();
    notifyUser("success", this.props.doneText, "corner");
  };

  override render() {
    const { isBusy, report } = this.state;
    return (
      <>
        <AntButton
          icon={<FileTextOutlined aria-hidden />}
          aria-label="Download CSV"
          loading={isBusy}
          disabled={isBusy}
          onClick={this.download}
        >
          Download CSV
        </AntButton>
        {report && <Report report_data={report} onReportDone={this.handleDone} onReportFailed={this.rest} />}
      </>
    );
  }
}
