import { render } from "@testing-library/react";
import { afterEach, expect, test } from "vitest";
import { setUserZone } from "@/data/time";
import { FormValuesView } from "./FormValuesView";
import { shownFields } from "./shown-fields";

afterEach(() => setUserZone());

// Wherever a day was picked, it is that day.
test.each(["Pacific/Auckland", "America/New_York"])(
  "in %s, what is stored stands under its label as people read it, and what nobody has set as nothing",
  (zone) => {
    setUserZone(zone);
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
      7: field("Renewed", "DatePicker"),
    };
    const installed = Date.UTC(2027, 2, 5, 12) / 1000;
    const values = {
      Panel: true,
      Relay: false,
      Fuels: ["diesel", "gas"],
      Installed: installed,
      Serviced: 0,
      Model: "",
      Renewed: "2027-03-07T00:00:00.000Z",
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
      "Renewed: 7th Mar, 2027",
    ]);
  },
);
