import { RunStatus, type ConnectivityStatus } from "../records";

const statesWithConnection: unknown[] = [RunStatus.running, RunStatus.stopped, ""];

export const getOnlineOfflineStatus = (status: string | undefined): ConnectivityStatus =>
  statesWithConnection.includes(status) ? "online" : "offline";

/** Things without an account state count as active. */
export const isActiveStatus = (status?: string): boolean => status !== "inactive" && status !== "archived";
