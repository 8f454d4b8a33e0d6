export { buildRoutes } from "./build";
export { matchHubPath } from "./hub-paths";
export { pageOfView } from "./hub-views";
export type { PageKey } from "./page-keys";
export { isServed, matchRoute, type PageRoute } from "./route";
