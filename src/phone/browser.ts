import type { Phone } from "./phone";

/** What a desktop program's web view adds to the window. */
interface DesktopWindow {
  chrome?: { webview?: { postMessage(text: string): void } };
}

/** Stands in for the phone when the application runs in an ordinary browser. */
export const browserPhone: Phone = {
  platform: "browser",
  ready: Promise.resolve(),
  getPushToken: async () => undefined,
  openOutside: (address) => {
    globalThis.open(address, "_blank", "noopener");
  },
  postToHost: (text) => {
    const host = (globalThis as DesktopWindow).chrome?.webview;
    host?.postMessage(text);
    return host !== undefined;
  },
  saveFile: async (name, file) => {
    const link = document.createElement("a");
    link.href = URL.createObjectURL(file);
    link.download = name;
    document.body.append(link);
    link.click();
    link.remove();
    // Some browsers read the file only after the click has been handled.
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
    return "offered";
  },
};
