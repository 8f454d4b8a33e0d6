import { sortBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { accessoryCategories } from "@/data/categories/kinds";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { withNumbers } from "@/kit/controls/options";

export interface AlertThings {
  things: Thing[];
  /** Those that the things belong to, by name. */
  categories: { id: number; name: string }[];
}

/** The things that can raise alerts. */
export async function loadThings(of: ClientApplication): Promise<AlertThings> {
  const reply = await replyOf(getClientThingsList(of));
  const things = listOf(reply.things).filter(
    ({ active_status, category }) => active_status === "active" && !accessoryCategories.includes(category),
  );
  const used = new Set(things.map(({ category }) => category));
  return {
    // A partner sees those of all its customers: many are called "DG 1".
    things: withNumbers(things),
    categories: sortBy(
      listOf(reply.things_categories).filter(({ id }) => used.has(id)),
      ["name"],
    ),
  };
}
