import { expect, test } from "vitest";
import type { FormDescription } from "@/data/records";
import { getLabels } from "../shared/descriptions";
import { type MachineForms, machineFormsOf } from "./machine-forms";

const formOf = (...labels: string[]): FormDescription => ({
  Form: {
    child: Object.fromEntries(
      labels.map((label) => {
        const name = label.replace(" *", "").toLowerCase().replaceAll(" ", "_");
        return [name, { compo: "Form.Item", props: { name, label } }];
      }),
    ),
  },
});
const namesIn = (forms: MachineForms) =>
  Object.fromEntries(
    Object.entries(forms).flatMap(([key, form]) => (form ? [[key, [...getLabels(form).keys()]]] : [])),
  );

const v2 = formOf("KVA *", "Make", "Model No", "Model", "Phase");
const quick = ["kva", "make", "model"];

test.each([
  ["one form for all", { v2 }, { mandatory: ["kva", "make", "model_no", "model", "phase"], quick }],
  [
    "a form for each section",
    { v2, mandatory: formOf("KVA"), basic: formOf("Make"), remote_control: formOf("Relay") },
    { mandatory: ["kva"], basic: ["make"], remote_control: ["relay"], quick },
  ],
  [
    "nothing that is needed",
    { mandatory: formOf("Phase"), advanced: formOf("Panel") },
    { mandatory: ["phase"], advanced: ["panel"], quick: ["phase"] },
  ],
])("a type with %s is described by it, and quickly by what it needs", (_, details, forms) => {
  expect(namesIn(machineFormsOf(details))).toEqual(forms);
});

test("only Vestrel's customers have the commissioning date among the basic details instead", () => {
  const details = { basic: formOf("Make", "Commissioning Date") };
  expect([true, false].map((isVestrel) => namesIn(machineFormsOf(details, isVestrel)))).toEqual([
    { basic: ["make"] },
    { basic: ["make", "commissioning_date"] },
  ]);
});
