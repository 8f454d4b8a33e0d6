import type { RouteProps } from "@/data/access";
import { readIdList, readQuery, writeQuery } from "@/data/page-paths";
import { endOf, formatTime, rangeNow, readDay, readPeriod, type TimeRange } from "@/data/time";
import { usualRanges } from "@/kit/filters/items";
import { itemKinds, type Kind, kindNames, kindOfEntity } from "../items/kinds";
import { factoryInstantOf, type InventoryRow, testTypeIdOf } from "../items/rows";
import type { Narrowing } from "../items/search";

const DAY = "DD-MM-YYYY";

const daysText = ([from, upto]: TimeRange | [] = []) => ({
  from: from && formatTime(from, DAY),
  upto: upto && formatTime(upto, DAY),
});

export function readNarrowing(query: string): Narrowing {
  const values = readQuery(query);
  const [from, upto] = [readDay(values["from"]), readDay(values["upto"])];
  const filter = readIdList(values["filter"]);
  if (from === undefined || upto === undefined) {
    const period = readPeriod(values["period"], usualRanges);
    return { filter, period, window: rangeNow(period, usualRanges) };
  }
  const end = endOf("day", upto);
  return { filter, period: [from, end], window: [factoryInstantOf(from), factoryInstantOf(end)] };
}

export const readSearch = (query: string) => readQuery(query)["search"] ?? "";

/** Of a named period the days: a link finds the same rows later on. */
export const queryCreate = ({ filter, period }: Narrowing, search: string) =>
  writeQuery({ filter, ...daysText(rangeNow(period, usualRanges)), search });

export const tabOf = (pathname: string): Kind =>
  kindNames.find((kind) => pathname.includes(`/production-inventory/${itemKinds[kind].folder}`)) ?? "circuit";

export type DrawerName = "details" | "test" | "log";

const drawerPart = /\/(details|test|log)\/.*$/;

/** The path without its drawer. */
export const listPathOf = (pathname: string) => `${pathname.replace(drawerPart, "").replace(/\/$/, "")}/`;

/** What follows the list's path while a drawer is open. */
export function drawerPathOf(name: DrawerName, row: InventoryRow): string {
  const plan = name === "test" ? `${testTypeIdOf(row)}/` : "";
  return `${name}/${itemKinds[row.type].entity_type}/${plan}${row.id}/`;
}

export function openDrawerOf({ location, match }: Pick<RouteProps, "location" | "match">) {
  const name = drawerPart.exec(location.pathname)?.[1] as DrawerName | undefined;
  const { entity_type, entity_id } = match.params;
  return name && { name, kind: kindOfEntity(Number(entity_type)), id: Number(entity_id) };
}
