import { RequestFailure } from "@/data/requests/RequestFailure";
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

/** Refused, unanswered or given up: that is no mistake, also where no page has words for it. */
const isExpected = (reason: unknown) =>
  reason instanceof RequestFailure || (reason as Error | undefined)?.name === "AbortError";

/** What fails with every tick of a timer is told once, and a phone that can't stop failing falls silent. */
const MOST_REPORTS = 50;

/** Sends whatever nobody caught to the crash log. The web view still handles it as it would anyway. */
export function reportCrashes(log: Pick<PushService, "logError">) {
  const root = new URL(".", window.location.href).href;
  const sent = new Set<string>();

  function report(message: string, place: Partial<StackFrame>, error: unknown) {
    const { fileName = "", lineNumber = 0, columnNumber = 0 } = place;
    const text = `${message}: url=${fileName.replace(root, "")}; line=${lineNumber}; col=${columnNumber}`;
    const stack = error instanceof Error ? readStack(error.stack) : undefined;
    const whole = text + JSON.stringify(stack);
    if (sent.has(whole) || sent.size === MOST_REPORTS) return;
    sent.add(whole);
    if (stack) log.logError(text, stack);
    else log.logError(text);
  }

  window.addEventListener("error", ({ message, filename, lineno, colno, error }) => {
    // Nothing has failed: a size is told one frame later.
    if (message.startsWith("ResizeObserver loop")) return;
    report(message, { fileName: filename, lineNumber: lineno, columnNumber: colno }, error);
  });
  // An asynchronous function that nobody waits for fails here.
  window.addEventListener("unhandledrejection", ({ reason }) => {
    if (isExpected(reason)) return;
    const [place = {}] = reason instanceof Error ? readStack(reason.stack) : [];
    report(`Uncaught (in promise) ${String(reason)}`, place, reason);
  });
}
