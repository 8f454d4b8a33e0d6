export * from "./fault";
export * from "./fuel";
export * from "./runs";
export * from "./texts";
