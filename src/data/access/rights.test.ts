import { expect, test } from "vitest";
import type { AccessKey, PlanDetails } from "../records/access";
import { hasRemoteAccess, hasRemoteLockAccess } from "./rights";

test.each<[string, PlanDetails | undefined, AccessKey[], starts: boolean, locks: boolean]>([
  ["a plan with remote control", { remote_control: true }, [], true, false],
  ["a plan with remote locks", { remote_control: false, remote_lock: true }, [], false, true],
  ["the feature of remote control", undefined, ["RemoteControl:RemoteControl"], true, false],
  ["the feature of remote locks", { remote_lock: false }, ["RemoteLock:RemoteLock"], false, true],
  ["neither", {}, ["DDS:DDS"], false, false],
])("who has %s may start or lock machines from afar accordingly", (_, plan, features, starts, locks) => {
  expect([hasRemoteAccess(plan, features), hasRemoteLockAccess(plan, features)]).toEqual([starts, locks]);
});
