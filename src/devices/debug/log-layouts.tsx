import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import CloudDownloadOutlined from "@ant-design/icons/CloudDownloadOutlined";
import CloudOutlined from "@ant-design/icons/CloudOutlined";
import DisconnectOutlined from "@ant-design/icons/DisconnectOutlined";
import InfoCircleOutlined from "@ant-design/icons/InfoCircleOutlined";
import LinkOutlined from "@ant-design/icons/LinkOutlined";
import TabletOutlined from "@ant-design/icons/TabletOutlined";
import type { DeviceDataFile, DeviceErrorLog } from "@/data/records";
import { formatTime } from "@/data/time";
import { isWebAddress } from "@/data/web-address";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { DEVICE_ZONE } from "../shared/states";
import { classOf, classWord } from "./errors";
import type { LogLayout } from "./LogTable";
import { logTime, type OfflineLogRow, type RawLogRow } from "./rows";

function errorTags({ error_type, error_name }: DeviceErrorLog) {
  if (!error_type) return "-";
  const style = { background: classOf(error_type).tint };
  return (
    <span className="debug-tags">
      <span style={style}>{classWord(error_type)}</span>
      {error_name && <span style={style}>{error_name}</span>}
    </span>
  );
}

const errorText = ({ error_type, error_message }: DeviceErrorLog) =>
  error_message ? `${classWord(error_type)} : ${error_message}` : "-";

export const errorLog: LogLayout<DeviceErrorLog> = {
  pageSize: 10,
  columns: [
    { key: "timestamp", title: "Timestamp", width: "25%", cell: (row) => logTime(row.timestamp) },
    { key: "error_type", title: "Tags", width: "25%", cell: errorTags },
    { key: "error_message", title: "Errors", width: "50%", cell: errorText },
  ],
  card: (row) => (
    <>
      <small>{logTime(row.timestamp)}</small>
      {errorTags(row)}
      <span>{errorText(row)}</span>
    </>
  ),
};

const senders = {
  server: { name: "Server", Icon: CloudOutlined },
  device: { name: "Device", Icon: TabletOutlined },
  info: { name: "Info", Icon: InfoCircleOutlined },
};

function senderMark({ raw_log_sent_by }: RawLogRow) {
  const { name, Icon } = senders[raw_log_sent_by];
  return (
    <AntTooltip title={name} placement="left">
      <Icon aria-label={name} />
    </AntTooltip>
  );
}

const packet = ({ message }: RawLogRow) => <code>{message || "-"}</code>;

export const rawLog: LogLayout<RawLogRow> = {
  pageSize: 100,
  columns: [
    { key: "sl_no", title: "Sl No", width: "10%", align: "center", cell: (row) => row.sl_no },
    { key: "date", title: "Date&Time", width: "20%", cell: (row) => row.date },
    { key: "raw_log_sent_by", title: "Message By", width: "15%", align: "center", cell: senderMark },
    { key: "message", title: "Data Packet", width: "55%", cell: packet },
  ],
  card: (row) => (
    <>
      <small>{`${row.sl_no} · ${row.date} · ${senders[row.raw_log_sent_by].name}`}</small>
      {packet(row)}
    </>
  ),
};

const offline = (text: string | number) => <span className="debug-offline">{text}</span>;
const online = (text: string) => <span className="debug-online">{text}</span>;

const offlineTitle = (
  <span className="debug-offline">
    <DisconnectOutlined aria-hidden /> Offline Date Time
  </span>
);
const onlineTitle = (
  <span className="debug-online">
    <LinkOutlined aria-hidden /> Online Date Time
  </span>
);

export const offlineLog: LogLayout<OfflineLogRow> = {
  pageSize: 10,
  hasJumper: true,
  columns: [
    { key: "sl_no", title: "Sl No", width: "10%", align: "center", cell: (row) => row.sl_no },
    { key: "offline_date", title: offlineTitle, width: "30%", cell: (row) => offline(row.offline_date) },
    { key: "online_date", title: onlineTitle, width: "30%", cell: (row) => online(row.online_date) },
    {
      key: "duration",
      title: offline("Offline Duration"),
      width: "30%",
      cell: (row) => offline(row.duration),
    },
  ],
  card: (row) => (
    <dl>
      <dt>Offline Date Time</dt>
      <dd>{offline(row.offline_date)}</dd>
      <dt>Online Date Time</dt>
      <dd>{online(row.online_date)}</dd>
      <dt>Offline Duration</dt>
      <dd>{row.duration}</dd>
    </dl>
  ),
};

const fileDate = ({ timestamp }: DeviceDataFile) =>
  (timestamp && formatTime(timestamp, "DD-MM-YYYY", DEVICE_ZONE)) || "-";

function fileStatus({ status }: DeviceDataFile) {
  if (status !== "Processed" && status !== "Pending") return null;
  return (
    <span className={`debug-file-status ${status.toLowerCase()}`}>
      {status === "Processed" ? <CheckCircleOutlined aria-hidden /> : <ClockCircleOutlined aria-hidden />}{" "}
      {status}
    </span>
  );
}

const fileLink = ({ location }: DeviceDataFile) =>
  isWebAddress(location) && (
    <OutsideLink href={location} className="debug-file-link">
      <AntTooltip title="Download Text File">
        <CloudDownloadOutlined aria-label="Download Text File" />
      </AntTooltip>
    </OutsideLink>
  );

export const dataFiles: LogLayout<DeviceDataFile> = {
  pageSize: 10,
  hasJumper: true,
  columns: [
    { key: "date", title: "Date", width: "18%", align: "center", cell: fileDate },
    { key: "name", title: "File Name", width: "40%", cell: (row) => row.name },
    { key: "size", title: "Size", width: "14%", cell: (row) => row.size },
    { key: "status", title: "Status", width: "18%", align: "center", cell: fileStatus },
    { key: "action", title: "Action", width: "10%", align: "center", cell: fileLink },
  ],
  card: (row) => (
    <div className="debug-file">
      <div>
        <div>{row.name}</div>
        <small>{[fileDate(row), row.size].filter(Boolean).join(" · ")}</small> {fileStatus(row)}
      </div>
      {fileLink(row)}
    </div>
  ),
};
