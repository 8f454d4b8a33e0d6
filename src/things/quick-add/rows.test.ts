import { expect, test } from "vitest";
import { type FormRow, recordOf, rowFor } from "./rows";

const lift: FormRow = { type: 2, name: " Lift 7 " };

test.each<[string, Partial<FormRow>, thing_details: object]>([
  ["its make and model", { make: 5, model: " N12 " }, { make: "5", model: "N12" }],
  ["its make alone", { make: "norval" }, { make: "norval" }],
  ["its model alone", { model: "N12" }, { model: "N12" }],
  ["neither", { model: " " }, {}],
])("a thing for rent is added with what is known of it: %s", (_, known, thing_details) => {
  const record = recordOf({ ...lift, ...known }, { is_rental: true, rents: true });
  expect(record).toEqual({
    name: "Lift 7",
    category: 2,
    vendor_id: 0,
    is_rental: true,
    is_iot_enabled: 0,
    latitude: 0,
    longitude: 0,
    address: "",
    offline_timeout: "",
    parameter_details: {},
    configurations: [],
    thing_details,
  });
});

test("a partner who also rents things out adds a customer's things without IoT, with the one template that was chosen", () => {
  const record = recordOf(
    { ...lift, machine_info_template: 200 },
    { is_rental: false, vendor_id: 500, rents: true },
  );
  expect(record).toMatchObject({
    vendor_id: 500,
    is_rental: false,
    is_iot_enabled: 0,
    thing_templates: { thing_template: "", machine_info_template: 200 },
  });
});

test("for another customer of the same partner a thing keeps its templates, as long as its type is offered", () => {
  const row = { ...lift, thing_template: 20, machine_info_template: 200 };
  const types = [{ value: 2, label: "Lift", application_id: 30 }];
  expect(rowFor(row, types, true)).toEqual(row);
  expect(rowFor(row, types, false)).toEqual(lift);
  expect(rowFor(row, [], true)).toEqual({ name: lift.name });
});
