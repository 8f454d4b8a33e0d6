/*
 * Shows three report forms working on the same two invented stations: the custom form, the
 * generate form and a predefined weekly report. The catalogue, the category tree and the report
 * options are made at module load, and getRows takes the place of the live request, so the
 * predefined report gets its readings from here. The component keeps the open mode, the form
 * values and a message in which both forms tell what they were asked to do.
 */
import { useState } from "react";
import type { getThingRows } from "@/data/live/requests";
import type { Thing, ThingCategory } from "@/data/records";
import { lastDays } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { reportSelectDefaults } from "@/kit/defaults/report-select-defaults";
import type { PredefinedReportOptions } from "@/reports/custom/predefined/options";
import { PredefinedParameterReport } from "@/reports/custom/predefined/PredefinedParameterReport";
import { CustomReportForm } from "@/reports/framework/CustomReportForm";
import { changeValues, usualValues } from "@/reports/framework/report-form";
import { ReportGenerateForm } from "@/reports/framework/ReportGenerateForm";
import { Piece, Pieces } from "../Piece";

const parameters = [
  { key: "co2", name: "CO<sub>2</sub>", unit: "ppm", allowed_visualizations: ["raw", "average"] },
  { key: "rain", name: "Rainfall", unit: "mm", allowed_visualizations: ["raw", "average", "cumulative"] },
];
/**
 * Ids count from 1, so North Gate is 1 and Boiler House is 2. The cast lets the objects carry just
 * some of the fields of a Thing, and the compiler will not tell when a form starts to need
 * another.
 */
const things = ["North Gate", "Boiler House"].map(
  (name, place) => ({ id: place + 1, name, category: 22, address: "12 Ring Road", parameters }) as Thing,
);
const catalogue = {
  things,
  things_categories: [{ id: 22, name: "Air quality station" } as ThingCategory],
  applicationThings: [],
};

/**
 * A deep copy, because the next statement assigns into a nested object. Without it the options
 * would change in the shared defaults for whatever else imports them.
 */
const formData = structuredClone(reportSelectDefaults);
// Category values are strings in this tree, while the things and tree_value hold the number 22. No
// sample thing belongs to 23.
formData.CategoryTreeSelectData.data.options = [
  {
    title: "Stations",
    value: "stations",
    key: "stations",
    children: [
      { title: "Air quality", value: "22", key: "22" },
      { title: "Effluent", value: "23", key: "23" },
    ],
  },
];

/**
 * Both entries ask for daily aggregates, and params may be one key or an array of keys. The
 * parameter keys and attributes must agree with what getRows returns: a sum for rain and an avg
 * for co2.
 */
const weather: PredefinedReportOptions = {
  name: "Weekly Weather",
  time_interval_in_days: 7,
  param_with_api: [
    {
      id: "rain",
      api: [{ type: "aggregate", aggr_period: 86_400, params: "rain", param_attr: ["sum"] }],
      view: [
        { type: "Text", name: "Address", weight: "bold", value: { dynamic: "thing::address" } },
        { type: "Table", value: "summary_table", columns: "value" },
      ],
    },
    {
      id: "air",
      api: [{ type: "aggregate", aggr_period: 86_400, params: ["co2"], param_attr: ["avg"] }],
      view: [
        { type: "Table", value: "summary_table", columns: "avg,min,max" },
        { type: "Table", value: "detailed_table" },
      ],
    },
  ],
};

/**
 * Makes seven daily rows for each id from the start of the range, whatever its end. For thing 2 on
 * day 3 the average is 410 + 2 * 3 * 3.7 = 432.2 and the rain is 6 % 4 = 2. Nothing is random, so
 * the same request gives the same report.
 */
const getRows: typeof getThingRows = async (_, ids, [from]) =>
  ids.flatMap((thing_id) =>
    Array.from({ length: 7 }, (_, day) => ({
      thing_id,
      time: from + day * 86_400,
      parameter_values: { co2: { avg: 410 + thing_id * day * 3.7 }, rain: { sum: (day * thing_id) % 4 } },
    })),
  );

export default function ReportForms() {
  // Undefined means that the custom form is not being edited; otherwise this names the view to
  // open.
  const [mode, setMode] = useState<string>();
  const [said, setSaid] = useState("");
  // Runs at each render and feeds the custom form, whereas the state below takes the days of the
  // first render and keeps them.
  const [from_time, upto_time] = lastDays(7);
  // Without its days the form would take the focus, and the page with it.
  const [values, setValues] = useState(() =>
    changeValues(things, { ...usualValues, tree_value: 22, from_time, upto_time }, { selected_things: [1] }),
  );
  return (
    <Pieces>
      <Piece name="CustomReportForm">
        <AntButton onClick={() => setMode("template")}>Things and days</AntButton>{" "}
        <AntButton onClick={() => setMode("full")}>All fields</AntButton>
        <p>{said}</p>
        <CustomReportForm
          edit_form_data={mode !== undefined}
          view_from={mode}
          formData={formData}
          all_things_list={things}
          from_time={from_time}
          upto_time={upto_time}
          submitModalData={({ selected_things, params_selected }) => {
            // Joined with commas: things 1 and 2 with co2 read "Things 1,2: co2".
            setSaid(`Things ${selected_things.join()}: ${params_selected.join()}`);
            setMode(undefined);
          }}
          cancelEditModal={() => setMode(undefined)}
        />
      </Piece>
      <Piece name="ReportGenerateForm">
        <ReportGenerateForm
          formData={formData}
          all_things_list={things}
          values={values}
          onChange={(changes) => setValues(changeValues(things, values, changes))}
          submitData={() => setSaid("Generate")}
          openReportModal={() => setSaid("Download")}
        />
      </Piece>
      <Piece name="PredefinedParameterReport" wide>
        <PredefinedParameterReport
          page={{ client_id: 1, application_id: 1, client_name: "Northlight Dairies", user_preferences: {} }}
          catalogue={catalogue}
          options={weather}
          getRows={getRows}
        />
      </Piece>
    </Pieces>
  );
}
