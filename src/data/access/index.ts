export * from "./codes";
export * from "./default-plan";
export * from "./page-props";
export * from "./plan";
export * from "./records";
export * from "./rights";
export * from "./views";
export * from "./account-types";
