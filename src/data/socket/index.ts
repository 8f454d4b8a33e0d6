export { readCookie } from "./cookie";
export { NOT_ANSWERED, NOT_SENT, type Connection } from "./connection";
export * from "./device-events";
export * from "./display-board";
export * from "./events";
export { closeSocket, openNamespaceSocket, openSocket, type PlatformSocket } from "./open";
export { isConnectionLost, onOutage } from "./outages";
export * from "./platform";
export * from "./qc-test";
