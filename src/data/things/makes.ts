import type { Id } from "../requests/endpoint";
import { getThingCategoryDetails } from "../endpoints/things";
import { listOf } from "../lenient";
import { replyOf } from "../requests/outcome";

/** The names of a category's makes by the value that things carry. */
export type MakeNames = Partial<Record<string, string>>;

export async function getThingMakeNames(
  client_id: Id,
  application_id: Id,
  category_id: Id,
): Promise<MakeNames> {
  const reply = await replyOf(getThingCategoryDetails({ client_id, application_id, category_id }));
  const sections = listOf(reply.thing_category_details?.sections);
  const items = listOf(sections.find((section) => section.form_items)?.form_items);
  const makes = listOf(items.find((item) => item.name === "make")?.data);
  return Object.fromEntries(makes.map(({ value, name }) => [value, name]));
}
