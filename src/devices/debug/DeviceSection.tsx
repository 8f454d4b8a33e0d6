import type { ReactNode } from "react";
import ApartmentOutlined from "@ant-design/icons/ApartmentOutlined";
import DisconnectOutlined from "@ant-design/icons/DisconnectOutlined";
import LinkOutlined from "@ant-design/icons/LinkOutlined";
import PoweroffOutlined from "@ant-design/icons/PoweroffOutlined";
import ThunderboltFilled from "@ant-design/icons/ThunderboltFilled";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import { figureText } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { DeviceDebugDetails } from "@/data/records";
import { formatTime } from "@/data/time";
import { classes } from "@/kit/controls/classes";
import { StateTag } from "@/kit/text/StateTag";
import { Battery, SignalMark } from "../shared/cells";
import { batteryBars, DEVICE_ZONE, signalBand } from "../shared/states";

interface Props {
  details: Partial<DeviceDebugDetails>;
}

const Fact = ({ name, children }: { name?: string; children: ReactNode }) => (
  <li>
    {name && <span>{name}</span>}
    <b>{children}</b>
  </li>
);

function powerStatus({ mode_of_operation, ac_status }: Props["details"]) {
  if (mode_of_operation !== "ac" || typeof ac_status !== "boolean") return "NA";
  return ac_status ? "ON" : "OFF";
}

function NetworkFacts({
  details: { current_operating_network: modem, current_signal_strength: strength },
}: Props) {
  if (modem && !["gprs", "wifi", "ethernet"].includes(modem)) return null;
  const band = signalBand(strength);
  const signal = strength ? `${strength}${band ? ` (${band})` : ""}` : "No Signal";
  return (
    <>
      <Fact name="Network Mode : ">
        {modem === "ethernet" && <ApartmentOutlined aria-hidden />}
        {modem && modem !== "ethernet" && <SignalMark modem={modem} band={band} aria-hidden />}
        {modem ? { gprs: "GPRS", wifi: "Wi-Fi", ethernet: "Ethernet" }[modem] : "Unavailable"}
      </Fact>
      <Fact name="Signal Strength: ">{modem === "ethernet" ? "30" : signal}</Fact>
    </>
  );
}

/** A device's state at a glance; of a silent one, as it last reported it. */
export function DeviceSection({ details, withTemplate }: Props & { withTemplate: boolean }) {
  const { device_is_online: online, device_last_data_received_time: lastData, config_template } = details;
  const percent = numberOf(details.battery_percent);
  return (
    <ul className={classes("klvr-card debug-facts", !online && "silent")}>
      <Fact>
        <StateTag tone={online ? "good" : "neutral"}>
          {online ? <LinkOutlined aria-hidden /> : <DisconnectOutlined aria-hidden />}{" "}
          {online ? "Online" : "Offline"}
        </StateTag>
      </Fact>
      <Fact name="Last Data Received at : ">
        {lastData ? formatTime(lastData, "Do MMM YYYY, HH:mm", DEVICE_ZONE) : "No data received"}
      </Fact>
      <Fact name="Firmware : ">{details.firmware_current || "N/A"}</Fact>
      <Fact name="Power Status : ">
        <PoweroffOutlined aria-hidden /> {powerStatus(details)}
      </Fact>
      {percent > 0 && (
        <li>
          <span className="device-charge">
            <Battery lit={batteryBars(percent)} />
            {details.battery_charging ? (
              <ThunderboltFilled className="charging" aria-label="Charging" />
            ) : (
              <ThunderboltOutlined aria-label="Not charging" />
            )}
          </span>
          <b>{`Battery (${figureText(percent)}%)`}</b>
        </li>
      )}
      <NetworkFacts details={details} />
      {withTemplate && config_template && <Fact name="Template : ">{config_template}</Fact>}
    </ul>
  );
}
