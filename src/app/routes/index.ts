export { buildRoutes } from "./build";
export { matchHubPath } from "./hub-paths";
export { isViewBuilt, pageOfView } from "./hub-views";
export { pageComponent } from "./page-component";
export { pages, type PageLoader } from "./pages";
export { isServed, matchRoute, type PageRoute } from "./route";
