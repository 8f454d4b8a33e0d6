/*
 * Builds descriptions of forms as plain nested objects, which a page can turn into widgets. Small
 * helpers make a control, wrap it in a labelled item and gather items into a form; the category
 * then decides which forms there are. A second set of helpers describes similar fields in the
 * older, flat format.
 */
import {
  type FormSection,
  type FormDescription,
  type FormWidget,
  type ThingCategoryDetails,
  ThingCategoryId,
} from "@/data/records";
import { makeNames } from "./world/makes";

/**
 * Children are keyed by position: two widgets a and b give { 0: a, 1: b }. Integer keys are listed
 * in ascending order, so the sequence survives.
 */
const listed = (widgets: FormWidget[]) => Object.fromEntries(widgets.entries());

/**
 * The name is the key of the value and the label its caption. Without a control the field is a
 * plain input.
 */
export const field = (name: string, label: string, control: FormWidget = { compo: "Input" }): FormWidget => ({
  compo: "Form.Item",
  props: { name, label },
  child: listed([control]),
});

export const formOf = (...fields: FormWidget[]): FormDescription => ({
  Form: { compo: "Form", props: { layout: "vertical" }, child: listed(fields) },
});

/**
 * Keys of the options are the values stored, their texts what is shown. Keys that look like whole
 * numbers come first, in ascending order, wherever they were written.
 */
export const select = (placeholder: string, options: Record<string, string>): FormWidget => ({
  compo: "Select",
  props: { placeholder },
  child: listed(
    Object.entries(options).map(([value, name]) => ({ compo: "Option", props: { value }, child: name })),
  ),
});

const fuels = { diesel: "Diesel", gas: "Gas" };
const onOff = select("Select", { enable: "Enable", disable: "Disable" });

/**
 * These objects are shared by the forms that use them, so treat them as read-only: a change to one
 * would show in all.
 */
const common = [field("make", "Make", select("Select make", makeNames)), field("model", "Model")];
const capacity = field("capacity", "Fuel Tank Capacity (L)");
const commissioning = field("commissioning_date", "Commissioning Date", { compo: "DatePicker" });

/**
 * The star is part of the label and enforces nothing. This list brings its own capacity field, so
 * the plain one above must not join it in a form, or the name would occur twice.
 */
const ratings = [
  field("kva", "KVA *"),
  field("capacity", "Fuel Tank Capacity (L) *"),
  field("dg_type", "DG Type *", select("Select type", fuels)),
];

/** The forms in which the things of a category are described. */
export function categoryFormsOf(category: number): ThingCategoryDetails {
  // Categories other than generators get the one general form and none of the special ones.
  if (category !== ThingCategoryId.generator) {
    return { v2: formOf(...common, field("serial_no", "Serial No."), capacity, commissioning) };
  }
  // The ratings stand both in the full form and in the mandatory one, from the same objects, so
  // the two can't drift apart.
  return {
    v2: formOf(...common, ...ratings),
    mandatory: formOf(...ratings),
    basic: formOf(...common, commissioning),
    advanced: formOf(
      field("engine_sl_no", "Engine Sl. No."),
      field("genset_sl_no", "Genset Sl. No."),
      field(
        "fuel_sensor_type",
        "Fuel Sensor Type",
        select("Select type", { pressure: "Pressure", capacitive: "Capacitive" }),
      ),
      field("lifetime_runhour_manual_record_time", "Run Hours Read On", { compo: "DatePicker" }),
    ),
    remote_control: formOf(
      field("is_start_stop_control_enabled", "Start / Stop", onOff),
      field("is_lock_unlock_control_enabled", "Lock / Unlock", onOff),
      field("operation_mode", "Operation Mode", select("Select mode", { auto: "Auto", manual: "Manual" })),
    ),
  };
}

/**
 * The error text is filled in even for optional fields; the required flag says whether the field
 * must be given.
 */
const textItem = (name: string, label: string, required = false) => ({
  name,
  type: "Input",
  form_item_properties: { label, required, error_message: `${label} is Required` },
});

/**
 * Starts as a text item and overrides its type, so the spread has to come first. { gas: "Gas" }
 * becomes { value: "gas", name: "Gas" }.
 */
const selectItem = (name: string, label: string, options: Record<string, string>) => ({
  ...textItem(name, label),
  type: "Select",
  data: Object.entries(options).map(([value, text]) => ({ value, name: text })),
});

/** The same in the older description, which the pages of rental assets read. */
export const categorySectionsOf = (category: number): FormSection[] => [
  {
    title: "Machine Info",
    other_properties: { columnCount: 2 },
    form_items: [
      selectItem("make", "Make", makeNames),
      textItem("model", "Model"),
      { ...textItem("lifetime_runhour_manual_record_time", "Run Hours Read On"), type: "DatePicker" },
      textItem("kva", "KVA", category === ThingCategoryId.generator),
      textItem("capacity", "Fuel Tank Capacity (L)"),
      ...(category === ThingCategoryId.generator ? [selectItem("dg_type", "DG Type", fuels)] : []),
    ],
  },
];
