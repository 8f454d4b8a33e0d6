import { lazy } from "react";

export type { UsersPageProps } from "./place";

export const UsersManagement = lazy(() =>
  import("./list/UsersManagement").then((module) => ({ default: module.UsersManagement })),
);
