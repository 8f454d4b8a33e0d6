import { CustomerSpecificIds } from "@/data/access";
import { ThingCategoryId as Category } from "@/data/records";
import { customerOf, type DemoCustomer } from "../customers";

/** A customer's things are numbered within its own ten thousand. */
const IDS = 10_000;

/** The site pages know the things of one customer's warehouse by their ids. */
const SITE_CUSTOMER = 1381;
const warehouse: Partial<Record<number, number[]>> = {
  [Category.generator]: [8066],
  [Category.siteAsset]: [9039],
  [Category.energyMeter]: [9114, 9117, 9118, 9119, 9120, 9121, 9123, 9124],
};

/** The ninth station of the city is one of those whose index is not published. */
export const CITY_CUSTOMER = 3031;
export const UNPUBLISHED_STATION = CustomerSpecificIds.noAqiThing[0];

function fixedIdOf(customer: DemoCustomer, category: number, index: number): number | undefined {
  if (customer.id === SITE_CUSTOMER) return warehouse[category]?.[index];
  return customer.id === CITY_CUSTOMER && index === 8 ? UNPUBLISHED_STATION : undefined;
}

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
    for (let index = 0; index < owned; index++) {
      const id = fixedIdOf(customer, category, index) ?? customer.id * IDS + things.length + 1;
      things.push({ id, category, index, owned });
    }
  }
  return things;
}

/** The two sites of that customer; nobody else's things belong to one. */
export function siteOf({ id, index }: Numbered, customer: DemoCustomer): number | undefined {
  if (customer.id !== SITE_CUSTOMER) return undefined;
  return id < IDS ? 1 : 1 + (index % 2);
}

function ownerIdOf(id: number): number {
  if (id === UNPUBLISHED_STATION) return CITY_CUSTOMER;
  return id < IDS ? SITE_CUSTOMER : Math.floor(id / IDS);
}

export const ownerOf = (id: number) => customerOf(ownerIdOf(id));

/** The work order of a machine's next service, which its maintenance events lead to. */
export const maintenanceOrderOf = (thing_id: number) => thing_id * 10 + 1;
