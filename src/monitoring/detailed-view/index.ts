export { GenericDetailedView } from "./GenericDetailedView";
