/** A filter beyond whose trips are shown and when. Field, address, reset and query all follow from its line. */
export interface Field {
  url_name: string;
  label: string;
  kind: "text" | "number" | "phase" | "purpose" | "tags";
  /** Its name in the request for trips. */
  queryKey: string;
  generatorOnly?: boolean;
  placeholder?: string;
}

const ofGenerators = (url_name: string, label: string, queryKey = url_name): Field => ({
  url_name,
  label,
  kind: "number",
  queryKey,
  generatorOnly: true,
});

export const fields: readonly Field[] = [
  { url_name: "make", label: "Make", kind: "text", queryKey: "thing_make", placeholder: "Select Make" },
  { url_name: "model", label: "Model", kind: "text", queryKey: "thing_model" },
  ofGenerators("kva", "KVA", "thing_kva"),
  ofGenerators("fuel_tank_capacity", "Fuel Tank Capacity (L)", "thing_tankCapacity"),
  ofGenerators("rated_power_factor", "Rated Power Factor", "thing_power_factor"),
  { ...ofGenerators("dg_phase", "DG Phase"), kind: "phase", placeholder: "Select value" },
  ofGenerators("lifetime_runhour", "Lifetime Runhour"),
  ofGenerators("trip_runhour", "Trip Runhour", "calculated_runhour"),
  ofGenerators("fuel_consumption", "Trip Fuel Consumed"),
  ofGenerators("fuel_filled", "Fuel Filled"),
  ofGenerators("fuel_theft", "Fuel Theft"),
  ofGenerators("energy_generated", "Trip Energy Generated", "calculated_energy"),
  ofGenerators("load_percentage", "Trip Load Percentage"),
  ofGenerators("peak_load", "Trip Peak Load"),
  {
    url_name: "order_purpose",
    label: "Tags",
    kind: "purpose",
    queryKey: "order_purpose",
    placeholder: "Tags",
  },
  { url_name: "tags", label: "Tags", kind: "tags", queryKey: "tags", placeholder: "Select Value" },
];

/** What a field holds while it filters nothing: an operator alone. */
export const unset: Record<Field["kind"], string> = {
  text: "contains",
  tags: "contains",
  number: "=",
  phase: "",
  purpose: "",
};
