import { mapValues, omitBy, uniqBy } from "es-toolkit";
import type { FormDescription, FormWidget, ThingCategoryDetails } from "@/data/records";
import { hasWidgets, type WidgetLevel, widgetsOf } from "@/kit/forms/description";
import { getLabels, isField } from "../shared/descriptions";

/** `quick` holds the fields that the quick view asks for. */
export type MachineForms = Partial<
  Record<"mandatory" | "basic" | "advanced" | "remote_control" | "quick", FormDescription>
>;

const formOf = (name: string, fields: FormWidget[]): FormDescription => ({
  Form: {
    compo: "Form",
    props: { name, className: name, layout: "vertical" },
    child: Object.fromEntries(fields.map((field, index) => [`selectItem${index}`, field])),
  },
});

/** Stands for the platform's description where the customer is one of the Pellmora brand. */
export const builtinCategoryDetails: ThingCategoryDetails = {
  v2: formOf("machineInfoForm", [
    {
      compo: "Form.Item",
      props: { name: "topology", label: "Topology" },
      child: { input: { compo: "Input", props: { placeholder: "Enter Topology" } } },
    },
  ]),
};

function getMandatoryFormJson(v2: FormDescription) {
  const asked = widgetsOf(v2).filter(
    (one) => isField(one) && /\*|^(Make|Model)$/.test(String(one.props?.["label"])),
  );
  const fields = uniqBy(asked, ({ props }) => props?.["name"]);
  return fields.length > 0 ? formOf("machineInfoMandatoryForm", fields) : undefined;
}

const withoutField = (level: WidgetLevel, name: string): WidgetLevel =>
  mapValues(omitBy(level, ({ props }) => props?.["name"] === name) as WidgetLevel, (widget) =>
    hasWidgets(widget.child) ? { ...widget, child: withoutField(widget.child, name) } : widget,
  );

/** For Vestrel's customers the commissioning date stands among the basic fields instead. */
export function machineFormsOf(details: ThingCategoryDetails = {}, isVestrel = false): MachineForms {
  const { v2, basic, advanced, remote_control } = details;
  const mandatory = [details.mandatory, basic, advanced].some((form) => form?.Form) ? details.mandatory : v2;
  const quick = v2?.Form ? getMandatoryFormJson(v2) : mandatory;
  return mapValues({ mandatory, basic, advanced, remote_control, quick }, (form) => {
    if (!form?.Form) return undefined;
    return isVestrel ? (withoutField(form, "commissioning_date") as FormDescription) : form;
  });
}

export const fieldNamesOf = (forms: MachineForms) =>
  Object.values(forms).flatMap((form) => (form ? [...getLabels(form).keys()] : []));
