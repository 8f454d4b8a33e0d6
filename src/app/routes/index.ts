export { buildRoutes } from "./build";
export { pageComponent } from "./page-component";
export { pages, type PageLoader } from "./pages";
export { isServed, matchRoute, type PageRoute } from "./route";
