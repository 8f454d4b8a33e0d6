import { lazy } from "react";

export const RuleManagement = lazy(() =>
  import("./settings/RuleManagement").then((module) => ({ default: module.RuleManagement })),
);
export const IotRuleManagement = lazy(() =>
  import("./settings/IotRuleManagement").then((module) => ({ default: module.IotRuleManagement })),
);
