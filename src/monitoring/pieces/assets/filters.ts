import { uniq } from "es-toolkit";
import { readQuery } from "@/data/page-paths";
import { accessoryCategories } from "@/data/categories/kinds";
import type { Thing, ThingCategory, ThingsListResponse } from "@/data/records";
import { readFilter } from "@/kit/filters/address";
import { asFilterOption, type FilterOption, type FilterValue } from "@/kit/filters/items";

/** What the address chooses, and what there is to choose. */
export interface PanelViewFilters {
  site: number | "all";
  /** A list shows one category only; absent when none of the things can be listed. */
  category?: number | "all";
  categories: FilterOption[];
  on_off_status: string;
  onOffStatus: FilterOption[];
  search: string;
}

export interface Listing {
  things: readonly Thing[];
  categories: readonly ThingCategory[];
  /** The list view: the other one shows cards. */
  isList: boolean;
}

export const listingOf = (
  { things = [], things_categories = [] }: ThingsListResponse,
  isList = false,
): Listing => ({ things, categories: things_categories, isList });

export const isListView = (search: string) => readQuery(search)["view"] === "list";

const ofSite = (things: readonly Thing[], site: FilterValue) =>
  site === "all" ? things : things.filter((thing) => thing.site_id === site);

const categoriesOf = (things: readonly Thing[], categories: readonly ThingCategory[]) =>
  uniq(things.map(({ category }) => category)).flatMap((id) => categories.find((one) => one.id === id) ?? []);

export function getCategoryOptions({ things, categories, isList }: Listing): FilterOption[] {
  const options = categoriesOf(things, categories).map(asFilterOption);
  return isList
    ? options.filter(({ value }) => !accessoryCategories.includes(value))
    : [{ value: "all", title: "All Assets" }, ...options];
}

/** The states that the things of a category, or of all, can be in. */
export const getOnlineOfflineOption = (
  category: FilterValue,
  { things, categories }: Pick<Listing, "things" | "categories">,
): FilterOption[] =>
  uniq(
    categoriesOf(things, categories)
      .filter(({ id }) => category === "all" || id === category)
      .flatMap(({ status_options = [] }) => status_options),
  ).map((name) => ({ value: name, title: name }));

export function readPanelFilters(address: string, listing: Listing): PanelViewFilters {
  const site = Number(readFilter(address, "site")) || "all";
  const shown = { ...listing, things: ofSite(listing.things, site) };
  const categories = getCategoryOptions(shown);
  const wanted = Number(readFilter(address, "category")) || "all";
  const category = (categories.find(({ value }) => value === wanted) ?? categories[0])?.value as
    | PanelViewFilters["category"]
    | undefined;
  return {
    site,
    category,
    categories,
    on_off_status: readFilter(address, "status") ?? "",
    onOffStatus: getOnlineOfflineOption(category, shown),
    search: readFilter(address, "search") ?? "",
  };
}
