export { hasRemoteControl, hasRemoteLock } from "./controls";
export { getThingIcon } from "./icon";
export { getThingMakeNames, type MakeNames } from "./makes";
export { sortParamsByOrder, sortThingsByCategoryPriority } from "./order";
export { getFuelChamberKeys, getThingsOfCategory, thingsByIds } from "./select";
export { groupThingsByStatus, type StatusGroups } from "./status-groups";
export { getOnlineOfflineStatus, isActiveStatus } from "./status";
export { engineKeys } from "./vehicles";
