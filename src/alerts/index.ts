import { lazy } from "react";

export type { AlertPageProps } from "./settings/page-props";

export const RuleManagement = lazy(() =>
  import("./settings/RuleManagement").then((module) => ({ default: module.RuleManagement })),
);
export const IotRuleManagement = lazy(() =>
  import("./settings/IotRuleManagement").then((module) => ({ default: module.IotRuleManagement })),
);
