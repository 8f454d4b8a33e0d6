import { LockSwitch, RunSwitch, type SwitchedMachine } from "./machine-switches";
import "./on-off-composite.css";

interface Props extends SwitchedMachine {
  dg_lock_status: string;
  operation_mode?: string;
  isControlEnabled: boolean;
  isLockControlEnabled: boolean;
  /** The user may start and stop this kind of machine, and lock it. */
  getRemoteAccess: boolean;
  getRemoteLockAccess: boolean;
  /** What stands in place of a switch that the user lacks. */
  stateName: string;
}

/** Locks, unlocks, starts and stops a machine, or says how it is. */
export const OnOffComposite = ({
  dg_lock_status,
  operation_mode,
  isControlEnabled,
  isLockControlEnabled,
  getRemoteAccess,
  getRemoteLockAccess,
  stateName,
  ...machine
}: Props) => (
  <span className="on-off-composite">
    {getRemoteLockAccess && (
      <LockSwitch
        {...machine}
        getRemoteLockAccess
        dg_lock_status={dg_lock_status}
        operation_mode={operation_mode}
        isLockControlEnabled={isLockControlEnabled}
      />
    )}
    {getRemoteAccess ? (
      <RunSwitch {...machine} getRemoteAccess isControlEnabled={isControlEnabled} />
    ) : (
      <span className="state-name">{stateName}</span>
    )}
  </span>
);
