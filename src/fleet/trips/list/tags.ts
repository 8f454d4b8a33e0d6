import { capitalize } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { MissionsReply } from "@/data/records";

export type TripsReply = NonNullable<MissionsReply["response"]>;

/** The tags that trips can have, by id. */
export type Tags = Record<string, { tag_name: string; tag_color: string } | undefined>;

export const tagsOf = ({ tag_options }: TripsReply): Tags =>
  Object.fromEntries(listOf(tag_options).map((tag) => [tag.tag_id, tag]));

export const tagNameOf = (id: number, tags: Tags) => tags[id]?.tag_name ?? String(id);

/** "sales_DEMO" is "Sales Demo". */
export const purposeText = (purpose: string) => purpose.split("_").map(capitalize).join(" ");
