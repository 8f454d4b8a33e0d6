import { Component } from "react";
import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import { RequestSlots } from "@/data/requests/slots";
import { AntSpin } from "@/kit/controls/AntSpin";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { reportGenerationCompleted } from "@/kit/report/headless";
import type { ReportFormat } from "@/kit/report/write-report";
import { fileFailureOf, type ReportFile, saveReport } from "./report-file";

interface Props {
  prepare(): Promise<ReportFile>;
  format: ReportFormat;
}

interface State {
  fileName?: string;
  failure?: string;
}

/** Writes a file as soon as it is shown. A host program is told its name once it is saved, and only then. */
export class UnattendedFile extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.write();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly write = async () => {
    const isCurrent = this.requests.claim("file");
    this.setState({ failure: undefined });
    try {
      const file = await this.props.prepare();
      if (!isCurrent()) return;
      const fileName = await saveReport(file, this.props.format);
      this.setState({ fileName });
      reportGenerationCompleted(fileName);
    } catch (error) {
      if (isCurrent()) this.setState({ failure: fileFailureOf(error) });
    }
  };

  override render() {
    const { fileName, failure } = this.state;
    if (failure) return <FailedNotice message={failure} onRetry={this.write} />;
    return (
      <output className="klvr-card report-saved" aria-busy={!fileName}>
        {fileName ? <CheckCircleOutlined aria-hidden /> : <AntSpin />}
        {fileName ? "Your report is saved as" : "Your report is being written"}
        {fileName && <strong>{fileName}</strong>}
      </output>
    );
  }
}
