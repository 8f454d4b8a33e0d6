import { settings } from "../settings";
import { getStorageItem } from "../storage";
import { Connection, type ConnectionOptions } from "./connection";
import { readCookie } from "./cookie";
import type { ReceivedMessages, SocketSignIn } from "./events";

export type PlatformSocket = Connection<ReceivedMessages>;

/** Hosts are set with or without a trailing "/"; without a host it is the page's own. */
const addressOf = (host: string, namespace: string) => `${host.replace(/\/$/, "")}/${namespace}`;

const signIn = (): SocketSignIn => ({ auth_token: getStorageItem("Auth-Token") });

/** Live data, events and commands. It begins to connect at once. */
export const openSocket = (): PlatformSocket =>
  new Connection(addressOf(settings.IOT_PLATFORM_SOCKET_RTAPP_BASEPATH, ""), { signIn });

/** For the `query` of services that know the user by the session. */
export function session(): Record<string, string> {
  const s_token = readCookie("PHPSESSID");
  return s_token === null ? {} : { s_token };
}

/** The other real-time services. */
export const openNamespaceSocket = <Received extends object>(
  host: string,
  namespace = "",
  query?: ConnectionOptions["query"],
) => new Connection<Received>(addressOf(host, namespace), { query });

export const closeSocket = (socket?: Pick<Connection, "close">): void => socket?.close();
