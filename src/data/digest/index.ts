export { prepareThingsListData, processThingsList, type ListedThing, type ThingsDigest } from "./digest";
export type { CategoryTreeEntry } from "./category-tree";
export type { IntervalOption } from "./intervals";
