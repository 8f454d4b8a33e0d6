import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { choose, press, type } from "@/kit/fake-user";
import { AddStationDialog } from "./AddStationDialog";

test("the holder gets each choice and text, and 'Add' once there are a city and a name", async () => {
  let told: string[] = [];
  const callbacks = {
    addNewDevice: () => void told.push("add"),
    closeAddStationModal: () => void told.push("close"),
    changeCity: (id: string) => void told.push(`city ${id}`),
    changeDevice: (id?: number) => void told.push(`device ${id}`),
    changeStnName: (text: string) => void told.push(`name ${text}`),
    changeLat: (text: string) => void told.push(`latitude ${text}`),
    changeLong: (text: string) => void told.push(`longitude ${text}`),
  };
  const dialog = (held: { city_id?: string; station_name?: string; station_lat?: string }) => (
    <AddStationDialog
      device_cities={{ 3: "Mumbai", 4: "Pune" }}
      unassigned_devices={[
        { id: 70, qr_code: "KQ70" },
        { id: 71, qr_code: "KQ71" },
      ]}
      station_lat="18.5"
      station_long="73.8"
      city_id=""
      station_name=""
      {...held}
      {...callbacks}
    />
  );
  const { rerender } = render(dialog({}));
  const mayAdd = (held: Parameters<typeof dialog>[0]) => {
    rerender(dialog(held));
    return !screen.getByText("Add").closest("button")!.disabled;
  };
  expect([mayAdd({ city_id: "4" }), mayAdd({ station_name: "Hill" })]).toEqual([false, false]);

  const places = ["Latitude:", "Longitude:"].map((label) => screen.getByLabelText<HTMLInputElement>(label));
  expect(places.map(({ value }) => value)).toEqual(["18.5", "73.8"]);
  await choose("City:", "Pune");
  // One of hundreds is found by its serial.
  type("Device:", "kq71");
  expect([screen.queryByTitle("KQ70"), screen.queryByTitle("KQ71")]).toEqual([null, expect.anything()]);
  await choose("Device:", "KQ71");
  fireEvent.click(document.querySelector(".ant-select-clear")!);
  type("Latitude:", "19,07 N");
  type("Longitude:", "x");
  type("Station name:", "Hill");
  expect(screen.queryByText("Input station name")).toBeNull();
  type("Station name:", "");
  screen.getByText("Input station name");
  expect(told).toEqual([
    "city 4",
    "device 71",
    "device undefined",
    "latitude 19,07 N",
    "longitude x",
    "name Hill",
    "name ",
  ]);

  told = [];
  expect(mayAdd({ city_id: "4", station_name: "Hill", station_lat: "" })).toBe(true);
  // A press beside the dialog doesn't close it.
  const beside = document.querySelector(".ant-modal-wrap")!;
  fireEvent.mouseDown(beside);
  fireEvent.click(beside);
  await press("Add");
  await press("Cancel");
  expect(told).toEqual(["add", "close"]);
});
