import { Form, Input, Select } from "@/kit/controls/plain";
import { addDevices, editDevice } from "@/data/endpoints/devices";
import type { Device, DeviceType } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { FormField } from "@/kit/forms/legacy/FormField";
import type { FormStore } from "@/kit/forms/legacy/with-form-store";
import { type DeviceDraft, draftOf, prefixOf, recordOf, withoutPrefix } from "./device-draft";

interface Props {
  /** The one to edit; without it a device is added. */
  device?: Device;
  device_types: readonly DeviceType[];
  client_id: number;
  fetchDeviceList(): void;
  onClose(): void;
}

const WIDTH = 720;

function Fields({ device, device_types, form }: Props & { form: FormStore }) {
  const first = draftOf(device, device_types);
  const draft: DeviceDraft = { ...first, ...Form.useWatch([], form) };
  const prefix = prefixOf(device_types, draft.type);
  const isSentWithPrefix = recordOf(draft, device, device_types).serial_no.startsWith(prefix);
  const dropFormerPrefix = () => form.setFieldValue("sl_no", withoutPrefix(draft.sl_no ?? "", prefix));
  return (
    <>
      <FormField
        id="type"
        label="Device type *"
        initialValue={first.type}
        rules={[{ required: true, message: "Please select device type" }]}
      >
        <Select
          showSearch
          placeholder="Select device type"
          options={device_types.map(({ name }) => ({ value: name }))}
          onChange={dropFormerPrefix}
        />
      </FormField>
      <FormField
        id="sl_no"
        label="Device serial no *"
        initialValue={first.sl_no}
        rules={[{ required: true, whitespace: true, message: "Please enter serial no" }]}
      >
        <Input
          placeholder="Enter serial no"
          autoComplete="off"
          prefix={<span className="device-serial-prefix">{isSentWithPrefix && prefix}</span>}
        />
      </FormField>
      <FormField id="description" label="Description" initialValue={first.description}>
        <Input.TextArea rows={3} placeholder="Please enter device description" />
      </FormField>
    </>
  );
}

function DeviceForm(props: Props) {
  const { device, device_types, client_id } = props;
  const submit = (draft: DeviceDraft) => {
    const record = recordOf(draft, device, device_types);
    return outcomeOf(
      device
        ? editDevice({ vendor_id: client_id, device_id: device.id }, record)
        : addDevices(client_id, { devices: [record] }),
    );
  };
  return (
    <FormDrawer
      title={device ? "Edit Device" : "Add New Device"}
      width={WIDTH}
      submit={submit}
      doneText={device ? "Device edited successfully" : "Device added successfully"}
      onDone={props.fetchDeviceList}
      onClose={props.onClose}
    >
      {(form) => <Fields {...props} form={form} />}
    </FormDrawer>
  );
}

/** `ask` gives the device to edit; without it one is added. */
export const DeviceAddEditDrawer = ({
  ask,
  ...props
}: Omit<Props, "device"> & { ask?(): Promise<Device> }) => (
  <RecordDrawer title="Edit Device" width={WIDTH} ask={ask} onClose={props.onClose}>
    {(device) => <DeviceForm {...props} device={device} />}
  </RecordDrawer>
);
