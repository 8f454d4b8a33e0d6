import { omit } from "es-toolkit";
import { expect, test } from "vitest";
import type { ThingInfo } from "@/data/records";
import type { MachineForms } from "../machine-forms";
import { asFirst, draftOf, type ThingDraft } from "./draft";
import { handleMachineInfoTemplateChange, withMachine, withTemplateMachine } from "./machine";

const formOf = (...names: string[]) => ({
  Form: { child: Object.fromEntries(names.map((name) => [name, { compo: "Form.Item", props: { name } }])) },
});
const forms = {
  mandatory: formOf("kva"),
  basic: formOf("make", "model", "commissioning_date"),
  advanced: formOf("serial_no", "engine_sl_no", "fuel_sensor_type"),
  remote_control: formOf("operation_mode"),
} as MachineForms;

const own = {
  serial_no: "S1",
  engine_sl_no: "E1",
  fuel_sensor_type: "pressure",
  operation_mode: "auto" as const,
  commissioning_date: "2024-03-01T00:00:00.000Z",
};
const another = {
  serial_no: "S9",
  engine_sl_no: "E9",
  fuel_sensor_type: "capacitive",
  operation_mode: "manual" as const,
  commissioning_date: "2020-01-01T00:00:00.000Z",
};
const templates = [
  { id: 301, name: "Big", data: { make: "norval", model: "N500", kva: "500", ...another } },
  { id: 302, name: "New", data: { make: "new" } },
  { id: 303, name: "Plain", data: { make: "plain" } },
] as never;
const choose = (draft: ThingDraft, id: string) =>
  handleMachineInfoTemplateChange(draft, id, templates, forms);

const thing = {
  id: 7,
  category: 18,
  thing_templates: { machine_info_template: 302 },
  thing_details: { ...own, make: "new", model: "M1", kva: "25", dg_lock_status: "1" },
} as unknown as ThingInfo;
const stored = asFirst(draftOf(thing));

const numbers = { serial_no: "S1", engine_sl_no: "E1" };

test("a template's values become the machine's, and what it doesn't name is empty, but for what is this machine's own", () => {
  const big = choose(stored, "301");
  const described = { make: "norval", model: "N500", kva: "500", dg_lock_status: "1" };
  expect(big.machine).toEqual({ ...another, ...numbers, ...described });
  expect(choose(big, "303").machine).toEqual({
    ...own,
    make: "plain",
    model: "",
    kva: "",
    dg_lock_status: "1",
  });
  expect(choose(big, "custom").machine).toEqual(big.machine);
  const typed = withMachine(big, { engine_sl_no: "E2" });
  expect(choose(typed, "302")).toEqual(withMachine(stored, { engine_sl_no: "E2" }));
});

test("a new machine takes all but the serial numbers from its template, and leaves nothing of the former one", () => {
  const big = choose(withMachine(draftOf(), numbers), "301");
  expect(big.machine).toEqual({
    ...another,
    ...numbers,
    make: "norval",
    model: "N500",
    kva: "500",
  });
  expect(choose(big, "302").machine).toMatchObject({
    make: "new",
    model: "",
    kva: "",
    commissioning_date: "",
  });
  expect(choose(big, "custom").machine).toMatchObject({ make: "", model: "", kva: "", ...numbers });
});

test("a thing template without a machine leaves nothing of the former template's, unless its machine didn't come", () => {
  const big = choose(draftOf(), "301");
  const described = (data: object) => withTemplateMachine(big, { data, forms }).machine;
  expect(described({})).toMatchObject({ make: "", model: "", kva: "" });
  expect(described({ machine_info_template: 301 })).toEqual(big.machine);
});

test("a machine that only names its template gets its values from whoever chooses it again", () => {
  const named = asFirst(
    draftOf({
      ...thing,
      thing_templates: { machine_info_template: 301 },
      thing_details: { commissioning_date: 0, engine_sl_no: "E1", capacity: "260" },
    } as never),
  );
  const described = choose(choose(named, "302"), "301");
  expect(described.machine).toMatchObject({
    ...omit(another, ["serial_no"]),
    make: "norval",
    kva: "500",
    capacity: "260",
    engine_sl_no: "E1",
  });
  expect(choose(described, "303").machine).toMatchObject({ fuel_sensor_type: undefined, make: "plain" });
});
