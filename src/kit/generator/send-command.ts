import type { Id } from "@/data/requests/endpoint";
import type { ThingCommand } from "@/data/records";
import type { PlatformSocket, triggerThingCommand } from "@/data/socket";
import { openNotification } from "@/kit/feedback/open-notification";

/** The machine that a control belongs to, and the way there. */
export interface CommandTarget {
  /** The page's open socket. */
  socket?: PlatformSocket;
  thing_id: Id;
  /** The password dialog says which machine it is about. */
  thing_name?: string;
  client_id: Id;
  application_id: Id;
}

/** Sends a confirmed command, and shows the platform's answer wherever the user is by then. */
export function sendCommand(
  trigger: typeof triggerThingCommand | undefined,
  { socket, thing_id, thing_name, client_id, application_id }: CommandTarget,
  command: ThingCommand,
  password: string,
  answered: () => void,
) {
  if (!trigger) return answered();
  trigger(socket, command, password, thing_id, client_id, application_id, ({ status, message }) => {
    const text = thing_name && message ? `${thing_name}: ${message}` : message;
    openNotification(status === "success" ? "success" : "error", text);
    answered();
  });
}
