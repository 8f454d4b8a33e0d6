import { pick, uniq } from "es-toolkit";
import { CustomerSpecificIds } from "@/data/access";
import { idOf, listOf } from "@/data/lenient";
import type { Customer, Thing, ThingCategory } from "@/data/records";
import {
  daysBetween,
  endOf,
  periodText,
  rangeNow,
  type RangePresets,
  readPeriod,
  type TimeRange,
} from "@/data/time";
import { readFilter } from "@/kit/filters/address";
import { asFilterOption, type FilterOption, fits } from "@/kit/filters/items";
import type { GenericFilterItem } from "@/kit/filters/panel";
import type { DownloadRequest } from "@/kit/report/headless";
import { reportRangePresetsSixMonths } from "../../framework/period";

export interface Filters {
  categoryId?: number;
  vendorId?: number;
  clientId?: number;
  /** None for all. Only a host program asks for more than one. */
  thingIds: number[];
  range: TimeRange;
}

/** What there is to choose from, and to name the rows by. */
export interface Catalogue {
  things: Thing[];
  categories: Pick<ThingCategory, "id" | "name">[];
  customers: Customer[];
  /** Only the platform's owner chooses among partners. */
  hasVendors: boolean;
}

const FIRST_PERIOD = "Last 7 days";

export function filtersOfAddress(search: string): Filters {
  const period = readPeriod(readFilter(search, "date_range"), availabilityPresets) ?? FIRST_PERIOD;
  const thingId = idOf(readFilter(search, "thing_id"));
  return {
    categoryId: idOf(readFilter(search, "category")),
    vendorId: idOf(readFilter(search, "vendor_id")),
    clientId: idOf(readFilter(search, "client_id")),
    thingIds: thingId === undefined ? [] : [thingId],
    range: rangeNow(period, availabilityPresets)!,
  };
}

export function filtersOfHost(input: DownloadRequest): Filters {
  const [from, upto] = rangeNow(FIRST_PERIOD, availabilityPresets)!;
  const range: TimeRange = [Number(input.from_time) || from, Number(input.upto_time) || upto];
  return {
    categoryId: idOf(input.thing_category),
    vendorId: idOf(input.partner_id),
    clientId: idOf(input.customer_id),
    thingIds: listOf(input.things),
    range,
  };
}

const categoryOptions = ({ things, categories }: Catalogue) =>
  uniq(things.map(({ category }) => category))
    .flatMap((category) => categories.find(({ id }) => Number(id) === category) ?? [])
    .map(asFilterOption);

/** What is left to choose below the choices made. */
function optionsOf(
  { things, customers, hasVendors }: Catalogue,
  { categoryId, vendorId, clientId }: Partial<Filters>,
) {
  const ofCategory = things.filter(({ category }) => fits(categoryId, category));
  const related = new Set(
    ofCategory.flatMap((one) => [one.customer_id, one.vendor_id, one.current_assigned_customer].map(Number)),
  );
  const offered = customers.filter(
    ({ id }) =>
      Number(id) !== CustomerSpecificIds.platformOwnerClient &&
      (categoryId === undefined || related.has(Number(id))),
  );
  return {
    vendor_id: offered.filter(({ is_vendor }) => hasVendors && is_vendor).map(asFilterOption),
    client_id: offered.filter((one) => !one.is_vendor && fits(vendorId, one.vendor_id)).map(asFilterOption),
    thing_id: ofCategory
      .filter((thing) => fits(vendorId, thing.vendor_id) && fits(clientId, thing.customer_id))
      .map(asFilterOption),
  };
}

/** Each narrows those after it. The range comes last, and stands alone. */
const chain = ["category", "vendor_id", "client_id", "thing_id"];

export function createFilterData(
  catalogue: Catalogue,
  filters: Filters,
  isInDrawer: boolean,
): GenericFilterItem[] {
  const options = optionsOf(catalogue, filters);
  const place = {
    no_outside_label: true,
    is_inside_filter_drawer: isInDrawer,
    is_outside_filter_drawer: !isInDrawer,
  };
  const select = (
    url_name: string,
    placeholder: string,
    label: string,
    optionData: FilterOption[],
    selectValue?: number,
  ) => ({
    ...place,
    url_name,
    placeholder,
    label,
    optionData,
    selectValue,
    clears: chain.slice(chain.indexOf(url_name) + 1),
    showSearch: true,
    allowClear: true,
    sorted: false,
  });
  return [
    select("category", "Select Asset Category", "Asset Type", categoryOptions(catalogue), filters.categoryId),
    select("vendor_id", "Select Vendor", "Vendor", options.vendor_id, filters.vendorId),
    select("client_id", "Select Client", "Client", options.client_id, filters.clientId),
    select("thing_id", "Select Asset", "Asset", options.thing_id, filters.thingIds[0]),
    {
      ...place,
      url_name: "date_range",
      type: "date",
      placeholder: "Select Range",
      label: "Date Range",
      selectValue: periodText(filters.range),
    },
  ];
}

export const availabilityPresets: RangePresets = () =>
  pick(reportRangePresetsSixMonths(), [
    "This Week",
    "Last Week",
    "Last 7 days",
    "Last 30 Days",
    "This Month",
    "Last Month",
  ]);

const MOST_DAYS = 30;

/** Measured from the range in force, not from the day that is being picked. */
export const disabledDate = ([from, upto]: TimeRange, day: number) =>
  daysBetween(from, day) > MOST_DAYS || daysBetween(day, upto) > MOST_DAYS || day >= endOf("day");
