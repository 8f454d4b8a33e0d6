/*
 * Times a search in a list of 5,000 customers against one of 50, and the dashboard's map against a
 * plain parse of the reply it draws.
 */
import { openPage } from "./browser";
import type { Figure } from "./measure";

async function open(count: number) {
  const page = await openPage("customers/page.tsx");
  // The module may still be running when openPage returns, and openList exists only once its last
  // statement has run.
  await page.waitForFunction("globalThis.openList");
  await page.evaluate(`openList(${count})`);
  await page.waitForSelector(".ant-table-row");
  return page;
}

const [large, small] = [await open(5000), await open(50)];

export default [
  {
    name: "a keystroke in the search of 5,000 customers against one at 50",
    work: () => large.evaluate("type()"),
    against: () => small.evaluate("type()"),
    atMost: 3,
  },
  {
    name: "the dashboard's map of 10,000 things against parsing their reply",
    work: () => small.evaluate("openMap()"),
    // In the other page, where no map is still being painted.
    against: () => large.evaluate("parseReply()"),
    atMost: 8,
  },
] satisfies Figure[];
