import { render } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test } from "vitest";
import { catalogueOf } from "../../shared/catalogue";
import { shownFields } from "../../shared/shown-fields";
import { stationOf } from "../draft/station";
import { DataPushSettings } from "./DataPushSettings";

test.each([
  ["0", "Disabled"],
  ["1", "REST API"],
  ["2", "Orissa ISO - 7168 API"],
  ["3", "Assam PCB"],
  ["5", "Haryana (REST)"],
  ["8", "Punjab (REST)"],
  ["9", "Rajasthan (CSV)"],
])("a station whose data goes to its state's board by the protocol %s says %s", (server_type, protocol) => {
  const spcb_data_push_details = { server_type, data_push_medium: "0" };
  const station = stationOf({ spcb_data_push_details });
  render(
    <DataPushSettings
      {...{ station, category: 22, catalogue: catalogueOf(), edit_mode: false, onChange: noop }}
    />,
  );
  expect(shownFields().slice(-2)).toEqual([`Protocol: ${protocol}`, "Data Push Medium: Server"]);
});
