import type { AccessKey, PlanDetails } from "../records/access";

export function hasViewAccess(granted: AccessKey[] | "*" | undefined, keys: AccessKey[] = []): boolean {
  if (keys.length === 0 || !granted) return false;
  return granted === "*" || keys.some((key) => granted.includes(key));
}

export const hasRemoteAccess = (plan?: PlanDetails, features: AccessKey[] = []) =>
  Boolean(plan?.remote_control) || features.includes("RemoteControl:RemoteControl");

export const hasRemoteLockAccess = (plan?: PlanDetails, features: AccessKey[] = []) =>
  Boolean(plan?.remote_lock) || features.includes("RemoteLock:RemoteLock");
