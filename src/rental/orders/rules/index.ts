export * from "./billing";
export * from "./categories";
export * from "./days";
export * from "./links";
export * from "./rights";
export * from "./status";
export * from "./vendor";
