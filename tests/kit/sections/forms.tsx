import { createRef, useState } from "react";
import type { FormDescription } from "@/data/records/forms";
import { AntButton } from "@/kit/controls/AntButton";
import type { TimeRange } from "@/data/time";
import { FormController } from "@/kit/forms/FormController";
import type { FormRenderer } from "@/kit/forms/FormRenderer";
import { FormCheckboxGroup } from "@/kit/forms/report-fields/FormCheckboxGroup";
import { FormDateRangePicker } from "@/kit/forms/report-fields/FormDateRangePicker";
import { FormParameterCheckboxGrid } from "@/kit/forms/report-fields/FormParameterCheckboxGrid";
import { FormRadioGroup } from "@/kit/forms/report-fields/FormRadioGroup";
import { FormSearchSelect } from "@/kit/forms/report-fields/FormSearchSelect";
import { item } from "../form-item";
import { Piece, Pieces } from "../Piece";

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

const things = {
  options: [
    { id: 1, name: "Genset 125 kVA" },
    { id: 2, name: "Tank 4" },
  ],
};
const viewTypes = {
  options: [
    { value: "grid", name: "Grid" },
    { value: "graph", name: "Graph" },
  ],
};
const parameters = [
  { key: "fuel", name: "Fuel level" },
  { key: "pm25", name: "PM<sub>2.5</sub>" },
  { key: "rpm", name: "Engine speed" },
  { key: "hours", name: "Run hours" },
];

function ReportFields() {
  const [chosen, setChosen] = useState<(string | number)[]>([]);
  const [keys, setKeys] = useState<string[]>([]);
  const [view, setView] = useState(["grid"]);
  const [range, setRange] = useState<TimeRange>();
  const [texts, setTexts] = useState<string[]>([]);
  return (
    <>
      <FormSearchSelect
        id="things"
        label="Select Device/Machine"
        type="Device/Machine"
        config={{ mode: "multiple" }}
        data={things}
        value={chosen}
        onChange={(things) => setChosen([things].flat())}
      />
      <FormRadioGroup
        id="data_type"
        label="Data Type"
        type="Data Type"
        validation_type="string"
        data={{
          options: [
            { value: "raw", name: "Raw" },
            { value: "average", name: "Average" },
          ],
        }}
        value="average"
        onChange={({ target }) => setView(target.value === "raw" ? ["grid"] : ["grid", "graph"])}
      />
      <FormCheckboxGroup
        id="view"
        label="Data View Type"
        type="Data View Type"
        validation_type="array"
        data={viewTypes}
        value={view}
        onChange={setView}
      />
      <FormDateRangePicker
        id="time"
        label="Time Interval"
        type="Time Interval"
        validation_type="array"
        required
        plan_description={{ maximum_pre_defined_report_time_aggr_allowed: 3 }}
        config={{ ranges: true }}
        value={range}
        onChange={(range, texts) => {
          setRange(range);
          setTexts(texts);
        }}
      />
      <p>{texts.join(" to ")}</p>
      <FormParameterCheckboxGrid
        label="Parameters"
        type="Parameters"
        data={{ options: chosen.length ? parameters : [] }}
        value={keys}
        select_all_check={keys.length === parameters.length}
        selectAllParam={(ticked) => setKeys(ticked ? parameters.map(({ key }) => key) : [])}
        onChange={setKeys}
      />
    </>
  );
}

export default function Forms() {
  return (
    <Pieces>
      <Piece name="FormSearchSelect, FormRadioGroup, FormCheckboxGroup, FormDateRangePicker, FormParameterCheckboxGrid">
        <ReportFields />
      </Piece>
      <Piece name="FormController" wide>
        <Machine />
      </Piece>
      <Piece name="FormController without a description">
        <FormController />
      </Piece>
    </Pieces>
  );
}
