export * from "./activity";
export type { LiveBucket } from "./batch";
export * from "./feed";
export { findByThing, renewList, thingIdOf } from "./lookup";
export * from "./requests";
export * from "./run-state";
export * from "./series";
export * from "./updates";
