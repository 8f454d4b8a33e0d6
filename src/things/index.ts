export { ThingAdd, ThingConfigure } from "./editor/thing-pages";
export { availabilityFilter } from "./list/filters";
export { StatusSwitch } from "./list/StatusSwitch";
export { ThingList } from "./list/ThingList";
export { MobileThingConfiguration } from "./mobile-configuration/MobileThingConfiguration";
