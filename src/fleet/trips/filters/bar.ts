import { periodText } from "@/data/time";
import type { GenericFilterItem } from "@/kit/filters/panel";
import { GENERATOR, type PageType } from "../kinds";
import type { Tags } from "../list/tags";
import type { Catalogue } from "./catalogue";
import { type Field, fields } from "./fields";
import type { TripFilter } from "./filter";
import { ownerOptionsOf } from "./options";

export interface BarSetting {
  pageType: PageType;
  catalogue: Catalogue;
  offersVendors: boolean;
  /** All fields stand in the drawer. */
  isNarrow: boolean;
  tags: Tags;
}

const ofThing = ["vendor_id", "client_id", "thing_id"];

/** They come first, and each narrows those behind it. */
const owners = [
  {
    url_name: "category",
    label: "Thing Type",
    placeholder: "Select Thing Category",
    clears: [...ofThing, ...fields.map(({ url_name }) => url_name)],
  },
  { url_name: "vendor_id", label: "Vendor", placeholder: "Select Vendor", clears: ofThing.slice(1) },
  { url_name: "client_id", label: "Client", placeholder: "Select Client", clears: ofThing.slice(2) },
  { url_name: "thing_id", label: "Thing", placeholder: "Select Thing" },
] as const;

const select = { showSearch: true, sorted: false, allowClear: true };
const advanced = { type: "advance", selectBefore: true };

function controlOf({ kind }: Field, tags: Tags): Partial<GenericFilterItem> {
  if (kind === "text" || kind === "number") return { ...advanced, input_type: kind };
  // Without options it isn't drawn: a purpose comes from the address, and stays in it.
  if (kind === "purpose") return select;
  if (kind === "phase") {
    const optionData = [
      { value: "single", title: "Single Phase" },
      { value: "three", title: "Three Phase" },
    ];
    return { ...select, optionData };
  }
  return {
    ...advanced,
    input_type: "select",
    select_mode: "multiple",
    optionData: Object.entries(tags).map(([id, tag]) => ({ value: Number(id), title: tag?.tag_name })),
    tagWiseData: tags,
    before_options: [
      { value: "contains", title: "contains" },
      { value: "empty", title: "is empty" },
    ],
  };
}

const isHidden = ({ generatorOnly }: Field, category?: number) => generatorOnly && category !== GENERATOR;

export function createFilterData(filter: TripFilter, setting: BarSetting): GenericFilterItem[] {
  const { pageType, catalogue, offersVendors, isNarrow, tags } = setting;
  const options = { category: catalogue.categories, ...ownerOptionsOf(catalogue, filter, offersVendors) };
  const place = {
    no_outside_label: true,
    is_outside_filter_drawer: !isNarrow,
    is_inside_filter_drawer: isNarrow,
  };
  return [
    ...owners.map((owner) => ({
      ...select,
      ...place,
      ...owner,
      allowClear: owner.url_name !== "category",
      optionData: options[owner.url_name],
      selectValue: filter[owner.url_name],
    })),
    {
      ...place,
      url_name: "date_range",
      type: "date",
      label: "Date Range",
      placeholder: "Select Range",
      selectValue: periodText(filter.range),
    },
    // Days are those of things: what filters trips would change nothing.
    ...(pageType === "trips" ? fields : []).map((field) => ({
      ...controlOf(field, tags),
      url_name: field.url_name,
      label: field.label,
      placeholder: field.placeholder ?? "Enter Value",
      selectValue: filter.values[field.url_name],
      hideField: isHidden(field, filter.category),
      is_inside_filter_drawer: true,
    })),
  ];
}
