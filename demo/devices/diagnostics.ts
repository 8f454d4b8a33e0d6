import { range, sortBy } from "es-toolkit";
import type { DeviceErrorLog, DeviceTrendPoint, RawLog } from "@/data/records";
import { assetOf } from "../world/assets";
import { DAY, HOUR, MINUTE } from "../world/calendar";
import { now } from "../world/clock";
import { choose, random, round, wave } from "../world/noise";
import type { StoredDevice } from "./seeds";
import { lastReportOf } from "./store";

/** The platform forgets older diagnostics. */
const KEPT = 400 * DAY;

/** By `error_type`: 1 power, 2 network, 3 sensor. */
const troubles = [
  [2, "No Network", "The modem found no network"],
  [2, "Server Timeout", "The server did not answer within 30 s"],
  [2, "Weak Signal", "Signal strength fell below 6"],
  [1, "Mains Lost", "Supply lost, running on battery"],
  [1, "Low Voltage", "Supply fell below 10.5 V"],
  [3, "CRC Mismatch", "Damaged frame from slave 1"],
  [3, "No Response", "Slave 1 did not answer, 3 tries"],
  [4, "Watchdog Reset", "Restarted by the watchdog"],
] as const;

const errorOf = (timestamp: number, [error_type, error_name, error_message]: (typeof troubles)[number]) =>
  ({ timestamp, error_type, error_name, error_message }) satisfies DeviceErrorLog;

/** What a device went through in a window. All of it follows from the outages of its connection. */
export class DeviceHistory {
  /** Newest first; one that still lasts has no end. */
  readonly outages: { start: number; end: number }[];
  private readonly from: number;
  private readonly upto: number;

  constructor(
    private readonly device: StoredDevice,
    from: number,
    upto: number,
  ) {
    const last = lastReportOf(device);
    const asset = assetOf(device.thing_ids[0] ?? 0);
    this.upto = Math.min(upto, now());
    // Of a device that was never heard of, nothing is known.
    this.from = last ? Math.max(from, now() - KEPT) : this.upto + 1;
    const inStock = device.is_on_bench ? [] : [{ start: last, end: Infinity }];
    const all =
      this.from > this.upto ? [] : (asset?.connection.outages(this.from, this.upto + HOUR) ?? inStock);
    const outages = all
      .filter(({ start }) => start <= now())
      // For all the platform knows, the present one began with the last report.
      .map((outage) => (outage.end > now() ? { start: last, end: Infinity } : outage))
      .filter(({ start }) => start <= this.upto);
    this.outages = sortBy(outages, [({ start }) => -start]);
  }

  private readonly outageAt = (at: number) => this.outages.find(({ start, end }) => start < at && at < end);

  private readonly isHeard = (at: number) => !this.outageAt(at);

  /** Every third outage is a loss of supply; the others are the network's. */
  private readonly isPowerCut = (start: number) => random(this.device.id, start, 1) < 1 / 3;

  private times(step: number): number[] {
    return range(Math.ceil(this.from / step), Math.floor(this.upto / step) + 1).map((count) => count * step);
  }

  get modem() {
    return this.device.device_modem_type || "gprs";
  }

  signalAt(at: number): number {
    const usual = this.device.device_signal_strength ?? 18;
    return Math.max(1, Math.min(31, Math.round(usual + 4 * wave(at / 20, random(this.device.id)))));
  }

  trend(): DeviceTrendPoint[] {
    const step = Math.max(10 * MINUTE, Math.ceil((this.upto - this.from) / 500));
    const edges = this.outages
      .flatMap(({ start, end }) => [start + 1, end])
      .filter((at) => at >= this.from && at <= this.upto);
    return [...this.times(step), ...edges].map((timestamp) => {
      const outage = this.outageAt(timestamp);
      if (outage) return { timestamp, status: 0, ac_power: this.isPowerCut(outage.start) ? 0 : 1 };
      return {
        timestamp,
        status: 1,
        ac_power: 1,
        network_type: this.modem,
        signal_strength: this.signalAt(timestamp),
        ...(Boolean(this.device.device_battery_percent) && {
          battery_voltage: round(4 + 0.15 * wave(timestamp / 40, 0.3)),
        }),
      };
    });
  }

  strengths = () =>
    this.times(6 * HOUR)
      .filter(this.isHeard)
      .map((timestamp) => ({ timestamp, strength: this.signalAt(timestamp) }));

  /** Reports by the minute: those sent at once, and those kept through an outage. */
  reportCounts() {
    const minutes = (outages: typeof this.outages) =>
      outages.reduce(
        (sum, { start, end }) => sum + (Math.min(end, this.upto) - Math.max(start, this.from)) / MINUTE,
        0,
      );
    return {
      realtime: Math.max(0, Math.round((this.upto - this.from) / MINUTE - minutes(this.outages))),
      historical: Math.round(minutes(this.ended())),
    };
  }

  /** After each of these the device sent a file of what it had kept. */
  ended = () => this.outages.filter(({ end }) => end <= this.upto);

  /** Newest first. Every fourth device is badly wired, and complains all day. */
  errors() {
    const { id } = this.device;
    const chance = id % 4 === 0 ? 0.5 : 0.04;
    const everyday = this.times(HOUR)
      .filter((hour) => random(id, hour, 2) < chance)
      .map((hour) =>
        errorOf(hour + Math.floor(HOUR * random(id, hour, 3)), choose(troubles.slice(1), id, hour, 4)),
      );
    const causes = this.outages.map(({ start }) =>
      errorOf(start - MINUTE, troubles[this.isPowerCut(start) ? 3 : 0]),
    );
    const within = [...everyday, ...causes].filter(
      ({ timestamp: at }) => at >= this.from && at <= this.upto && this.isHeard(at),
    );
    return sortBy(within, [({ timestamp }) => -timestamp]);
  }

  /** Newest first: a report every five minutes and its receipt, and a note of each new connection. */
  rawLogs(): RawLog[] {
    const exchanges = this.times(5 * MINUTE)
      .filter(this.isHeard)
      .flatMap((at) => [
        { timestamp: at * 1000, raw_log_sent_by: 1, message: this.packetAt(at) },
        { timestamp: at * 1000 + 240, raw_log_sent_by: 2, message: JSON.stringify({ ack: at }) },
      ]);
    const notes = this.ended().map(({ end }) => ({
      timestamp: end * 1000,
      message: "Connection established",
    }));
    return sortBy([...exchanges, ...notes], [({ timestamp }) => -timestamp]);
  }

  packetAt = (at: number) =>
    JSON.stringify({
      id: this.device.qr_code,
      t: at,
      net: this.modem,
      rssi: this.signalAt(at),
      fw: this.device.firmware_version,
    });

  /** What the device kept during the window, a line for each minute. */
  dataFile = () =>
    this.times(MINUTE)
      .map((at) => `${this.packetAt(at)}\n`)
      .join("");
}
