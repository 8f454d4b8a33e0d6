export { readCookie } from "./cookie";
export type { Connection } from "./connection";
export * from "./events";
export { closeSocket, openNamespaceSocket, openSocket, type PlatformSocket } from "./open";
export { isConnectionLost, onOutage } from "./outages";
export { onSignInRefused } from "./refusals";
export * from "./platform";
