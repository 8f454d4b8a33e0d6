import type { Thing } from "../records";

/** Whether the machine is set up to be started and stopped from afar, whoever may do so. */
export const hasRemoteControl = ({ thing_details }: Thing) =>
  thing_details?.is_start_stop_control_enabled === "enable";

export const hasRemoteLock = ({ thing_details }: Thing) =>
  thing_details?.is_lock_unlock_control_enabled === "enable";
