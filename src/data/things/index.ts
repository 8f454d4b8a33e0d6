export { getThingIcon } from "./icon";
export { getThingMakeNames } from "./makes";
export { sortParamsByOrder, sortThingsByCategoryPriority } from "./order";
export { getFuelChamberKeys, getThingsOfCategory } from "./select";
export { groupThingsByStatus, type StatusGroups, type StatusItem } from "./status-groups";
export { getOnlineOfflineStatus, isActiveStatus } from "./status";
