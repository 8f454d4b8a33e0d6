import { lazy } from "react";

export const UsersManagement = lazy(() =>
  import("./list/UsersManagement").then((module) => ({ default: module.UsersManagement })),
);
