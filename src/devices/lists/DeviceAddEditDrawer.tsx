import { addDevices, editDevice } from "@/data/endpoints/devices";
import type { Device, DeviceType } from "@/data/records";
import { Input, Select } from "@/kit/controls/plain";
import { CheckedField } from "@/kit/forms/CheckedField";
import type { Edited } from "@/kit/forms/Editing";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { type DeviceDraft, draftOf, prefixOf, recordOf, withoutPrefix } from "./device-draft";

interface Props {
  device_types: readonly DeviceType[];
  client_id: number;
  fetchDeviceList(): void;
  onClose(): void;
}

const WIDTH = 720;

function DeviceForm(props: Props & { edited: Edited<Device, DeviceDraft> }) {
  const { device_types, client_id } = props;
  const { stored: device, draft, change, save } = props.edited;
  const { type, sl_no = "", description } = draft;
  const prefix = prefixOf(device_types, type);
  const { serial_no } = recordOf(draft, device, device_types);
  const lacksSerial = sl_no.trim() === "";
  const send = (whole: DeviceDraft, now?: Device) => {
    const record = recordOf(whole, now, device_types);
    return now
      ? editDevice({ vendor_id: client_id, device_id: now.id }, record)
      : addDevices(client_id, { devices: [record] });
  };
  return (
    <FormDrawer
      title={device ? "Edit Device" : "Add New Device"}
      width={WIDTH}
      isIncomplete={!type || lacksSerial}
      submit={(endIfLeft) => save(send, endIfLeft)}
      doneText={device ? "Device edited successfully" : "Device added successfully"}
      onDone={props.fetchDeviceList}
      onClose={props.onClose}
    >
      <CheckedField label="Device type *" value={type} error={!type && "Please select device type"}>
        <Select
          showSearch
          placeholder="Select device type"
          options={device_types.map(({ name }) => ({ value: name }))}
          value={type}
          // The serial keeps nothing of the former type's prefix.
          onChange={(chosen) => change({ type: chosen, sl_no: withoutPrefix(sl_no, prefix) })}
        />
      </CheckedField>
      <CheckedField label="Device serial no *" value={sl_no} error={lacksSerial && "Please enter serial no"}>
        <Input
          placeholder="Enter serial no"
          autoComplete="off"
          prefix={<span className="device-serial-prefix">{serial_no.startsWith(prefix) && prefix}</span>}
          value={sl_no}
          onChange={({ target }) => change({ sl_no: target.value })}
        />
      </CheckedField>
      <Field label="Description">
        <Input.TextArea
          rows={3}
          placeholder="Please enter device description"
          value={description}
          onChange={({ target }) => change({ description: target.value })}
        />
      </Field>
    </FormDrawer>
  );
}

/** `ask` gives the device to edit; without it one is added. */
export const DeviceAddEditDrawer = ({ ask, ...props }: Props & { ask?(): Promise<Device> }) => (
  <RecordDrawer
    title="Edit Device"
    width={WIDTH}
    ask={ask}
    draftOf={(device) => draftOf(device, props.device_types)}
    onClose={props.onClose}
  >
    {(edited) => <DeviceForm {...props} edited={edited} />}
  </RecordDrawer>
);
