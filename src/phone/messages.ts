/** What the phone's shell and the application tell each other through the page's window. */
export type ShellMessage =
  | { type: "package"; name: string }
  | { type: "newwindow"; url: string; target?: string }
  | { type: "signedin" }
  | { type: "back" };

/** The message, unless somebody else has sent it: a partner's page in a frame can post here, too. */
export function readShellMessage(event: MessageEvent<unknown>): ShellMessage | undefined {
  if (event.source && event.source !== globalThis.window) return undefined;
  const message = event.data as Partial<ShellMessage> | null;
  if (message?.type === "package" && typeof message.name === "string") return message as ShellMessage;
  if (message?.type === "newwindow" && typeof message.url === "string") return message as ShellMessage;
  if (message?.type === "signedin" || message?.type === "back") return { type: message.type };
  return undefined;
}

/** The phone's own Back button. */
export function onBackButton(listener: () => void) {
  window.addEventListener("message", (event) => readShellMessage(event)?.type === "back" && listener());
}

const listeners = new Set<(name: string) => void>();
let packageName: string | undefined;

// The shell says the name once, often before the page that asks for it has been loaded.
globalThis.window?.addEventListener("message", (event) => {
  const message = readShellMessage(event);
  if (message?.type !== "package") return;
  packageName = message.name;
  for (const listener of listeners) listener(message.name);
});

/** Tells the name of the phone's app package, at once when it is known. Returns the way out. */
export function onPackageName(listener: (name: string) => void): () => void {
  listeners.add(listener);
  if (packageName) listener(packageName);
  return () => void listeners.delete(listener);
}

const tellShell = (message: ShellMessage) => globalThis.postMessage(message, "/");

/** Opens an address in the shell's own browser, over the application. */
export const openWindow = (url: string) => tellShell({ type: "newwindow", url, target: "_blank" });

/** Tells of every sign-in and of every one that is renewed, once it is stored. */
export const tellSignedIn = () => tellShell({ type: "signedin" });
