import { ThingCategoryId as Category } from "@/data/records";
import { customers, type DemoCustomer } from "../customers";

/** A customer's things are numbered within its own ten thousand. */
const IDS = 10_000;

/** The site pages know the things of one customer's warehouse by their ids. */
const SITE_CUSTOMER = 1381;
const warehouse: Partial<Record<number, number[]>> = {
  [Category.generator]: [8066],
  [Category.siteAsset]: [9039],
  [Category.energyMeter]: [9114, 9117, 9118, 9119, 9120, 9121, 9123, 9124],
};

export interface Numbered {
  id: number;
  category: number;
  /** Position among the customer's things of the category, from 0. */
  index: number;
  /** How many of the category the customer owns. */
  owned: number;
}

/** The ids of all that a customer owns. */
export function numberThings(customer: DemoCustomer): Numbered[] {
  const things: Numbered[] = [];
  for (const [key, owned = 0] of Object.entries(customer.owns)) {
    const category = Number(key);
    const fixed = customer.id === SITE_CUSTOMER ? warehouse[category] : undefined;
    for (let index = 0; index < owned; index++) {
      things.push({ id: fixed?.[index] ?? customer.id * IDS + things.length + 1, category, index, owned });
    }
  }
  return things;
}

/** The two sites of that customer; nobody else's things belong to one. */
export function siteOf({ id, index }: Numbered, customer: DemoCustomer): number | undefined {
  if (customer.id !== SITE_CUSTOMER) return undefined;
  return id < IDS ? 1 : 1 + (index % 2);
}

export const ownerOf = (id: number) =>
  customers.find((customer) => customer.id === (id < IDS ? SITE_CUSTOMER : Math.floor(id / IDS)));
