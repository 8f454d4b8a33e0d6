import { afterEach, expect, test, vi } from "vitest";
import { scanCode } from "./scanner";

function fitScanner() {
  const scanner = { prepare: vi.fn(), show: vi.fn(), scan: vi.fn(), destroy: vi.fn() };
  vi.stubGlobal("QRScanner", scanner);
  return scanner;
}

afterEach(() => vi.unstubAllGlobals());

test.each([
  ["a code", null, [null, "KQ1"], "KQ1"],
  ["a failed scan", null, [new Error("dark")], undefined],
  ["a refused camera", new Error("denied"), [], undefined],
])("%s ends with the camera off and the page back", async (_name, refusal, scanned, text) => {
  const scanner = fitScanner();
  scanner.prepare.mockImplementation((done) => done(refusal));
  scanner.scan.mockImplementation((done) => done(...scanned));
  expect(await scanCode()).toBe(text);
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
