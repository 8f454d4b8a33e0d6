import type { SVGProps } from "react";
import ApartmentOutlined from "@ant-design/icons/ApartmentOutlined";
import PoweroffOutlined from "@ant-design/icons/PoweroffOutlined";
import ThunderboltFilled from "@ant-design/icons/ThunderboltFilled";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import type { Device } from "@/data/records";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import { StateTag } from "@/kit/text/StateTag";
import {
  batteryBars,
  batteryText,
  deviceTime,
  isOnline,
  powerState,
  powerText,
  type SignalBand,
  signalBand,
  signalText,
} from "./states";
import { useHasRecentData } from "./use-has-recent-data";
import "./devices.css";

interface Props {
  device: Device;
  /** What a table says in tooltips stands written: for a phone. */
  withText?: boolean;
}

/** Whether a device is online, and when it last sent data. */
export function LastData({ at, online }: { at: number | undefined; online: boolean }) {
  const state = online ? "Online" : "Offline";
  return (
    <span className="device-last-data" title="Last data received">
      <StateTag tone={online ? "good" : "neutral"}>{at ? state : "Never"}</StateTag>
      {at !== 0 && <span>{at ? deviceTime(at) : "Never"}</span>}
    </span>
  );
}

/** The same, judged by the age of the last data. */
export const RecentData = ({ at }: { at: number | undefined }) => (
  <LastData at={at || undefined} online={useHasRecentData(at)} />
);

const litBars = { Excellent: 4, Good: 3, Poor: 2, "No Signal": 0 };

const signalShapes = {
  gprs: ["M3 17v-2", "M8 17v-6", "M13 17V7", "M18 17V3"],
  wifi: [
    "M10 17h.01",
    "M7 13.5a4.5 4.5 0 0 1 6 0",
    "M4.2 10.2a8.5 8.5 0 0 1 11.6 0",
    "M1.5 7a12.5 12.5 0 0 1 17 0",
  ],
};

interface SignalMarkProps extends SVGProps<SVGSVGElement> {
  modem: "gprs" | "wifi";
  /** Without one no bar is lit. */
  band?: SignalBand;
}

export const SignalMark = ({ modem, band, className, ...rest }: SignalMarkProps) => (
  <svg
    {...rest}
    className={classes("device-signal", modem, band === "Poor" && "poor", className)}
    viewBox="0 0 20 20"
  >
    {signalShapes[modem].map((shape, index) => (
      <path key={shape} d={shape} className={band && index < litBars[band] ? "lit" : undefined} />
    ))}
  </svg>
);

function Signal({ device, modem }: Props & { modem: "gprs" | "wifi" }) {
  const band = isOnline(device) ? signalBand(device.device_signal_strength) : undefined;
  const text = signalText(device.device_signal_strength, isOnline(device));
  return (
    <AntTooltip title={text}>
      <SignalMark modem={modem} band={band} aria-label={text} />
    </AntTooltip>
  );
}

/** `none` stands for a device that names no modem. */
export function NetworkCell({ device, withText, none }: Props & { none?: string }) {
  const { device_modem_type: modem, device_sim_slot: slot } = device;
  if (modem === "ethernet") {
    return (
      <span className="device-cell">
        <ApartmentOutlined className={classes("device-mark", isOnline(device) && "on")} aria-hidden />
        Ethernet
      </span>
    );
  }
  if (modem !== "gprs" && modem !== "wifi") return none;
  return (
    <span className="device-cell">
      <Signal device={device} modem={modem} />
      <span>
        {modem === "gprs" ? "GPRS" : "Wi-Fi"}
        {modem === "gprs" && Boolean(slot) && <small>Sim {slot}</small>}
        {withText && <small>{signalText(device.device_signal_strength, isOnline(device))}</small>}
      </span>
    </span>
  );
}

const BARS = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9];

export const Battery = ({ lit }: { lit: number }) => (
  <span className={classes("device-battery", lit <= 2 && "low")} aria-hidden>
    {BARS.map((bar) => (
      <i key={bar} className={bar < lit ? "lit" : undefined} />
    ))}
  </span>
);

export function PowerCell({ device, withText }: Props) {
  const {
    device_power_status: power,
    device_battery_percent: percent,
    device_charging_status: charging,
  } = device;
  const online = isOnline(device);
  const text = powerText(power, online);
  return (
    <span className="device-cell">
      <AntTooltip title={text}>
        <PoweroffOutlined
          className={classes("device-mark", online && powerState(power).toLowerCase())}
          aria-label={text}
        />
      </AntTooltip>
      <span>
        {withText && <span className="device-power-text">{text}</span>}
        {percent !== undefined && (
          <span className="device-charge">
            {percent !== 0 && <Battery lit={online ? batteryBars(percent) : 0} />}
            {online && <small>{batteryText(percent)}</small>}
            {charging !== undefined &&
              (charging && online ? (
                <ThunderboltFilled className="charging" aria-label="Charging" title="Charging" />
              ) : (
                <ThunderboltOutlined aria-label="Not charging" title="Not charging" />
              ))}
          </span>
        )}
      </span>
    </span>
  );
}

/** The things that a device is fitted to. */
export function ThingsCell({ device, withText }: Props) {
  const [first = "-", ...others] = device.name ?? [];
  if (others.length === 0) return first;
  return (
    <AntTooltip title={others.join(", ")} trigger={withText ? "click" : "hover"}>
      <span>{`${first}, +${others.length} more`}</span>
    </AntTooltip>
  );
}
