import type { ChannelUsage, Customer, CustomerAlertUsage } from "@/data/records";
import { namesOf } from "../../figures/names";
import { columnsIn, columnsOf, type ReportBuilder } from "../../framework/builder";
import { sectionTable } from "../../framework/file-blocks";
import { type Channel, channelCells, channelsOf, usageTitleBlocks } from "./channels";

export interface CustomersUsage {
  media: string[];
  customers: Pick<Customer, "id" | "name">[];
  usage: CustomerAlertUsage[];
}

const channelColumns = ({ key, name }: Channel) =>
  columnsIn(
    key,
    columnsOf<ChannelUsage>({
      opening_balance: `${name} Opening Balance`,
      consumption: `${name} Consumption`,
      subscription: { title: `${name} New Subscription Added`, fileTitle: "New Subscription Added" },
      closing_balance: `${name} Closing balance`,
    }),
  );

/** In a PDF each channel has pages of its own: their columns of subscriptions have the same title. */
const pages = { rowsPerPage: 15, columnsPerPage: 6, namingColumns: 2 };

/** The message balances of all things that serve a partner's customers. */
export const customersAlertUsage: ReportBuilder<CustomersUsage> = {
  name: "customers alert usage",
  build({ media, customers, usage }, things) {
    if (media.length === 0) return [{ columns: [], rows: [] }];
    const channels = channelsOf(media);
    const thingNames = namesOf(things);
    const customerNames = namesOf(customers);
    const columns = [
      ...columnsOf<(typeof rows)[number]>({ thing: "Thing", customer: "Customer" }),
      ...channels.flatMap(channelColumns),
    ];
    const rows = usage.map((entry) => ({
      thing: thingNames.get(Number(entry.thing_id)) ?? "",
      customer: customerNames.get(Number(entry.customer_id)) ?? "",
      ...channelCells(entry, channels),
    }));
    return [{ columns, rows, turnsToCards: true }];
  },
  titleBlocks: usageTitleBlocks,
  blocks: (sections) => sections.map((section) => sectionTable(section, pages)),
};
