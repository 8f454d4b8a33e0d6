export * from "./activity";
export * from "./all-events";
export * from "./all-runs";
export type { AggregateRecord, LiveBucket } from "./batch";
export * from "./dependent-things";
export * from "./feed";
export { findByThing, renewList, thingIdOf } from "./lookup";
export * from "./requests";
export * from "./run-state";
export * from "./series";
export { urgentOf } from "./urgent";
export {
  addLiveEvents,
  isPresent,
  noteFillings,
  realTimeDrawerFunc,
  replaceDailyRows,
  updateEntityDetails,
  type DrawerOptions,
} from "./updates";
