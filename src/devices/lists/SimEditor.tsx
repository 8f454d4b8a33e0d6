import { updateDeviceSimDetails } from "@/data/endpoints/devices";
import type { Device } from "@/data/records";
import { Input } from "@/kit/controls/plain";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { simDraftOf, type SimField, type SimSlot, simsOf, simSlots } from "./sims";

interface Props {
  serial_no: string;
  /** Gives the device as it is stored now. */
  ask(): Promise<Device>;
  client_id: number;
  onSaved(): void;
  onClose(): void;
}

export function SimEditor({ serial_no, ask, client_id, onSaved, onClose }: Props) {
  const frame = { title: `SIM Details - ${serial_no}`, width: 420, closable: true, onClose };
  return (
    <RecordDrawer {...frame} ask={ask} draftOf={(device) => simDraftOf(device!)}>
      {({ draft, change, save }) => {
        const input = (id: string, slot: SimSlot, field: SimField) => (
          <Input
            id={id}
            autoComplete="off"
            value={draft[slot][field]}
            onChange={({ target }) => change({ [slot]: { ...draft[slot], [field]: target.value } })}
          />
        );
        return (
          <FormDrawer
            {...frame}
            okText="Save"
            submit={(endIfLeft) =>
              save(
                (whole, now) =>
                  updateDeviceSimDetails(
                    { client_id, device_id: now!.id },
                    { sim_details: simsOf(whole, now!) },
                  ),
                endIfLeft,
              )
            }
            doneText={`Sim Details Updated Successfully: ${serial_no}`}
            onDone={onSaved}
          >
            {simSlots.map((slot) => (
              <fieldset key={slot} className="device-dialog-fields">
                <legend>{`SIM ${slot}`}</legend>
                <label htmlFor={`sim_srno_${slot}`}>Serial No.</label>
                {input(`sim_srno_${slot}`, slot, "serial_no")}
                <label htmlFor={`sim_operator_${slot}`}>Operator</label>
                {input(`sim_operator_${slot}`, slot, "operator")}
              </fieldset>
            ))}
          </FormDrawer>
        );
      }}
    </RecordDrawer>
  );
}
