import { formatTime, now } from "@/data/time";
import { titleBand } from "@/kit/report/blocks";
import type { Context } from "../../framework/builder";
import { dateTimeText } from "../../framework/file-blocks";

/** The channels whose messages are paid for one by one. `prefix` begins the fields of their columns. */
const channels = [
  { key: "sms", name: "SMS", prefix: "sms" },
  { key: "whatsapp", name: "Whatsapp", prefix: "wa" },
] as const;

export type Channel = (typeof channels)[number];

/** Those among an application's media, always in the same order. */
export const channelsOf = (media: readonly string[]): Channel[] =>
  channels.filter(({ key }) => media.includes(key));

export const FILE_MONTH = "MMM, YYYY";

export const usageTitleBlocks = ({ range }: Context) => [
  titleBand({
    title: "Alert Usage Report",
    period: `From: ${range.map((at) => formatTime(at, FILE_MONTH)).join(" to ")}`,
    notes: [`Generated on: ${dateTimeText(now())}`],
    colour: [245, 135, 65],
  }),
];
