import { bridge } from "./bridge";

export const canScanCode = () => Boolean(bridge().QRScanner);

/**
 * The text of one QR code; nothing once `stop` is given. Rejects with words for the user, above all where the
 * phone refuses the camera. Meanwhile the body's id is "camera-view": the page has to make itself transparent by it.
 */
export function scanCode(stop?: AbortSignal): Promise<string | undefined> {
  const scanner = bridge().QRScanner;
  if (!scanner || stop?.aborted) return Promise.resolve(undefined);
  return new Promise((resolve, reject) => {
    let isOver = false;
    const finish = (text?: string) => {
      if (isOver) return;
      isOver = true;
      scanner.destroy();
      document.body.id = "camera-view2";
      resolve(text);
    };
    const fail = () => {
      if (!isOver) reject(new Error("The camera can't be used. Does the phone allow it to this app?"));
      finish();
    };
    stop?.addEventListener("abort", () => finish(), { once: true });
    scanner.prepare((refusal) => {
      // Preparing starts the camera, also when the user has left meanwhile.
      if (isOver) return scanner.destroy();
      if (refusal) return fail();
      document.body.id = "camera-view";
      scanner.show();
      scanner.scan((error, text) => (error ? fail() : finish(text)));
    });
  });
}
