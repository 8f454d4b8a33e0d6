import { listOf } from "@/data/lenient";
import type { ChannelUsage, ThingAlertUsage } from "@/data/records";
import { formatTime, nearestDay, startOf, type TimeRange } from "@/data/time";
import { heading, summaryTable } from "@/kit/report/blocks";
import {
  columnsIn,
  columnsOf,
  type ReportBuilder,
  type Section,
  type SummaryItem,
} from "../../framework/builder";
import { sectionTable } from "../../framework/file-blocks";
import { type Channel, channelCells, channelsOf, FILE_MONTH, usageTitleBlocks } from "./channels";

export interface ThingsUsage {
  media: string[];
  usage: ThingAlertUsage[];
}

export interface UsageSection extends Section {
  /** The whole period of each channel. */
  balances: { channel: string; items: SummaryItem[] }[];
}

/** Other programs may read the files by these. */
const usageSheetTitles: Record<Channel["key"], string> = {
  sms: "SMS Average daily Usage",
  whatsapp: "Whatsapp Average Daily UsageDaily ",
};

const channelColumns = ({ key, name }: Channel) =>
  columnsIn(
    key,
    columnsOf<ChannelUsage>({
      opening_balance: `${name} Opening Balance`,
      closing_balance: `${name} Closing Balance`,
      consumption: { title: `${name} Usage`, sheetTitle: usageSheetTitles[key] },
    }),
  );

type Month = NonNullable<ThingAlertUsage["data"]>[number] & { time: number };

/**
 * The user's months in the period. Where the customer's begin at another hour, the platform's first or
 * last one may be the few hours of a month that lies beside the period.
 */
function monthsOf({ data }: ThingAlertUsage, [, upto]: TimeRange): Month[] {
  const months = listOf(data).map((month) => ({ ...month, time: startOf("month", nearestDay(month.time)) }));
  return [...new Map(months.map((month) => [month.time, month])).values()].filter(({ time }) => time <= upto);
}

const rowOf = (month: Month, channels: Channel[], pattern: string) => ({
  month: formatTime(month.time, pattern),
  ...channelCells(month, channels),
});

function balanceItems({ kpi }: ThingAlertUsage, { key, name }: Channel): SummaryItem[] {
  const usage = kpi?.[key];
  return [
    { name: "Closing Balance", value: usage?.closing_balance ?? "-" },
    { name: "Opening Balance", value: usage?.opening_balance ?? "-" },
    { name: "New Subscription added", value: usage?.subscription ?? "-" },
    { name: `${name} Usage`, value: usage?.consumption ?? "-" },
  ];
}

/** The message balances of each thing, month by month, as the platform counts them. */
export const thingsAlertUsage: ReportBuilder<ThingsUsage, unknown, UsageSection> = {
  name: "things alert usage",
  build({ media, usage }, things, { isFile, range }) {
    const channels = channelsOf(media);
    const hasMedia = media.length > 0;
    const columns = hasMedia
      ? [...columnsOf<ReturnType<typeof rowOf>>({ month: "Month" }), ...channels.flatMap(channelColumns)]
      : [];
    const entries = new Map(usage.map((entry) => [Number(entry.thing_id), entry]));
    return things.map(({ id, name }) => {
      const entry = hasMedia ? entries.get(id) : undefined;
      return {
        thing: { id, name },
        balances: channels.map((one) => ({
          channel: one.name,
          items: entry ? balanceItems(entry, one) : [],
        })),
        columns,
        rows: entry
          ? monthsOf(entry, range).map((month) => rowOf(month, channels, isFile ? FILE_MONTH : "MMM YYYY"))
          : [],
      };
    });
  },
  titleBlocks: usageTitleBlocks,
  blocks: (sections) =>
    sections.flatMap((section, place) => [
      heading(section.thing!.name, { isMajor: true, size: 14, newPage: place > 0 }),
      heading("Summary", { size: 12 }),
      ...section.balances.map(({ channel, items }) => summaryTable(items, [channel, ""])),
      heading("Detailed Data", { size: 12, newPage: true }),
      sectionTable(section),
    ]),
};
