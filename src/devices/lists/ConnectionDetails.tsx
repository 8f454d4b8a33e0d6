import { useState } from "react";
import ApiOutlined from "@ant-design/icons/ApiOutlined";
import CopyOutlined from "@ant-design/icons/CopyOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { AntModal } from "@/kit/controls/AntModal";
import { Select } from "@/kit/controls/plain";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { DeviceRow } from "./rows";

async function copyToClipboard(shown: Element, message: string) {
  try {
    await navigator.clipboard.writeText(shown.textContent);
  } catch {
    // Web views and plain http refuse the clipboard, but still copy what is selected.
    getSelection()?.selectAllChildren(shown);
    if (!document.execCommand("copy"))
      return notifyUser("error", "The text could not be copied. Please select it and copy it by hand.");
  }
  notifyUser("success", message);
}

interface LineProps {
  label: string;
  value?: string | number;
  /** What is said after a copy; without it the line has no such button. */
  copied?: string;
}

const Line = ({ label, value, copied }: LineProps) => (
  <div className="device-connection-line">
    <span>{label}</span>
    <code>{value || "NA"}</code>
    {copied && (
      <button
        type="button"
        className="klvr-button-link"
        disabled={!value}
        onClick={({ currentTarget }) => void copyToClipboard(currentTarget.previousElementSibling!, copied)}
      >
        <CopyOutlined aria-hidden /> Copy
      </button>
    )}
  </div>
);

function Details({ device }: { device: DeviceRow }) {
  const protocols = device.device_auth_protocols ?? {};
  const names = Object.keys(protocols);
  const [chosen, choose] = useState(() =>
    names.filter((name) => Number(protocols[name]?.is_default) === 1).pop(),
  );
  const protocol = chosen === undefined ? undefined : protocols[chosen];
  return (
    <div className="device-connection">
      <Line label="Device Type : " value={device.type_name} />
      <Line label="Serial Id : " value={device.qr_code} />
      <Line label="Key : " value={device.device_auth_token} copied="Device key copied to clipboard" />
      {names.length > 0 && (
        <>
          <Select
            aria-label="Protocol"
            placeholder="Select a protocol"
            options={names.map((value) => ({ value }))}
            value={chosen}
            onChange={choose}
          />
          <Line label="Domain :" value={protocol?.domain} copied="Domain copied to clipboard" />
          <Line label="IP : " value={protocol?.ip} copied="IP copied to clipboard" />
          <Line label="Port : " value={protocol?.port} copied="Port copied to clipboard" />
          <Line
            label="Authentication Packet :"
            value={protocol?.auth_packet}
            copied="Authentication Packet copied to clipboard"
          />
        </>
      )}
    </div>
  );
}

/** What a gateway of another make has to be told, to reach the platform. */
export const ConnectionDetails = ({ device, onClose }: { device: DeviceRow; onClose(): void }) => (
  <AntModal
    visible
    centered
    title={
      <>
        <ApiOutlined aria-hidden /> Connection Details
      </>
    }
    footer={<AntButton onClick={onClose}>Close</AntButton>}
    onCancel={onClose}
  >
    <Details device={device} />
  </AntModal>
);
