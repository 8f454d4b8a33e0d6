import { Component } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import FileExcelOutlined from "@ant-design/icons/FileExcelOutlined";
import { RequestSlots } from "@/data/requests/slots";
import { AntDragger } from "@/kit/controls/AntDragger";
import { notifyUser } from "@/kit/feedback/notify-user";
import { phone } from "@/phone";
import type { SpreadsheetRecord } from "./read-spreadsheet";
import "./SpreadsheetPicker.css";

export interface PickedSheet {
  name: string;
  records: SpreadsheetRecord[];
}

interface Props {
  /** Name of the file that the page holds. */
  fileName?: string;
  /** A file was read; nothing when the former one is removed, or another is being read. */
  onPick(sheet: PickedSheet | undefined): void;
  sample: { name: string; load(): Promise<Blob> };
  text?: string;
  sampleText?: string;
  /** For a sample that has gone into the phone's folder. */
  savedText?: string;
  /** For a file of another kind. */
  wrongTypeText?: string;
  /** For one that only has the name of a spreadsheet. */
  unreadableText?: string;
}

const SPREADSHEET = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";
/** Android's container lets people choose by these types alone; a computer may only know the endings. */
const ACCEPTED = `${SPREADSHEET},application/vnd.ms-excel,.xlsx,.xls`;

/** Where a spreadsheet is chosen and read. What its rows must hold is the page's matter. */
export class SpreadsheetPicker extends Component<Props, { reading?: string }> {
  override state: { reading?: string } = {};
  private readonly requests = new RequestSlots();

  override componentWillUnmount() {
    this.requests.close();
  }

  private async read(file: File) {
    const { wrongTypeText = "Select a valid file!" } = this.props;
    if (!/\.xlsx?$/i.test(file.name)) return notifyUser("error", wrongTypeText);
    const isCurrent = this.requests.claim("file");
    this.props.onPick(undefined);
    this.setState({ reading: file.name });
    const reader = await import("./read-spreadsheet").catch(() => undefined);
    const records = await reader?.readSpreadsheet(file).catch(() => undefined);
    if (!isCurrent()) return;
    this.setState({ reading: undefined });
    if (!reader) notifyUser("error", "The file was not read. Check the connection, or reload the page.");
    else if (records) this.props.onPick({ name: file.name, records });
    else notifyUser("error", this.props.unreadableText ?? `${file.name} could not be read as a spreadsheet.`);
  }

  private readonly remove = () => {
    this.requests.close();
    this.setState({ reading: undefined });
    this.props.onPick(undefined);
  };

  private readonly saveSample = async () => {
    const { sample, savedText = "Sample file is downloaded" } = this.props;
    const file = await sample.load().catch(() => undefined);
    if (!file) return notifyUser("error", "The sample file could not be downloaded.");
    try {
      // A phone opens it by its type, which hosts of plain files needn't know.
      const saved = await phone.saveFile(sample.name, new Blob([file], { type: SPREADSHEET }));
      if (saved === "saved") notifyUser("success", savedText);
    } catch (error) {
      notifyUser("error", error instanceof Error ? error.message : "Unable to download");
    }
  };

  override render() {
    const { text = "Click or drag a file to this area", sampleText = "Download sample file" } = this.props;
    const fileName = this.state.reading ?? this.props.fileName;
    return (
      <div className="spreadsheet-picker">
        <AntDragger
          accept={ACCEPTED}
          fileList={[]}
          beforeUpload={(file) => {
            void this.read(file);
            return false;
          }}
        >
          <FileExcelOutlined aria-hidden />
          <p>{text}</p>
          <small>.xlsx, .xls</small>
        </AntDragger>
        {fileName && (
          <div className="spreadsheet-picked" aria-busy={Boolean(this.state.reading)}>
            <span>{fileName}</span>
            <button type="button" className="klvr-icon-button" aria-label="Remove file" onClick={this.remove}>
              <DeleteOutlined />
            </button>
          </div>
        )}
        <button type="button" className="klvr-button-link" onClick={this.saveSample}>
          <DownloadOutlined aria-hidden /> {sampleText}
        </button>
      </div>
    );
  }
}
