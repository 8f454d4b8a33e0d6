import { Component, createRef, type ReactNode } from "react";
import { isEqual } from "es-toolkit";
import { DownloadModal } from "@/kit/dialogs/DownloadModal";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { OnProgress } from "@/kit/report/pdf-request";
import { type ReportFormat, showFileFailure } from "@/kit/report/write-report";
import { fileFailureOf, type ReportFile, saveReport } from "./report-file";

interface Props {
  /** "Daily" of "… your Daily report." */
  name?: string;
  /** All three when missing. For a single one nobody is asked, unless the question has a `name`. */
  formats?: readonly ReportFormat[];
  /** What the file is about. When it changes before the file is written, another one is prepared. */
  subject?: unknown;
  /** Loads and builds what is to be written. When it rejects, the user is told and gets no file. */
  prepare(): ReportFile | Promise<ReportFile>;
  /** Hears the name of each file. */
  onSaved?(fileName: string): void;
  /** Draws the button. */
  children(download: () => void, isBusy: boolean): ReactNode;
}

interface State {
  isBusy: boolean;
}

/** A download from the press to the saved file: prepare, ask for the format, write. It ends with its page. */
export class ReportDownload extends Component<Props, State> {
  override state: State = { isBusy: false };
  private readonly dialog = createRef<DownloadModal>();
  private file?: ReportFile;
  private work?: AbortController;

  override componentDidUpdate({ subject }: Props) {
    if (this.state.isBusy && !isEqual(subject, this.props.subject)) void this.prepare();
  }

  override componentWillUnmount() {
    this.work?.abort();
  }

  private readonly download = () => {
    if (this.state.isBusy) return;
    this.setState({ isBusy: true });
    void this.prepare();
  };

  private async prepare() {
    const { name, formats, prepare } = this.props;
    this.work?.abort();
    this.work = new AbortController();
    const { signal } = this.work;
    try {
      const file = await prepare();
      if (signal.aborted) return;
      this.file = file;
      if (formats?.length === 1 && !name) await this.downloadModalCallback(formats[0]!);
      else this.dialog.current?.showModal();
    } catch (error) {
      if (!signal.aborted) notifyUser("error", fileFailureOf(error).message, "toast");
    }
    if (!signal.aborted) this.setState({ isBusy: false });
  }

  private readonly downloadModalCallback = async (format: ReportFormat, onProgress?: OnProgress) => {
    const { file } = this;
    this.file = undefined;
    if (!file) return;
    const signal = this.work?.signal;
    await saveReport(file, format, { onProgress, signal }).then(this.props.onSaved, (error: unknown) => {
      if (!signal?.aborted) showFileFailure(error);
    });
  };

  override render() {
    const { name, formats, children } = this.props;
    return (
      <>
        {children(this.download, this.state.isBusy)}
        <DownloadModal
          ref={this.dialog}
          report_name={name}
          formats={formats}
          callback={this.downloadModalCallback}
        />
      </>
    );
  }
}
