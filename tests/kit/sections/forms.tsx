import { createRef, useState } from "react";
import type { FormDescription } from "@/data/records/forms";
import { AntButton } from "@/kit/controls/AntButton";
import { FormController } from "@/kit/forms/FormController";
import type { FormRenderer } from "@/kit/forms/FormRenderer";
import { Piece, Pieces } from "../Piece";

const item = (name: string, label: string, compo: string, props = {}) => ({
  compo: "Form.Item",
  props: { name, label },
  child: { field: { compo, props } },
});

const machine: FormDescription = {
  Form: {
    compo: "Form",
    props: { layout: "vertical", onValuesChange: "syncSwitch" },
    state: { is_iot_enabled: false },
    child: {
      heading: { compo: "h3", child: "Machine information" },
      grid: {
        compo: "Row",
        props: { gutter: 16 },
        child: {
          left: {
            compo: "Col",
            props: { xs: 24, md: 12 },
            child: {
              name: {
                compo: "Form.Item",
                props: {
                  name: "engine_sl_no",
                  label: "Engine Serial No.",
                  rules: [{ required: true, message: "Engine Serial No. is Required" }],
                },
                child: { field: { compo: "Input", props: { placeholder: "Type engine serial number" } } },
              },
              make: item("make", "Make", "Select", {
                placeholder: "Select Make",
                showSearch: true,
                fillOptionsKey: "make_options",
              }),
              kva: item("kva", "Rating (kVA)", "InputNumber", { placeholder: "125" }),
              date: item("commissioning_date", "Commissioning date", "DatePicker"),
              period: item("warranty", "Warranty", "DatePicker.RangePicker", {
                presets: ["THIS_YEAR", "LAST_YEAR"],
              }),
              time: item("service_time", "Time of service", "TimePicker", { format: "HH:mm" }),
            },
          },
          right: {
            compo: "Col",
            props: { xs: 24, md: 12 },
            child: {
              iot: item("is_iot_enabled", "Enable IoT", "Switch"),
              group: {
                compo: "div",
                props: { seval: ["displayChild"], displayChild: "context.state.is_iot_enabled" },
                child: { template: item("template", "Thing template", "Input") },
              },
              fuel: {
                compo: "Form.Item",
                props: { name: "fuel", label: "Fuel" },
                child: {
                  field: {
                    compo: "Radio.Group",
                    child: {
                      a: { compo: "Radio", props: { value: "diesel" }, child: "Diesel" },
                      b: { compo: "Radio", props: { value: "gas" }, child: "Gas" },
                    },
                  },
                },
              },
              parameters: {
                compo: "CheckBoxGroup",
                props: {
                  fillOptionsKey: "parameters",
                  selectAll: true,
                  formItemProps: { name: "parameters", label: "Parameters" },
                  colProps: { span: 12 },
                },
              },
              tanks: {
                compo: "RepeatableSection",
                props: {
                  name: "tanks",
                  label: "Tanks",
                  fieldCount: { default: 1, maximum: 3 },
                  addButtonText: "Add tank",
                  deleteIconProps: { type: "CloseOutlined" },
                  componentArray: [
                    {
                      props: { name: "capacity", fieldKey: "capacity" },
                      child: { compo: "InputNumber", props: { placeholder: "Capacity in litres" } },
                    },
                    {
                      props: { name: "filled", fieldKey: "filled" },
                      child: { compo: "DatePicker", props: { placeholder: "Last filled" } },
                    },
                  ],
                },
              },
              numbers: {
                compo: "SingleRepeatableField",
                props: {
                  name: "numbers",
                  label: "Phones",
                  placeHolder: "Number",
                  addButtonText: "Add number",
                  deleteIconProps: { type: "MinusCircleOutlined" },
                  fieldCount: { default: 2, minimum: 1 },
                  rules: [{ required: true, message: "Enter the number or remove it" }],
                },
              },
            },
          },
        },
      },
      save: { compo: "Button", props: { htmlType: "submit", type: "primary" }, child: "Save" },
      cancel: { compo: "CancelButton", props: { type: "link" }, child: "Cancel" },
    },
  },
};

const options = {
  make_options: ["Northlight", "Ridgeway", "Corvane"].map((make) => ({
    compo: "Option",
    props: { value: make },
    child: make,
  })),
  parameters: [
    { value: "fuel", label: "Fuel level" },
    { value: "pm25", label: "PM<sub>2.5</sub>" },
    { value: "rpm", label: "Engine speed" },
  ],
};

function Machine() {
  const [form] = useState(() => createRef<FormRenderer>());
  const [report, setReport] = useState("");
  const [percent, setPercent] = useState(0);
  return (
    <>
      <FormController
        ref={form}
        json={machine}
        options={options}
        initialValues={{ commissioning_date: 1_700_000_000, kva: 125 }}
        namedHandlers={{
          syncSwitch: (context, _changed, all: { is_iot_enabled?: boolean } | null) =>
            context.setFormState({ is_iot_enabled: Boolean(all?.is_iot_enabled) }),
        }}
        percentageCompleted={(completion) => setPercent(Math.floor(completion.percent))}
        onCallback={(errors, values) => setReport(JSON.stringify(values ?? errors, null, 1))}
        onCancel={() => form.current?.formRef.resetFields()}
      />
      <p>{percent} % filled in</p>
      <AntButton onClick={() => form.current?.formRef.setFieldsValue({ make: "Corvane", tanks: [{}, {}] })}>
        Fill from template
      </AntButton>
      <pre id="submitted">{report}</pre>
    </>
  );
}

export default function Forms() {
  return (
    <Pieces>
      <Piece name="FormController" wide>
        <Machine />
      </Piece>
      <Piece name="FormController without a description, with a wrong one">
        <FormController />
        <FormController json={'{"Form": {"compo": "Form", "child": {"a": {}}}}'} />
      </Piece>
    </Pieces>
  );
}
