export { filterDgInIotThings, filterDgInIotThingsByProps } from "./hub-filter";
export type { HubProps } from "./hub-props";
export { getPagePath } from "./page-path";
export { readQuery } from "./query";
