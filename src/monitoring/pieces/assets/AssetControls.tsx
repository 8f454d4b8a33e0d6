import { RunStatus } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import { hasRemoteControl, hasRemoteLock } from "@/data/things";
import { OnOffComposite } from "../switches/OnOffComposite";
import type { Asset } from "./assets";

/** Under whom a machine is commanded, and what the user may do. */
export interface CommandContext {
  client_id: number;
  application_id: number;
  /** The user may start and stop, lock and unlock. */
  getRemoteAccess: boolean;
  getRemoteLockAccess: boolean;
  socket?: PlatformSocket;
}

const stateNames: Record<string, string | undefined> = {
  [RunStatus.running]: "Running",
  [RunStatus.notConnected]: "Offline",
};

/** The switches of a machine; other things have none. */
export function AssetControls({ asset, context }: { asset: Asset; context: CommandContext }) {
  const { thing, row, category, on_off_moving_status, status_options } = asset;
  if (!status_options.includes("Stopped")) return null;
  const running = status_options.includes("Moving") ? "Moving" : "Running";
  const name = stateNames[on_off_moving_status] ?? "Stopped";
  // Nothing in it takes a command.
  const isMechanical = thing.thing_details?.dg_parameter_type === "mechanical";
  return (
    <OnOffComposite
      thing_id={thing.id}
      thing_name={thing.name}
      client_id={context.client_id}
      application_id={context.application_id}
      socket={context.socket}
      dgStatus={on_off_moving_status}
      thingCommandStatus={thing.commands}
      dg_lock_status={String(row.data["dg_lock_status"] ?? "0")}
      operation_mode={thing.thing_details?.operation_mode}
      isControlEnabled={hasRemoteControl(thing)}
      isLockControlEnabled={hasRemoteLock(thing)}
      getRemoteAccess={!isMechanical && Boolean(category.show_switch) && context.getRemoteAccess}
      getRemoteLockAccess={!isMechanical && Boolean(category.show_lock) && context.getRemoteLockAccess}
      stateName={name === "Running" ? running : name}
    />
  );
}
