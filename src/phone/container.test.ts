import { afterEach, expect, test, vi } from "vitest";
import type { BridgeWindow, PhoneFileWriter } from "./bridge";
import { containerPhone } from "./container";

let written: unknown[] = [];
const openFile = vi.fn();

function startPhone(platformId: string, hasFolder = true) {
  written = [];
  const writer: PhoneFileWriter = {
    onwriteend: null,
    onerror: null,
    truncate: (length) => {
      written.push(length);
      setTimeout(() => writer.onwriteend?.());
    },
    write: (file) => {
      written.push(file);
      setTimeout(() => writer.onwriteend?.());
    },
  };
  const bridge: BridgeWindow = {
    cordova: {
      platformId,
      file: { externalRootDirectory: "file:///sdcard/", documentsDirectory: "file:///documents/" },
      plugins: { fileOpener2: { open: openFile } },
    },
    resolveLocalFileSystemURL: (address, found, failed) => {
      written.push(address);
      if (!hasFolder) return failed("missing");
      found({
        getFile: (name, _options, got) => {
          written.push(name);
          got({ createWriter: (made) => made(writer) });
        },
      });
    },
  };
  Object.assign(window as BridgeWindow, bridge);
  return containerPhone();
}

afterEach(() => {
  delete (window as BridgeWindow).cordova;
  delete (window as BridgeWindow).resolveLocalFileSystemURL;
});

const report = new Blob(["a,b"], { type: "text/csv;charset=utf-8;" });

test("Android puts a file into its downloads, in place of an older one", async () => {
  await expect(startPhone("android").saveFile("Runs, 10:30.csv", report)).resolves.toBe("saved");
  expect(written).toEqual(["file:///sdcard/Download/", "Runs, 10_30.csv", 0, report]);
  expect(openFile).not.toHaveBeenCalled();
});

test("iOS opens the file that it has written", async () => {
  await expect(startPhone("ios").saveFile("Run Report.csv", report)).resolves.toBe("opened");
  expect(openFile).toHaveBeenCalledWith("file:///documents/Run%20Report.csv", "text/csv");
});

test("a phone that refuses says what could not be done", async () => {
  const save = startPhone("android", false).saveFile("Run Report.csv", report);
  await expect(save).rejects.toThrow("Unable to download Directory");
});
