export { prepareThingsListData, processThingsList, type ThingsDigest } from "./digest";
