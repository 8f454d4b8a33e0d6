import type { CommandStatus, ThingCommand } from "@/data/records";
import type { Asset } from "./asset";
import { now } from "./clock";

const names: Record<ThingCommand, string> = {
  dg_start: "Start",
  dg_stop: "Stop",
  dg_lock: "Lock",
  dg_unlock: "Unlock",
};

const NOT_REACHABLE = "The device is not connected.";

/** Seconds until a machine has done what it was told. */
const TAKES = 6;

interface Running {
  command: ThingCommand;
  until: number;
}

const running = new Map<number, Running>();

const isLocked = (asset: Asset) => asset.behaviour.values(["dg_lock_status"], now())[0] === "1";
const runs = (asset: Asset) => asset.behaviour.values(["mc_st"], now())[0] === 1;

const isReachable = ({ connection }: Asset) => now() - connection.lastReport(now()) <= 2 * connection.every;

/** Why a locked or unlocked machine doesn't take a command; nothing when it does. */
function obstacle(command: ThingCommand, locked: boolean): string | undefined {
  if (command === "dg_start" && locked) return "The DG is locked. Unlock it first.";
  if (command === "dg_lock" && locked) return "The DG is locked already.";
  if (command === "dg_unlock" && !locked) return "The DG is not locked.";
  return undefined;
}

type Commands = Partial<Record<ThingCommand, CommandStatus>>;

export function commandsOf(asset: Asset): Commands | undefined {
  if (!asset.behaviour.command) return undefined;
  const current = running.get(asset.id);
  const locked = isLocked(asset);
  const general = current ? "Another command is running." : isReachable(asset) ? undefined : NOT_REACHABLE;
  const statusOf = (command: ThingCommand): CommandStatus => {
    if (current?.command === command) return { status: "in_process", message: "" };
    const message = general ?? obstacle(command, locked);
    return message ? { status: "disallowed", message } : { status: "allowed", message: "" };
  };
  return Object.fromEntries(Object.keys(names).map((name) => [name, statusOf(name as ThingCommand)]));
}

/** Gives a machine a command of somebody who may; answers why it can't be given, if so. */
export function giveCommand(asset: Asset, command: ThingCommand): string | undefined {
  if (!asset.behaviour.command || !(command in names)) return "This thing cannot be controlled.";
  if (running.has(asset.id)) return "Another command is running.";
  const reason = isReachable(asset) ? obstacle(command, isLocked(asset)) : NOT_REACHABLE;
  if (reason) return reason;
  if (command === "dg_start" && runs(asset)) return "The DG is running already.";
  if (command === "dg_stop" && !runs(asset)) return "The DG is not running.";
  running.set(asset.id, { command, until: now() + TAKES });
  return undefined;
}

/** Carries out what is due, and tells whose state has changed. */
export function finishCommands(time: number, assetOf: (id: number) => Asset | undefined): Asset[] {
  const changed: Asset[] = [];
  for (const [id, { command, until }] of running) {
    const asset = assetOf(id);
    if (until > time || !asset) continue;
    running.delete(id);
    asset.behaviour.command?.(command, time);
    changed.push(asset);
  }
  return changed;
}

export const commandText = (command: ThingCommand) => `${names[command]} command sent to the DG.`;
