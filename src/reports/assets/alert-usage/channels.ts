import type { ChannelUsage } from "@/data/records";
import { formatTime } from "@/data/time";
import { smallBand } from "@/kit/report/blocks";
import type { ReportRecord } from "@/kit/report/description";
import { cellsIn, type Context } from "../../framework/builder";
import { dateTimeText } from "../../framework/file-blocks";

/** The channels whose messages are paid for one by one. */
const channels = [
  { key: "sms", name: "SMS" },
  { key: "whatsapp", name: "Whatsapp" },
] as const;

export type Channel = (typeof channels)[number];

/** Those among an application's media, always in the same order. */
export const channelsOf = (media: readonly string[]): Channel[] =>
  channels.filter(({ key }) => media.includes(key));

/** What the platform counted for each of them, side by side in one row. */
export const channelCells = (
  usage: Partial<Record<Channel["key"], ChannelUsage>>,
  channels: Channel[],
): ReportRecord => Object.assign({}, ...channels.map(({ key }) => cellsIn(key, { ...usage[key] })));

export const FILE_MONTH = "MMM, YYYY";

export const usageTitleBlocks = ({ range, askedAt }: Context) => [
  smallBand(
    "Alert Usage Report",
    `From: ${range.map((at) => formatTime(at, FILE_MONTH)).join(" to ")}`,
    `Generated on: ${dateTimeText(askedAt)}`,
  ),
];
