import { Component } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import FileExcelOutlined from "@ant-design/icons/FileExcelOutlined";
import FilePdfOutlined from "@ant-design/icons/FilePdfOutlined";
import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { AntModal } from "@/kit/controls/AntModal";
import { AntRadioButton } from "@/kit/controls/AntRadioButton";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import "./DownloadModal.css";

export type ExportFormat = "pdf" | "csv" | "xlsx";

interface Props {
  report_name?: string;
  /** The same as `report_name`. */
  label?: string;
  callback?: (format: ExportFormat) => void;
}

interface State {
  visible: boolean;
  exportFormat: ExportFormat;
  downloadOngoing: boolean;
}

const formats = [
  { value: "pdf", name: "PDF", icon: <FilePdfOutlined aria-hidden /> },
  { value: "csv", name: "CSV", icon: <FileTextOutlined aria-hidden /> },
  { value: "xlsx", name: "XLSX", icon: <FileExcelOutlined aria-hidden /> },
];

const blurredMask = { backdropFilter: "blur(20px)", background: "#ffffff50" };

/** Asks for the format of a report. The page opens it by its reference: `showModal()`. */
export class DownloadModal extends Component<Props, State> {
  override state: State = { visible: false, exportFormat: "pdf", downloadOngoing: false };
  private timer?: ReturnType<typeof setTimeout>;

  override componentWillUnmount() {
    clearTimeout(this.timer);
  }

  showModal = () => this.setState({ visible: true });

  handleOk = () => {
    this.setState({ downloadOngoing: true, visible: false });
    this.timer = setTimeout(() => {
      this.props.callback?.(this.state.exportFormat);
      this.hideDownloadingModal();
    }, 2000);
  };

  handleCancel = () => this.setState({ visible: false, downloadOngoing: false });

  hideDownloadingModal = () => this.setState({ downloadOngoing: false });

  override render() {
    const { visible, exportFormat, downloadOngoing } = this.state;
    const { report_name, label } = this.props;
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
                Please choose your required file format to download your <b>{report_name ?? label}</b> report.
              </p>
            </>
          }
          onCancel={this.handleCancel}
          footer={[
            <AntButton key="cancel" onClick={this.handleCancel}>
              Cancel
            </AntButton>,
            <AntButton key="download" type="primary" onClick={this.handleOk}>
              Download
            </AntButton>,
          ]}
        >
          <AntRadioGroup
            className="download-formats"
            value={exportFormat}
            onChange={(event) => this.setState({ exportFormat: event.target.value as ExportFormat })}
          >
            {formats.map(({ value, name, icon }) => (
              <AntRadioButton key={value} value={value}>
                {icon}
                {name}
              </AntRadioButton>
            ))}
          </AntRadioGroup>
        </AntModal>
        <AntModal
          visible={downloadOngoing}
          className="download-modal downloading"
          wrapClassName="report-download-modal-wrap"
          maskStyle={blurredMask}
          closable={false}
          centered
          width={200}
          footer={null}
        >
          <span className="download-icon">
            <DownloadOutlined aria-label="Downloading" />
          </span>
        </AntModal>
      </>
    );
  }
}
