import { bridge } from "./bridge";

export const canScanCode = () => Boolean(bridge().QRScanner);

/**
 * The text of one QR code; nothing without the camera, after an error, or once `stop` is given.
 * Meanwhile the body's id is "camera-view": the page has to make itself transparent by it.
 */
export function scanCode(stop?: AbortSignal): Promise<string | undefined> {
  const scanner = bridge().QRScanner;
  if (!scanner || stop?.aborted) return Promise.resolve(undefined);
  return new Promise((resolve) => {
    let isOver = false;
    const finish = (text?: string) => {
      if (isOver) return;
      isOver = true;
      scanner.destroy();
      document.body.id = "camera-view2";
      resolve(text);
    };
    stop?.addEventListener("abort", () => finish(), { once: true });
    scanner.prepare((refusal) => {
      // Preparing starts the camera, also when the user has left meanwhile.
      if (isOver) return scanner.destroy();
      if (refusal) return finish();
      document.body.id = "camera-view";
      scanner.show();
      scanner.scan((error, text) => finish(error ? undefined : text));
    });
  });
}
