import type { PushService, StackFrame } from "@/phone/bridge";

// "at name (address:line:column)" of Android's web view, "name@address:line:column" of iOS.
const frameLine = /^\s*(?:at )?(?:(.*?)(?: \(|@))?((?:\w+:\/\/|\/).*?):(\d+):(\d+)\)?$/;

export function readStack(stack = ""): StackFrame[] {
  return stack.split("\n").flatMap((line) => {
    const [, functionName, fileName, lineNumber, columnNumber] = frameLine.exec(line) ?? [];
    if (!fileName) return [];
    return [{ functionName, fileName, lineNumber: Number(lineNumber), columnNumber: Number(columnNumber) }];
  });
}

/** Sends every uncaught error to the crash log. The web view still handles it as it would anyway. */
export function reportCrashes(log: Pick<PushService, "logError">) {
  const root = new URL(".", window.location.href).href;
  window.addEventListener("error", ({ message, filename, lineno, colno, error }) => {
    const text = `${message}: url=${filename.replace(root, "")}; line=${lineno}; col=${colno}`;
    if (error instanceof Error) log.logError(text, readStack(error.stack));
    else log.logError(text);
  });
}
