import { fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { AddStationDialog } from "./AddStationDialog";

test("the holder gets each text as it is typed, and an emptied name says so", () => {
  const change = vi.fn<(text: string) => void>();
  render(
    <AddStationDialog
      device_cities={{}}
      unassigned_devices={[]}
      city_id="1"
      station_name=""
      station_lat=""
      station_long=""
      addNewDevice={noop}
      closeAddStationModal={noop}
      changeCity={noop}
      changeDevice={noop}
      changeStnName={change}
      changeLat={change}
      changeLong={change}
    />,
  );
  const type = (label: string, value: string) =>
    fireEvent.change(screen.getByLabelText(label), { target: { value } });
  type("Latitude:", "19,07 N");
  type("Longitude:", "x");
  type("Station name:", "Hill");
  expect(screen.queryByText("Input station name")).toBeNull();
  type("Station name:", "");
  screen.getByText("Input station name");
  expect(change.mock.calls).toEqual([["19,07 N"], ["x"], ["Hill"], [""]]);
});
