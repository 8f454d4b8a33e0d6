import { Component } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import FileExcelOutlined from "@ant-design/icons/FileExcelOutlined";
import FilePdfOutlined from "@ant-design/icons/FilePdfOutlined";
import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { AntModal } from "@/kit/controls/AntModal";
import { AntRadioButton } from "@/kit/controls/AntRadioButton";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { blurredMask } from "../controls/BottomDrawer";
import "./DownloadModal.css";

export type ExportFormat = "pdf" | "csv" | "xlsx";

interface Props {
  /** Without one the question names no report. */
  report_name?: string;
  /** Those that are offered, all three when missing. The first is chosen at first. */
  formats?: readonly ExportFormat[];
  /** Writes the file, and says so itself when that fails. The user sees it working until it has ended. */
  callback?: (format: ExportFormat, onProgress: (step: string) => void) => unknown;
}

interface State {
  visible: boolean;
  exportFormat?: ExportFormat;
  downloadOngoing: boolean;
  step?: string;
}

const allFormats = [
  { value: "pdf", title: "PDF", icon: <FilePdfOutlined aria-hidden /> },
  { value: "csv", title: "CSV", icon: <FileTextOutlined aria-hidden /> },
  { value: "xlsx", title: "XLSX", icon: <FileExcelOutlined aria-hidden /> },
] as const;

/** Asks for the format of a report. The page opens it by its reference: `showModal()`. */
export class DownloadModal extends Component<Props, State> {
  override state: State = { visible: false, downloadOngoing: false };

  private offered() {
    const { formats } = this.props;
    const offered = allFormats.filter(({ value }) => formats?.includes(value) ?? true);
    const wanted = this.state.exportFormat ?? formats?.[0];
    return { offered, chosen: (offered.find(({ value }) => value === wanted) ?? offered[0])?.value };
  }

  showModal = () => this.setState({ visible: true });

  handleOk = async () => {
    const { chosen } = this.offered();
    // The choice can still be pressed while it fades.
    if (!chosen || !this.state.visible) return;
    this.setState({ downloadOngoing: true, visible: false, step: undefined });
    try {
      await this.props.callback?.(chosen, (step) => this.setState({ step }));
    } finally {
      this.hideDownloadingModal();
    }
  };

  handleCancel = () => this.setState({ visible: false, downloadOngoing: false });

  hideDownloadingModal = () => this.setState({ downloadOngoing: false });

  override render() {
    const { visible, downloadOngoing, step = "Writing the file" } = this.state;
    const { offered, chosen } = this.offered();
    const name = this.props.report_name;
    return (
      <>
        <AntModal
          visible={visible}
          className="download-modal"
          wrapClassName="report-download-modal-wrap"
          maskStyle={blurredMask}
          closable={false}
          centered
          width={400}
          title={
            <>
              <DownloadOutlined className="download-icon" aria-hidden />
              <p className="heading">
                Please choose your required file format to download
                {name && (
                  <>
                    {" "}
                    your <b>{name}</b> report
                  </>
                )}
                .
              </p>
            </>
          }
          onCancel={this.handleCancel}
          footer={[
            <AntButton key="cancel" onClick={this.handleCancel}>
              Cancel
            </AntButton>,
            <AntButton key="download" type="primary" disabled={!chosen} onClick={this.handleOk}>
              Download
            </AntButton>,
          ]}
        >
          <AntRadioGroup
            className="download-formats"
            value={chosen}
            onChange={(event) => this.setState({ exportFormat: event.target.value as ExportFormat })}
          >
            {offered.map(({ value, title, icon }) => (
              <AntRadioButton key={value} value={value}>
                {icon}
                {title}
              </AntRadioButton>
            ))}
          </AntRadioGroup>
        </AntModal>
        <AntModal
          visible={downloadOngoing}
          className="download-modal downloading"
          wrapClassName="report-download-modal-wrap"
          // A blur would be painted anew with every move of the picture, and slow the writing down.
          maskStyle={{ background: "#ffffffb0" }}
          closable={false}
          centered
          width={260}
          footer={null}
        >
          <span className="download-icon">
            <DownloadOutlined aria-label="Downloading" />
          </span>
          <p className="download-step">{step}</p>
        </AntModal>
      </>
    );
  }
}
