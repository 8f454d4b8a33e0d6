import { expect, test } from "vitest";
import { filterTableDate, problemOf, recordOf, type WorkflowDraft, type WorkflowFilter } from "./workflows";

const draft: WorkflowDraft = {
  event: "Trip",
  category: "Site Down",
  start_time: 100,
  end_time: 200,
  time_to_respond: 300,
  time_to_action: 400,
  description: "No power",
};
const exceedance = { category: "Parameter Exceedance", station_type: "CEMS", station_id: 5 };

test.each<[WorkflowDraft, string | undefined]>([
  [{}, undefined],
  [{ category: "Power Failure" }, "Please select a station type !"],
  [{ ...exceedance, category: "Power Failure" }, undefined],
  [exceedance, "Please select parameter !"],
  [{ ...exceedance, station_id: "All" }, undefined],
  [{ end_time: 100 }, "End date can't be less than start date!"],
  [{ event: " " }, "Please enter event name !"],
  [{ category: undefined }, "Please select a workflow category !"],
  [{ start_time: undefined }, "Please select start date !"],
  [{ end_time: undefined }, "Please select end date !"],
  [{ time_to_respond: undefined }, "Please select time to respond !"],
  [{ time_to_action: undefined }, "Please select time to action !"],
  [{ description: " " }, "Please write a description !"],
])("%j: %s", (change, problem) => expect(problemOf({ ...draft, ...change })).toBe(problem));

test("all parameters are those of the station; none are left out", () => {
  const catalogue = {
    all_stations_list: { CEMS: [{ id: 5, name: "Stack", params: ["so2", "pm"] }] },
    all_parameters: {},
  };
  const sent = (parameters: string[]) =>
    recordOf({ ...draft, ...exceedance, parameters }, catalogue).parameters;
  expect([sent(["All"]), sent(["pm"]), sent([])]).toEqual([["so2", "pm"], ["pm"], undefined]);
  expect(recordOf({ ...draft, event: " Trip ", ...exceedance, parameters: ["pm"] }, catalogue)).toEqual({
    event: "Trip",
    category: "Parameter Exceedance",
    station_type: "CEMS",
    station_id: 5,
    parameters: ["pm"],
    assigned_to: "VELKA_Regulator",
    start_time: 100,
    end_time: 200,
    time_to_respond: 300,
    time_to_action: 400,
    description: "No power",
  });
});

test.each<[WorkflowFilter, number[]]>([
  [{ station_type: "CEMS" }, [1, 2]],
  [{ station_list: "stack 2" }, [2]],
  [{ station_list: "Gate" }, [3]],
  [{ category: "Site Down" }, [1, 3]],
  [{ start_time: 200 }, [2, 3]],
  [{ end_time: 299 }, [1]],
  [{ category: "Site Down", start_time: 200 }, [3]],
  [{ station_type: "CEMS", station_list: "Stack 2", category: "Site Down" }, []],
])("the workflows that %j leaves", (filter, ids) => {
  const row = (id: number, station_type: string, station_name: string, category: string) => ({
    ...{ id, station_type, station_name, category },
    start_time: id * 100,
    end_time: id * 100 + 100,
  });
  const rows = [
    row(1, "CEMS", "Stack 1", "Site Down"),
    row(2, "CEMS", "Stack 2", "Power Failure"),
    row(3, "AAQMS", "Gate", "Site Down"),
  ];
  expect(filterTableDate(rows, filter).map(({ id }) => id)).toEqual(ids);
});

test("a range with only a start keeps what begins from then on, also with times sent as texts", () => {
  const rows = [90, 100].map((id) => ({ id, start_time: String(id), station_type: "air_quality" }));
  expect(filterTableDate(rows, { start_time: 100, station_type: "Air Quality" })).toEqual([rows[1]]);
});
