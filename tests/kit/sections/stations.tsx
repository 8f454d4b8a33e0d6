/*
 * Shows the city map with three sample stations and the dialog that adds one. CityMap steers the
 * map through a ref: the button of a station calls dash on the map instance with its id.
 * NewStation keeps the dialog's fields in state and passes them down with one change handler per
 * text field. Nothing is stored, so the map's list stays as it is when the dialog is confirmed.
 */
import { useRef, useState } from "react";
import { now } from "@/data/time";
import { AddStationDialog } from "@/environment/stations/AddStationDialog";
import { returnPumpStatus, StationKind, type CityStation } from "@/environment/stations/station-status";
import { StationMap } from "@/environment/stations/StationMap";
import { AntButton } from "@/kit/controls/AntButton";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { Piece, Pieces } from "../Piece";

const { pump_station, rainfall, open_canal } = StationKind;
/**
 * Computed keys tie the names to the enum values that the stations carry in sub_category.
 */
const kinds = { [pump_station]: "Pump Station", [rainfall]: "Rain Gauge", [open_canal]: "Open Canal" };
/**
 * The time is read once at load, so these stations age while the page stays open. East Canal does
 * not spread this object and so has neither a status code nor a last time.
 */
const online = { status_code: 1, last_data_send: now() };

const stations: CityStation[] = [
  {
    ...online,
    id: 1,
    name: "North Pumps",
    lat: 19.2,
    long: 72.86,
    sub_category: pump_station,
    parameters: [{ name: "Pump 1", value: "ON" }],
  },
  {
    ...online,
    id: 2,
    name: "Hill Gauge",
    lat: 19.12,
    long: 72.92,
    sub_category: rainfall,
    rainfall_24: { value: 2.5 },
  },
  { id: 3, name: "East Canal", lat: 19.04, long: 72.88, sub_category: open_canal },
];

function CityMap() {
  // Null until the map has mounted, hence the optional call in the buttons.
  const map = useRef<StationMap>(null);
  return (
    <>
      <div style={{ height: 320 }}>
        <StationMap
          ref={map}
          filtered_list={stations}
          sub_category_object={kinds}
          showIndex={() => AntMessage("success", "Indices")}
        />
      </div>
      {stations.map((station) => (
        <AntButton key={station.id} onClick={() => map.current?.dash(station.id)}>
          {station.name}: {returnPumpStatus(station)}
        </AntButton>
      ))}
    </>
  );
}

const blank = { city_id: "", station_name: "", station_lat: "", station_long: "" };

function NewStation() {
  // Undefined keeps the dialog closed. The blank object opens it, since an object is truthy even
  // when all its fields are empty.
  const [values, setValues] = useState<typeof blank>();
  // Takes the field first and returns the handler for its text: change("station_lat") replaces
  // that field in a copy. The assertion holds because the handlers are handed out only while
  // values is set.
  const change = (field: keyof typeof blank) => (text: string) => setValues({ ...values!, [field]: text });
  // Serves for both adding and cancelling; the typed text is dropped and the next opening starts
  // blank.
  const close = () => setValues(undefined);
  return (
    <>
      <AntButton onClick={() => setValues(blank)}>Add a station</AntButton>
      {values && (
        <AddStationDialog
          {...values}
          device_cities={{ 1: "Kolkata", 2: "Mumbai" }}
          unassigned_devices={[{ id: 7, qr_code: "KV-0007" }]}
          changeCity={change("city_id")}
          changeDevice={() => {}}
          changeStnName={change("station_name")}
          changeLat={change("station_lat")}
          changeLong={change("station_long")}
          addNewDevice={close}
          closeAddStationModal={close}
        />
      )}
    </>
  );
}

export default function Stations() {
  return (
    <Pieces>
      <Piece name="StationMap" wide>
        <CityMap />
      </Piece>
      <Piece name="AddStationDialog">
        <NewStation />
      </Piece>
    </Pieces>
  );
}
