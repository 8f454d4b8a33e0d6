import { numberOperators, parseNumberString, readList, textOperators } from "@/kit/filters/comparison";
import { choiceTexts } from "@/kit/report/blocks";
import { queryValueOf } from "../list/query";
import { purposeText, tagNameOf, type Tags, tagsOf } from "../list/tags";
import type { TripsInput } from "../list/trip-sheet";
import type { Catalogue } from "./catalogue";
import { type Field, fields } from "./fields";
import type { Owners, TripFilter } from "./filter";

/* What a file says of the filters: only what the platform was asked for. */

const nameIn = (list: readonly { id: number; name?: string }[], id: number | undefined) =>
  id && (list.find((one) => one.id === id)?.name ?? id);

/** Of several types, the trips are always those of one. */
export const ownerTexts = ({ things, categories, customers }: Catalogue, owners: Owners): string[] =>
  choiceTexts({
    "Thing Type": categories.length > 1 && categories.find(({ value }) => value === owners.category)?.title,
    Vendor: nameIn(customers, owners.vendor_id),
    Client: nameIn(customers, owners.client_id),
    Thing: nameIn(things, owners.thing_id),
  });

const operators = new Map([...textOperators, ...numberOperators].map(({ value, title }) => [value, title]));

function comparedWith({ kind }: Field, value: string, tags: Tags): string {
  if (kind === "number") return value.replace(",", " and ");
  if (kind !== "tags") return value;
  return readList(value)
    .map((id) => tagNameOf(Number(id), tags))
    .join(", ");
}

/** "Trip Fuel Consumed > 40", "Tags contains Night" */
export function fieldTexts({ values }: TripFilter, input: Pick<TripsInput, "reply" | "isTestDrive">) {
  const tags = tagsOf(input.reply);
  return fields.flatMap((field) => {
    const asked = queryValueOf(field, values[field.url_name] ?? "", input);
    if (!asked) return [];
    if (field.kind === "purpose") return `${field.label} - ${purposeText(asked)}`;
    const { beforeValue, inputValue } = parseNumberString(asked);
    return `${field.label} ${operators.get(beforeValue)} ${comparedWith(field, inputValue, tags)}`.trimEnd();
  });
}
