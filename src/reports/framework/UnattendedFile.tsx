import { Component } from "react";
import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import type { Failure } from "@/data/requests/outcome";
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
  failure?: Failure;
}

/** Writes a file as soon as it is shown. A host program is told its name once it is saved, and only then. */
export class UnattendedFile extends Component<Props, State> {
  override state: State = {};
  private work?: AbortController;

  override componentDidMount() {
    void this.write();
  }

  override componentWillUnmount() {
    this.work?.abort();
  }

  private readonly write = async () => {
    this.work = new AbortController();
    const { signal } = this.work;
    this.setState({ failure: undefined });
    try {
      const file = await this.props.prepare();
      if (signal.aborted) return;
      const fileName = await saveReport(file, this.props.format, { signal });
      this.setState({ fileName });
      reportGenerationCompleted(fileName);
    } catch (error) {
      if (!signal.aborted) this.setState({ failure: fileFailureOf(error) });
    }
  };

  override render() {
    const { fileName, failure } = this.state;
    if (failure) return <FailedNotice failure={failure} onRetry={this.write} />;
    return (
      <output className="klvr-card report-saved" aria-busy={!fileName}>
        {fileName ? <CheckCircleOutlined aria-hidden /> : <AntSpin />}
        {fileName ? "Your report is saved as" : "Your report is being written"}
        {fileName && <strong>{fileName}</strong>}
      </output>
    );
  }
}
