import { expect, test } from "vitest";
import {
  type ControlState,
  getIntendedCommand,
  isControllable,
  lockTooltip,
  needsLockTooltip,
  runTooltip,
} from "./remote-control";

const run: ControlState = {
  onCommand: "dg_start",
  offCommand: "dg_stop",
  isControlEnabled: true,
  getViewAccess: true,
  assetType: "DG",
};

test.each<[ControlState, string, boolean, string]>([
  [{ dgStatus: "1" }, "dg_stop", true, "DG Status: Running"],
  [{ dgStatus: "" }, "dg_start", true, "DG Status: Stopped"],
  [{ dgStatus: "2" }, "dg_start", false, "DG Status: Not Connected"],
  [{ dgStatus: "1", runningText: "On", assetType: "" }, "dg_stop", true, "Status: On"],
  // Only the lock of a rented one needs the manual mode.
  [{ dgStatus: "0", isRentalDG: true, operation_mode: "auto" }, "dg_start", true, "DG Status: Stopped"],
  [{ dgStatus: "1", getViewAccess: false }, "dg_stop", false, "Remote ON/OFF access not available"],
])(
  "a machine is started or stopped from afar only where that is possible, and its switch says why: %o",
  (state, command, usable, tooltip) => {
    const control = { ...run, ...state };
    expect(getIntendedCommand(control)).toBe(command);
    expect(isControllable(control)).toBe(usable);
    expect(runTooltip(control, false)).toBe(tooltip);
  },
);

const lock: ControlState = {
  ...run,
  onCommand: "dg_lock",
  offCommand: "dg_unlock",
  featureLockUnlock: true,
  isRentalDG: true,
  operation_mode: "manual",
};

test.each<[ControlState, string, boolean, string | undefined]>([
  [{ dgLockStatus: "1", dgStatus: "0" }, "dg_unlock", true, undefined],
  [{ dgLockStatus: "0", dgStatus: "1" }, "dg_lock", true, undefined],
  [{ dgStatus: "2" }, "dg_lock", false, "DG Status: Not Connected"],
  [
    { operation_mode: "auto" },
    "dg_lock",
    false,
    "DG Operation Mode must be configured as manual for the Lock-Unlock feature to be available",
  ],
  [{ operation_mode: undefined }, "dg_lock", false, undefined],
  [{ rent_status: "completed" }, "dg_lock", false, "The order is closed !"],
  [{ isControlEnabled: false }, "dg_lock", false, "Remote Lock/Unlock access not available"],
])(
  "a rented machine is locked or unlocked only where that is possible, and its lock says why not: %o",
  (state, command, usable, tooltip) => {
    const control = { ...lock, ...state };
    expect(getIntendedCommand(control)).toBe(command);
    expect(isControllable(control)).toBe(usable);
    expect(needsLockTooltip(control) ? lockTooltip(control, false) : undefined).toBe(tooltip);
  },
);
