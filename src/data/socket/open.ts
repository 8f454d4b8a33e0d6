import { settings } from "../settings";
import { getStorageItem } from "../storage";
import { Connection } from "./connection";
import type { ReceivedMessages, SocketSignIn } from "./events";

export type PlatformSocket = Connection<ReceivedMessages>;

/** Hosts are set with or without a trailing "/"; without a host it is the page's own. */
const addressOf = (host: string, namespace: string) => `${host.replace(/\/$/, "")}/${namespace}`;

const signIn = (): SocketSignIn => ({ auth_token: getStorageItem("Auth-Token") });

/** Live data, events and commands. It begins to connect at once. */
export const openSocket = (): PlatformSocket =>
  new Connection(addressOf(settings.IOT_PLATFORM_SOCKET_RTAPP_BASEPATH, ""), { signIn });

/** The other real-time services; query values that are missing are left out. */
export function openNamespaceSocket<Received extends object>(
  host: string,
  namespace = "",
  query: Record<string, string | null> = {},
): Connection<Received> {
  const given = Object.entries(query).filter((entry): entry is [string, string] => entry[1] !== null);
  return new Connection(addressOf(host, namespace), { query: Object.fromEntries(given) });
}

export const closeSocket = (socket?: Pick<Connection, "close">): void => socket?.close();
