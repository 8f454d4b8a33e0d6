import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import type { FormWidget } from "@/data/records/forms";
import { choose, entriesIn, offered, type } from "@/kit/fake-user";
import type { FormContext, FormControllerProps } from "./context";
import { FormController } from "./FormController";

const field = (name: string, compo: string, props = {}): FormWidget => ({
  compo: "Form.Item",
  props: { name, label: name },
  child: { field: { compo, props } },
});

const form = (child: Record<string, FormWidget>, props = {}, state = {}) => ({
  Form: {
    compo: "Form",
    props,
    state,
    child: { ...child, save: { compo: "Button", props: { htmlType: "submit" }, child: "Save" } },
  },
});

/** Draws a form and gives its renderer. */
function open(props: FormControllerProps): FormContext {
  let context: FormContext;
  render(<FormController {...props} getFormContext={(given) => (context = given)} />);
  return context!;
}

async function submit(onCallback: ReturnType<typeof vi.fn<NonNullable<FormControllerProps["onCallback"]>>>) {
  fireEvent.click(screen.getByText("Save"));
  await waitFor(() => expect(onCallback).toHaveBeenCalled());
  return onCallback.mock.lastCall![1];
}

test("a description can't bring code, raw markup or foreign elements into the page", () => {
  const { container } = render(
    <FormController
      json={JSON.stringify(
        form({
          a: { compo: "script", child: "alert(1)" },
          b: { compo: "iframe", props: { srcDoc: "<script>alert(1)</script>" } },
          c: { compo: "p", props: { dangerouslySetInnerHTML: { __html: "<img src=x>" } } },
          d: { compo: "a", props: { href: "javascript:alert(1)", onMouseOver: "alert(1)" }, child: "Help" },
          e: { compo: "Button", props: { onClick: "constructor" }, child: "Press" },
        }),
      )}
    />,
  );
  expect(container.querySelector("script, iframe, img")).toBeNull();
  expect(screen.getByText("alert(1)").tagName).toBe("DIV");
  expect(screen.getByText("Help").getAttribute("href")).not.toContain("alert");
  fireEvent.click(screen.getByText("Press"));
});

test("widgets stand in the order of their keys, whole numbers first", () => {
  const text = '{"Form":{"compo":"div","child":{"b":"b","2":"2","a":"a","1":"1"}}}';
  const { container } = render(
    <FormController json={text.replace(/"(\w)":"\1"/g, '"$1":{"compo":"p","child":"$1"}')} />,
  );
  expect(container.textContent).toBe("12ba");
});

test("without a description there is a heading, and a wrong one leaves the page standing", () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const onParamsChange = vi.fn<NonNullable<FormControllerProps["onParamsChange"]>>();
  render(<FormController onParamsChange={onParamsChange} />);
  expect(screen.getByRole("heading", { level: 2 }).textContent).toBe("No Json Provided");
  expect(onParamsChange.mock.lastCall![3]).toEqual({ percent: 0, totalFields: 0, completedFields: 0 });
  for (const json of ["{", "{}", '{"Form":{"child":{}}}']) {
    const { container, unmount } = render(<FormController json={json} />);
    expect(container.textContent).toContain("The form could not be shown.");
    unmount();
  }
});

test("a field without its kind is left out, and the crash log hears of it", () => {
  const reportError = vi.fn();
  vi.stubGlobal("reportError", reportError);
  const unknown = { compo: "Form.Item", props: { name: "b", label: "b" }, child: { 1: {} as FormWidget } };
  render(<FormController json={form({ a: field("a", "Input"), b: unknown })} />);
  expect(screen.getByLabelText("a")).toBeTruthy();
  expect(screen.queryByText("b")).toBeNull();
  expect(reportError.mock.calls).toEqual([[new Error("compo not specified at key: 1")]]);
  vi.unstubAllGlobals();
});

test("dates come and go as Unix seconds, times of day and dates within lists as ISO texts", async () => {
  setUserZone("Asia/Kolkata");
  const onCallback = vi.fn<NonNullable<FormControllerProps["onCallback"]>>();
  const initialValues = {
    commissioning_date: 1_700_000_000.5,
    // Not known.
    warranty_date: 0,
    // Picked in Tokyo, where it was midnight.
    tested_on: Date.parse("2024-03-02T00:00:00+09:00") / 1000,
    // Some are stored as texts.
    period: ["1700000000", 1_700_086_400],
    time: "2024-03-01T06:30:00.000Z",
    tanks: [{ filled: "2024-03-01T06:30:00.000Z" }],
  };
  open({
    json: form({
      one: field("commissioning_date", "DatePicker"),
      unset: field("warranty_date", "DatePicker", { placeholder: "Warranty" }),
      tested: field("tested_on", "DatePicker"),
      two: field("period", "DatePicker.RangePicker", { presets: ["LAST_MONTH", "NO_SUCH"] }),
      three: field("time", "TimePicker"),
      four: {
        compo: "RepeatableSection",
        props: {
          name: "tanks",
          componentArray: [{ props: { name: "filled" }, child: { compo: "DatePicker" } }],
        },
      },
      five: field("empty", "Input"),
    }),
    initialValues,
    onCallback,
  });
  const dates = [...document.querySelectorAll<HTMLInputElement>(".ant-picker input")];
  const shown = () => dates.map(({ value }) => value);
  expect(shown()).toEqual([
    "15-Nov-2023",
    "",
    "02-Mar-2024",
    "15-Nov-2023",
    "16-Nov-2023",
    "12:00:00",
    "01-Mar-2024",
  ]);
  expect(await submit(onCallback)).toEqual(initialValues);

  const enter = (place: number, value: string) => {
    const date = dates[place]!;
    act(() => date.focus());
    fireEvent.change(date, { target: { value } });
    act(() => date.blur());
  };
  // On an Indian clock.
  enter(0, "20-Mar-2024");
  fireEvent.click(dates[2]!.closest(".ant-picker")!.querySelector(".ant-picker-clear")!);
  enter(5, "17:45:00");
  enter(6, "24-Mar-2024");
  expect(shown()).toEqual(["20-Mar-2024", "", "", "15-Nov-2023", "16-Nov-2023", "17:45:00", "24-Mar-2024"]);
  onCallback.mockClear();
  expect(await submit(onCallback)).toEqual({
    commissioning_date: Date.parse("2024-03-20T00:00:00+05:30") / 1000,
    warranty_date: 0,
    period: initialValues.period,
    time: "2024-03-01T12:15:00.000Z",
    tanks: [{ filled: "2024-03-23T18:30:00.000Z" }],
  });
  setUserZone();
});

test("every kind of field shows what is stored, and what is entered there is submitted", async () => {
  const onCallback = vi.fn<NonNullable<FormControllerProps["onCallback"]>>();
  const onValChange = vi.fn<NonNullable<FormControllerProps["onValChange"]>>();
  const kinds = (compo: string, ...values: string[]) =>
    Object.fromEntries(
      values.map((value) => [`of ${value}`, { compo, props: { value }, child: value.toUpperCase() }]),
    );
  const choice = (name: string, compo: string, offered: Record<string, FormWidget>, props = {}) => {
    const item = field(name, compo, props);
    return { ...item, child: { field: { compo, props, child: offered } } };
  };
  const initialValues = {
    model: "N-125",
    kva: "125",
    cylinders: 6,
    remarks: "Roof",
    phase: "three",
    make: "norval",
    fuels: ["diesel"],
    pin: "77",
    ports: ["com1"],
  };
  const { remarks, ...stored } = initialValues;
  open({
    json: form(
      {
        one: field("model", "Input"),
        two: field("kva", "Input", { type: "number" }),
        three: field("cylinders", "InputNumber"),
        four: field("remarks", "Input.TextArea"),
        five: choice("phase", "Radio.Group", kinds("Radio", "single", "three")),
        six: choice("make", "Select", kinds("Option", "norval", "aerlin"), { showSearch: true }),
        seven: choice("fuels", "Select", kinds("Select.Option", "diesel", "gas"), { mode: "multiple" }),
        eight: field("pin", "Input.Password"),
        nine: {
          compo: "SingleRepeatableField",
          props: { name: "ports", placeHolder: "Port", addButtonText: "Add port" },
        },
      },
      // For a machine of which nothing is stored.
      { initialValues: { model: "N-1", cylinders: 4 } },
    ),
    initialValues: stored,
    // A page may fill in what it reads later.
    onFormInstanceInit: (instance) => instance.setFieldsValue({ remarks }),
    onCallback,
    onValChange,
  });
  expect(entriesIn("form").slice(0, 8)).toEqual([
    "model: N-125",
    "kva: 125",
    "cylinders: 6",
    "remarks: Roof",
    "phase: THREE",
    "make: NORVAL",
    "fuels: DIESEL",
    "pin: 77",
  ]);
  expect(await submit(onCallback)).toEqual(initialValues);

  onCallback.mockClear();
  type("model", "N-250");
  expect(onValChange.mock.calls).toEqual([[{ model: "N-250" }, { ...initialValues, model: "N-250" }]]);
  type("kva", "250");
  type("kva", "250 and more");
  type("cylinders", "12");
  type("remarks", "Yard");
  fireEvent.click(screen.getByLabelText("SINGLE"));
  type("make", "aer");
  expect(offered()).toEqual(["AERLIN"]);
  fireEvent.click(screen.getAllByTitle("AERLIN").at(-1)!);
  await choose("fuels", "GAS");
  type("pin", "88");
  // As many as there are, where no most is set.
  fireEvent.click(screen.getByText("Add port"));
  for (const [place, port] of screen.getAllByPlaceholderText("Port").entries())
    fireEvent.change(port, { target: { value: `com${place + 2}` } });
  expect(await submit(onCallback)).toEqual({
    model: "N-250",
    kva: "250",
    cylinders: 12,
    remarks: "Yard",
    phase: "single",
    make: "aerlin",
    fuels: ["diesel", "gas"],
    pin: "88",
    ports: ["com2", "com3"],
  });
});

test("parts of a form follow its state, which registered handlers change", () => {
  const onParamsChange = vi.fn<NonNullable<FormControllerProps["onParamsChange"]>>();
  const onValChange = vi.fn<NonNullable<FormControllerProps["onValChange"]>>();
  const context = open({
    json: form(
      {
        switch: field("iot", "Input"),
        group: {
          compo: "div",
          props: { seval: ["displayChild"], displayChild: "(context.state.is_iot_enabled)" },
          child: { template: field("template", "Input") },
        },
        limited: {
          compo: "div",
          props: { seval: ["displayChild"], displayChild: "isLimited" },
          child: { note: { compo: "p", child: "Limited" } },
        },
      },
      { onValuesChange: "sync" },
      { is_iot_enabled: false },
    ),
    namedHandlers: {
      sync: (form, _changed, all: { iot: string }) => {
        form.setFormState({ is_iot_enabled: all.iot === "yes" });
        throw new Error("The form goes on");
      },
    },
    namedValues: { isLimited: ({ formState }) => formState["is_iot_enabled"] !== true },
    onValChange,
    onParamsChange,
  });
  expect(onParamsChange.mock.lastCall![3]).toMatchObject({ totalFields: 2 });
  expect(screen.queryByLabelText("template")).toBeNull();
  fireEvent.change(screen.getByLabelText("iot"), { target: { value: "yes" } });
  expect(onValChange).toHaveBeenCalledWith({ iot: "yes" }, expect.objectContaining({ iot: "yes" }));
  expect(screen.queryByLabelText("template")).not.toBeNull();
  expect(screen.queryByText("Limited")).toBeNull();
  act(() => context.setFormState({ is_iot_enabled: false }));
  expect(screen.queryByLabelText("template")).toBeNull();
  act(() => context.setFormState({ is_rented: true }));
  expect(context.formState).toEqual({ is_iot_enabled: false, is_rented: true });
});

test("a form that lacks what it needs says so to its page, too, isn't submitted, and can be left", async () => {
  const onCallback = vi.fn<NonNullable<FormControllerProps["onCallback"]>>();
  const name = field("name", "Input");
  const rules = [{ required: true, message: "Enter its name" }];
  const onCancel = vi.fn();
  const cancel = { compo: "CancelButton", child: "Leave" };
  const ports = {
    compo: "SingleRepeatableField",
    props: { name: "ports", placeHolder: "Port", rules: [{ max: 4 }] },
  };
  const json = form({ name: { ...name, props: { ...name.props, rules } }, ports, cancel });
  open({ json, initialValues: { ports: ["com1"] }, onCallback, onCancel });
  expect(await submit(onCallback)).toBeNull();
  expect(onCallback.mock.lastCall![0]).toMatchObject({ errorFields: [{ name: ["name"] }] });
  await screen.findByText("Enter its name");
  onCallback.mockClear();
  type("name", "DG 1");
  const enterPort = (value: string) =>
    fireEvent.change(screen.getByPlaceholderText("Port"), { target: { value } });
  enterPort("com12");
  expect(await submit(onCallback)).toBeNull();
  onCallback.mockClear();
  enterPort("com2");
  expect(await submit(onCallback)).toEqual({ name: "DG 1", ports: ["com2"] });
  fireEvent.click(screen.getByText("Leave"));
  expect(onCancel).toHaveBeenCalledOnce();
});

test("the choices that a page gives count as if they were described", () => {
  const onParamsChange = vi.fn<NonNullable<FormControllerProps["onParamsChange"]>>();
  const given = { fillOptionsKey: "kinds" };
  const kinds = ["a", "b"].map((value) => ({ compo: "Radio", props: { value }, child: value }));
  open({
    json: form({ kind: field("kind", "Radio.Group", given), tree: field("tree", "TreeSelect", given) }),
    options: { kinds },
    onParamsChange,
  });
  expect(onParamsChange.mock.lastCall![3]).toMatchObject({ totalFields: 4 });
});

test("a page can replace widgets, wherever they stand", () => {
  const item: FormWidget = { compo: "p", child: "old" };
  const context = open({
    json: form({ a: { compo: "div", child: { item } }, b: { compo: "div", child: { item } } }),
  });
  act(() => void context.jsonModifier("item", { compo: "p", child: "new" }));
  expect(screen.getAllByText("new")).toHaveLength(2);
  expect(screen.queryByText("old")).toBeNull();
});

test("a repeatable section begins with its default items and keeps its least and most", async () => {
  const onParamsChange = vi.fn<NonNullable<FormControllerProps["onParamsChange"]>>();
  const onCallback = vi.fn<NonNullable<FormControllerProps["onCallback"]>>();
  const onFieldDeletion = vi.fn<(index: number) => void>();
  const json = form({
    tanks: {
      compo: "RepeatableSection",
      props: {
        name: "tanks",
        fieldCount: { default: 2, minimum: 1, maximum: 3 },
        addButtonText: "Add",
        addButtonPassProps: { seval: ["title"], title: "hint" },
        componentArray: [
          { props: { name: "size" }, child: { compo: "Input", props: { placeholder: "size" } } },
        ],
      },
    },
  });
  const context = open({
    json,
    namedValues: { hint: () => "One more tank" },
    onParamsChange,
    onCallback,
    onFieldDeletion,
    initialValues: { tanks: [{ size: "stored" }] },
  });
  const sizes = () => screen.getAllByPlaceholderText<HTMLInputElement>("size").map(({ value }) => value);
  await waitFor(() => expect(sizes()).toEqual(["stored", ""]));
  const add = screen.getByRole<HTMLButtonElement>("button", { name: /Add/ });
  expect(add.title).toBe("One more tank");
  fireEvent.click(add);
  expect(sizes()).toHaveLength(3);
  expect(add.disabled).toBe(true);

  const enter = (place: number, size: string) =>
    fireEvent.change(screen.getAllByPlaceholderText("size")[place]!, { target: { value: size } });
  enter(1, "second");
  fireEvent.click(screen.getByRole("button", { name: "Remove item 1" }));
  expect(sizes()).toEqual(["second", ""]);
  expect(onFieldDeletion).toHaveBeenCalledWith(0);
  expect(onParamsChange).toHaveBeenCalledWith(null, null, 0);
  enter(1, "third");
  expect(await submit(onCallback)).toEqual({ tanks: [{ size: "second" }, { size: "third" }] });
  fireEvent.click(add);
  enter(2, "fourth");
  fireEvent.click(screen.getByRole("button", { name: "Remove item 2" }));
  expect(sizes()).toEqual(["second", "fourth"]);

  act(() => context.formRef.setFieldValue("tanks", [{ size: "last" }]));
  expect(screen.getByRole<HTMLButtonElement>("button", { name: "Remove item 1" }).disabled).toBe(true);
});

test("check boxes are ticked all at once, one by one, and with what is offered later", async () => {
  const json = form({
    group: {
      compo: "CheckBoxGroup",
      props: {
        fillOptionsKey: "parameters",
        selectAll: true,
        defaultSelectedAll: true,
        formItemProps: { name: "parameters" },
      },
    },
  });
  const choices = (...values: string[]) => ({
    parameters: values.map((value) => ({ value, label: value.toUpperCase() })),
  });
  let context: FormContext;
  const getFormContext = (given: FormContext) => (context = given);
  const { rerender } = render(<FormController json={json} getFormContext={getFormContext} />);
  const value = () => context.formRef.getFieldValue("parameters");
  expect(screen.queryByRole("checkbox")).toBeNull();

  rerender(<FormController json={json} options={choices("a", "b")} />);
  await waitFor(() => expect(value()).toEqual(["a", "b"]));
  rerender(<FormController json={json} options={choices("a", "b", "c")} />);
  await waitFor(() => expect(value()).toEqual(["a", "b", "c"]));

  fireEvent.click(screen.getByLabelText("B"));
  expect(value()).toEqual(["a", "c"]);
  const all = screen.getByLabelText<HTMLInputElement>("Select All");
  expect(all.checked).toBe(false);
  fireEvent.click(all);
  expect(value()).toEqual(["a", "b", "c"]);
  fireEvent.click(all);
  expect(value()).toEqual([]);
});

test("check boxes that nobody has touched are submitted as an empty list", async () => {
  const onCallback = vi.fn<NonNullable<FormControllerProps["onCallback"]>>();
  const options = [{ value: "monday", label: "Monday" }];
  const days = { compo: "CheckBoxGroup", props: { options, formItemProps: { name: "days" } } };
  open({ json: form({ days }), onCallback });
  expect(screen.queryByLabelText("Select All")).toBeNull();
  expect(await submit(onCallback)).toEqual({ days: [] });
});

test("a file that is chosen in a form is saved with it, and sent nowhere before", async () => {
  const onCallback = vi.fn<NonNullable<FormControllerProps["onCallback"]>>();
  open({ json: form({ plate: field("plate", "Upload") }), onCallback });
  const files = [new File(["x"], "plate.png")];
  fireEvent.change(document.querySelector("input[type=file]")!, { target: { files } });
  await screen.findByText("plate.png");
  const { plate } = (await submit(onCallback)) as {
    plate: { fileList: { name: string; status?: string }[] };
  };
  expect(plate.fileList.map(({ name, status }) => [name, status])).toEqual([["plate.png", undefined]]);
});
