import { act, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { expect, test } from "vitest";
import { categoryFormsOf, field, formOf, select } from "@demo/forms";
import type { ThingInfo } from "@/data/records";
import { chosenIn, press, takeOut, textsOf, type } from "@/kit/fake-user";
import { WasStopped } from "@/kit/forms/CheckedField";
import { asFirst, draftOf } from "../draft/draft";
import { recordOf } from "../draft/record";
import { MachineForm } from "./MachineForm";

test("after a stopped save, the ratings that a generator still lacks are framed, also one that is emptied then", async () => {
  const thing_details = { config_mode: "quick", capacity: "250", dg_type: "diesel", make: "norval" };
  const stored = { category: 18, thing_details } as unknown as ThingInfo;
  const { v2 } = categoryFormsOf(18);
  function Page({ wasStopped }: { wasStopped: boolean }) {
    const [draft, change] = useState(draftOf(stored));
    return (
      <WasStopped value={wasStopped}>
        <MachineForm json={v2!} draft={draft} edit_mode change={change} />
      </WasStopped>
    );
  }
  const { rerender } = render(<Page wasStopped={false} />);
  const framed = () => textsOf(".ant-form-item-has-error label");
  expect(framed()).toEqual([]);
  await act(async () => rerender(<Page wasStopped />));
  expect(framed()).toEqual(["KVA *"]);
  await act(async () => type(/^KVA/, "125"));
  await act(async () => type(/^Fuel Tank/, ""));
  expect(framed()).toEqual(["Fuel Tank Capacity (L) *"]);
});

test("what is emptied in a machine's form is stored empty, and after a reset each field is as it was before", async () => {
  const cooling = select("Select cooling", { water: "Water", air: "Air" });
  const json = formOf(
    field("kva", "KVA"),
    field("model", "Model"),
    field("cooling", "Cooling", { ...cooling, props: { allowClear: true } }),
    field("panel", "Panel"),
  );
  const thing_details = { kva: "125", model: "N125", cooling: "water", make: "norval" };
  const stored = { id: 7, name: "Set", category: 18, thing_details } as unknown as ThingInfo;
  const first = asFirst(draftOf(stored));
  function Page() {
    const [draft, change] = useState(first);
    return (
      <>
        <MachineForm json={json} draft={draft} edit_mode change={change} />
        <output>{JSON.stringify(recordOf(draft).thing_details)}</output>
        <button type="button" onClick={() => change(first)}>
          Reset
        </button>
      </>
    );
  }
  render(<Page />);
  const saved = () => JSON.parse(textsOf("output")[0]!);
  const shown = () => [
    ...[/^KVA/, /^Model/, /^Panel/].map((name) => screen.getByLabelText<HTMLInputElement>(name).value),
    chosenIn("Cooling"),
  ];
  const before = ["125", "N125", "", "Water"];
  expect(shown()).toEqual(before);
  await act(async () => type("KVA", ""));
  await act(async () => type("Model", ""));
  await takeOut("Cooling");
  await act(async () => type("Panel", "P1"));
  expect(saved()).toMatchObject({ kva: "", model: "", cooling: "", make: "norval", panel: "P1" });
  await press("Reset");
  expect(shown()).toEqual(before);
});

test("a part that belongs to a choice appears with it, and a rating below zero isn't taken", async () => {
  const ofPanel = {
    compo: "div",
    props: { seval: ["displayChild"], displayChild: "(context.state.has_panel)" },
    child: { 0: field("panel_no", "Panel No.") },
  };
  const { Form } = formOf(field("kva", "KVA"), field("has_panel", "Own Panel", { compo: "Switch" }), ofPanel);
  const json = { Form: { ...Form, state: { has_panel: false } } };
  function Page() {
    const [draft, change] = useState(draftOf());
    return <MachineForm json={json} draft={draft} edit_mode change={change} />;
  }
  render(<Page />);
  const isAsked = () => screen.queryByLabelText("Panel No.") !== null;
  expect(isAsked()).toBe(false);
  await press("Own Panel");
  expect(isAsked()).toBe(true);
  await press("Own Panel");
  expect(isAsked()).toBe(false);
  const rating = screen.getByLabelText<HTMLInputElement>("KVA");
  fireEvent.focus(rating);
  type("KVA", "-125");
  fireEvent.blur(rating);
  expect(rating.value).toBe("");
  // Until the mouse goes down again no press is heard, not even by the next test.
  fireEvent.mouseDown(rating);
});
