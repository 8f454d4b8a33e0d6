import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { FormValuesView } from "./FormValuesView";
import { shownFields } from "./shown-fields";

test("what is stored stands under its label as people read it, and what nobody has set as nothing", () => {
  const field = (name: string, compo: string, child = {}) => ({
    compo: "Form.Item",
    props: { name, label: name },
    child: { control: { compo, child } },
  });
  const fuels = ["diesel", "gas"].map((value) => ({
    compo: "Select.Option",
    props: { value },
    child: value,
  }));
  const child = {
    1: field("Panel", "Switch"),
    2: field("Relay", "Switch"),
    3: field("Fuels", "Select", fuels),
    4: field("Installed", "DatePicker"),
    5: field("Serviced", "DatePicker"),
    6: field("Model", "Input"),
  };
  const installed = Date.UTC(2027, 2, 5, 12) / 1000;
  const values = {
    Panel: true,
    Relay: false,
    Fuels: ["diesel", "gas"],
    Installed: installed,
    Serviced: 0,
    Model: "",
  };
  render(
    <FormValuesView edit_mode={false} json={{ Form: { compo: "Form", child } }} values={values}>
      The form
    </FormValuesView>,
  );
  expect(shownFields()).toEqual([
    "Panel: Enabled",
    "Relay: Disabled",
    "Fuels: diesel, gas",
    "Installed: 5th Mar, 2027",
  ]);
});
