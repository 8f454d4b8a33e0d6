export { readCookie } from "./cookie";
export type { Connection } from "./connection";
export * from "./events";
export { closeSocket, openNamespaceSocket, openSocket, type PlatformSocket } from "./open";
export * from "./platform";
