import { useState } from "react";
import { AntInput } from "@/kit/controls/AntInput";
import { AntModal } from "@/kit/controls/AntModal";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";

interface Props {
  /** The names of the cities, by id. */
  device_cities: Record<string, string>;
  unassigned_devices: readonly { id: number; qr_code: string }[];
  /** Empty while none is chosen. */
  city_id: string;
  station_name: string;
  station_lat: string;
  station_long: string;
  addNewDevice(): void;
  closeAddStationModal(): void;
  changeCity(id: string): void;
  changeDevice(id: number | undefined): void;
  changeStnName(text: string): void;
  changeLat(text: string): void;
  changeLong(text: string): void;
}

/** Makes a station of a device. The holder gets the values as typed, and decides what "Add" does. */
export function AddStationDialog(props: Props) {
  const { device_cities, unassigned_devices, city_id, station_name } = props;
  const [typedName, setTypedName] = useState<string>();
  const changeName = (text: string) => {
    setTypedName(text);
    props.changeStnName(text);
  };
  return (
    <AntModal
      open
      title="Add Device"
      maskClosable={false}
      keyboard={false}
      okText="Add"
      okButtonProps={{ disabled: city_id === "" || station_name === "" }}
      onOk={props.addNewDevice}
      onCancel={props.closeAddStationModal}
    >
      <FieldGrid id="create_form">
        <Field label="City:" isWide>
          <AntSelect
            aria-required
            showSearch={searchByLabel}
            placeholder="Select City"
            options={Object.entries(device_cities).map(([value, label]) => ({ value, label }))}
            onChange={(id: string) => props.changeCity(id)}
          />
        </Field>
        <Field label="Device:">
          <AntSelect
            allowClear
            showSearch={searchByLabel}
            placeholder="Select Device"
            options={unassigned_devices.map(({ id, qr_code }) => ({ value: id, label: qr_code }))}
            onChange={(id?: number) => props.changeDevice(id)}
          />
        </Field>
        <Field label="Station name:" error={typedName === "" && "Input station name"}>
          <AntInput required placeholder="Station name" onChange={({ target }) => changeName(target.value)} />
        </Field>
        <Field label="Latitude:">
          <AntInput
            placeholder="Station Latitude"
            value={props.station_lat}
            onChange={({ target }) => props.changeLat(target.value)}
          />
        </Field>
        <Field label="Longitude:">
          <AntInput
            placeholder="Station Longitude"
            value={props.station_long}
            onChange={({ target }) => props.changeLong(target.value)}
          />
        </Field>
      </FieldGrid>
    </AntModal>
  );
}
