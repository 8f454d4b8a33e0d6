export { filterDgInIotThings, filterDgInIotThingsByProps, hubCustomerOf } from "./hub-filter";
export type { HubProps } from "./hub-props";
export { getPagePath, HUB_MARKER } from "./page-path";
export { decodeText, readIdList, readQuery, readQueryId, writeQuery } from "./query";
export { addressOf, portalOf } from "./web-apps";
