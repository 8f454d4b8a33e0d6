import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { FormWidget } from "@/data/records/forms";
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
  fireEvent.click(screen.getByRole("button", { name: "Save" }));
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
  const onCallback = vi.fn<NonNullable<FormControllerProps["onCallback"]>>();
  const initialValues = {
    commissioning_date: 1_700_000_000.5,
    // Not known.
    warranty_date: 0,
    period: [1_700_000_000, 1_700_086_400],
    time: "2024-03-01T06:30:00.000Z",
    tanks: [{ filled: "2024-03-01T06:30:00.000Z" }],
  };
  open({
    json: form({
      one: field("commissioning_date", "DatePicker"),
      unset: field("warranty_date", "DatePicker", { placeholder: "Warranty" }),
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
  expect(screen.getByPlaceholderText<HTMLInputElement>("Warranty").value).toBe("");
  expect(await submit(onCallback)).toEqual(initialValues);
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
  const onFieldDeletion = vi.fn<(index: number) => void>();
  const json = form({
    tanks: {
      compo: "RepeatableSection",
      props: {
        name: "tanks",
        fieldCount: { default: 2, minimum: 1, maximum: 3 },
        addButtonText: "Add",
        componentArray: [
          { props: { name: "size" }, child: { compo: "Input", props: { placeholder: "size" } } },
        ],
      },
    },
  });
  const context = open({
    json,
    onParamsChange,
    onFieldDeletion,
    initialValues: { tanks: [{ size: "stored" }] },
  });
  const sizes = () => screen.getAllByPlaceholderText<HTMLInputElement>("size").map(({ value }) => value);
  await waitFor(() => expect(sizes()).toEqual(["stored", ""]));
  const add = screen.getByRole<HTMLButtonElement>("button", { name: /Add/ });
  fireEvent.click(add);
  expect(sizes()).toHaveLength(3);
  expect(add.disabled).toBe(true);

  fireEvent.click(screen.getByRole("button", { name: "Remove item 1" }));
  expect(sizes()).toEqual(["", ""]);
  expect(onFieldDeletion).toHaveBeenCalledWith(0);
  expect(onParamsChange).toHaveBeenCalledWith(null, null, 0);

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
  const choices = (...values: string[]) => ({ parameters: values.map((value) => ({ value, label: value })) });
  let context: FormContext;
  const getFormContext = (given: FormContext) => (context = given);
  const { rerender } = render(<FormController json={json} getFormContext={getFormContext} />);
  const value = () => context.formRef.getFieldValue("parameters");
  expect(screen.queryByRole("checkbox")).toBeNull();

  rerender(<FormController json={json} options={choices("a", "b")} />);
  await waitFor(() => expect(value()).toEqual(["a", "b"]));
  rerender(<FormController json={json} options={choices("a", "b", "c")} />);
  await waitFor(() => expect(value()).toEqual(["a", "b", "c"]));

  fireEvent.click(screen.getByLabelText("b"));
  expect(value()).toEqual(["a", "c"]);
  const all = screen.getByLabelText<HTMLInputElement>("Select All");
  expect(all.checked).toBe(false);
  fireEvent.click(all);
  fireEvent.click(all);
  expect(value()).toEqual([]);
});

test("check boxes that nobody has touched are submitted as an empty list", async () => {
  const onCallback = vi.fn<NonNullable<FormControllerProps["onCallback"]>>();
  const options = [{ value: "monday", label: "Monday" }];
  const days = { compo: "CheckBoxGroup", props: { options, formItemProps: { name: "days" } } };
  open({ json: form({ days }), onCallback });
  expect(await submit(onCallback)).toEqual({ days: [] });
});
