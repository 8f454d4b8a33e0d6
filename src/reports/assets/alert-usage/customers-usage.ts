import type { Customer, CustomerAlertUsage } from "@/data/records";
import type { ReportRecord } from "@/kit/report/description";
import { namesOf } from "../../figures/names";
import { type Column, columnsOf, type ReportBuilder } from "../../framework/builder";
import { sectionTable } from "../../framework/file-blocks";
import { type Channel, channelsOf, usageTitleBlocks } from "./channels";

export interface CustomersUsage {
  media: string[];
  customers: Pick<Customer, "id" | "name">[];
  usage: CustomerAlertUsage[];
}

const channelColumns = ({ name, prefix }: Channel): Column[] => [
  { dataIndex: `${prefix}_opening_balance`, title: `${name} Opening Balance` },
  { dataIndex: `${prefix}_consumption`, title: `${name} Consumption` },
  {
    dataIndex: `${prefix}_subscription_added`,
    title: `${name} New Subscription Added`,
    fileTitle: "New Subscription Added",
  },
  { dataIndex: `${prefix}_closing_balance`, title: `${name} Closing balance` },
];

function figuresOf(entry: CustomerAlertUsage, channels: Channel[]): ReportRecord {
  const figures: ReportRecord = {};
  for (const { key, prefix } of channels) {
    figures[`${prefix}_opening_balance`] = entry[key]?.opening_balance;
    figures[`${prefix}_consumption`] = entry[key]?.consumption;
    figures[`${prefix}_subscription_added`] = entry[key]?.subscription;
    figures[`${prefix}_closing_balance`] = entry[key]?.closing_balance;
  }
  return figures;
}

/** In a PDF each channel has pages of its own: their columns of subscriptions have the same title. */
const pages = { rowsPerPage: 15, columnsPerPage: 6 };

/** The message balances of all things that serve a partner's customers. */
export const customersAlertUsage: ReportBuilder<CustomersUsage> = {
  name: "customers alert usage",
  build({ media, customers, usage }, things) {
    if (media.length === 0) return [{ columns: [], rows: [] }];
    const channels = channelsOf(media);
    const thingNames = namesOf(things);
    const customerNames = namesOf(customers);
    const columns = [
      ...columnsOf({ thing: "Thing", customer: "Customer" }),
      ...channels.flatMap(channelColumns),
    ];
    const rows = usage.map((entry) => ({
      thing: thingNames.get(Number(entry.thing_id)) ?? "",
      customer: customerNames.get(Number(entry.customer_id)) ?? "",
      ...figuresOf(entry, channels),
    }));
    return [{ columns, rows }];
  },
  titleBlocks: usageTitleBlocks,
  blocks: (sections) => sections.map((section) => sectionTable(section, pages)),
};
