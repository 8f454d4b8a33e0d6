import { RunStatus } from "@/data/records";
import { OnOffComposite } from "../../../pieces/switches/OnOffComposite";
import type { AssetCardProps } from "./card-props";

const stateNames: Record<string, string | undefined> = {
  [RunStatus.running]: "Running",
  [RunStatus.notConnected]: "Offline",
};

const isEnabled = (setting: unknown) => String(setting) === "enable";

/** The switches of a machine; other things have none. */
export function AssetControls({ data, context }: AssetCardProps) {
  const { thing, row, category, on_off_moving_status, status_options } = data.asset;
  if (!status_options.includes("Stopped")) return null;
  const { is_start_stop_control_enabled, is_lock_unlock_control_enabled, operation_mode } =
    thing.thing_details ?? {};
  const running = status_options.includes("Moving") ? "Moving" : "Running";
  const name = stateNames[on_off_moving_status] ?? "Stopped";
  return (
    <OnOffComposite
      thing_id={thing.id}
      client_id={context.client_id}
      application_id={context.application_id}
      socket={context.socket}
      dgStatus={on_off_moving_status}
      thingCommandStatus={thing.commands}
      dg_lock_status={String(row.data["dg_lock_status"] ?? "0")}
      operation_mode={operation_mode}
      isControlEnabled={isEnabled(is_start_stop_control_enabled)}
      isLockControlEnabled={isEnabled(is_lock_unlock_control_enabled)}
      getRemoteAccess={Boolean(category.show_switch) && context.getRemoteAccess}
      getRemoteLockAccess={Boolean(category.show_lock) && context.getRemoteLockAccess}
      stateName={name === "Running" ? running : name}
    />
  );
}
