import { wholeInventory } from "@/data/records/whole-production";
import { lookupsOf } from "@/production/items/lookups";
import { stockOf } from "@/production/items/rows";
import { openServedPage } from "./browser";
import type { Figure } from "./measure";
import { inventoryOf, options } from "./production/inventory";

const reply = inventoryOf(10_000);
const text = JSON.stringify(reply);

const page = await openServedPage("production/page.tsx");
await page.waitForSelector("#of10000 .ant-table-row");
await page.waitForSelector("#of100 .ant-table-row");

export default [
  {
    name: "rows of 10,000 production items against parsing their JSON",
    work: () => stockOf(wholeInventory(reply), lookupsOf(options)),
    against: () => JSON.parse(text),
    atMost: 5,
  },
  {
    name: "a keystroke in the search of 10,000 production items against one at 100",
    work: () => page.evaluate("typeInMany()"),
    against: () => page.evaluate("typeInFew()"),
    atMost: 3,
  },
] satisfies Figure[];
