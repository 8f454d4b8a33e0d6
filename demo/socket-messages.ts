import type { Socket } from "socket.io";
import type { CommandAnswer } from "@/data/socket/events";

function readMessage(text: unknown): object | undefined {
  try {
    const message: unknown = typeof text === "string" ? JSON.parse(text) : text;
    return message && typeof message === "object" ? message : undefined;
  } catch {
    return undefined;
  }
}

/** Messages arrive as JSON text, any field of which may be missing; what can't be read is ignored. */
export function listen<Message extends object>(
  socket: Socket,
  name: string,
  handle: (message: Partial<Message>, answer: (reply: CommandAnswer) => void) => void,
) {
  socket.on(name, (text: unknown, answer?: unknown) => {
    const message = readMessage(text);
    if (message) handle(message, (reply) => typeof answer === "function" && answer(reply));
  });
}
