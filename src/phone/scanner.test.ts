import { afterEach, expect, test, vi } from "vitest";
import { scanCode } from "./scanner";

function fitScanner() {
  const scanner = { prepare: vi.fn(), show: vi.fn(), scan: vi.fn(), destroy: vi.fn() };
  vi.stubGlobal("QRScanner", scanner);
  return scanner;
}

afterEach(() => vi.unstubAllGlobals());

const refusal = "The camera can't be used.";

test.each([
  ["a code", null, [null, "KQ1"], "KQ1"],
  ["a failed scan", null, [new Error("dark")], refusal],
  ["a refused camera", new Error("denied"), [], refusal],
])("%s ends with the camera off and the page back", async (_name, error, scanned, answer) => {
  const scanner = fitScanner();
  scanner.prepare.mockImplementation((done) => done(error));
  scanner.scan.mockImplementation((done) => {
    // Who aims sees the camera's picture, and the page makes way for it.
    expect([scanner.show.mock.calls.length, document.body.id]).toEqual([1, "camera-view"]);
    done(...scanned);
  });
  expect(await scanCode().catch((error: Error) => error.message)).toContain(answer);
  expect(scanner.destroy).toHaveBeenCalledOnce();
  expect(document.body.id).toBe("camera-view2");
});

test("a camera that starts after the user has left is switched off again", async () => {
  const scanner = fitScanner();
  const stop = new AbortController();
  const scan = scanCode(stop.signal);
  stop.abort();
  expect(await scan).toBeUndefined();
  scanner.destroy.mockClear();
  scanner.prepare.mock.calls[0][0](null);
  expect(scanner.destroy).toHaveBeenCalledOnce();
  expect(scanner.show).not.toHaveBeenCalled();
});
