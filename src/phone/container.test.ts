import { afterEach, expect, test, vi } from "vitest";
import type { BridgeWindow, PhoneFile, PhoneFileWriter, PhoneFolder, PushService } from "./bridge";
import { containerPhone } from "./container";

let files: Map<string, unknown>;
const openFile = vi.fn();
const openAddress = vi.fn();

interface Storage {
  hasFolder?: boolean;
  isFull?: boolean;
  isLocked?: boolean;
}

function startPhone(platformId: string, { hasFolder = true, isFull, isLocked }: Storage = {}) {
  files = new Map();
  const fileIn = (folder: string, name: string): PhoneFile => {
    const writer: PhoneFileWriter = {
      onwriteend: null,
      onerror: null,
      write: (file) => {
        if (isFull) writer.onerror?.("full");
        else files.set(folder + name, file);
        writer.onwriteend?.();
      },
    };
    files.set(folder + name, "");
    return {
      toURL: () => folder + encodeURIComponent(name),
      createWriter: (made, failed) => (isLocked ? failed("locked") : made(writer)),
      remove: (done) => {
        files.delete(folder + name);
        done();
      },
    };
  };
  const folderAt = (folder: string): PhoneFolder => ({
    // Nothing is there yet.
    getDirectory: (name, { create }, got, failed) =>
      create ? got(folderAt(`${folder}${name}/`)) : failed({ code: 1 }),
    getFile: (name, { create, exclusive }, got, failed) => {
      if (exclusive && files.has(folder + name)) failed({ code: 12 });
      else if (create) got(fileIn(folder, name));
      else failed({ code: 1 });
    },
  });
  const bridge: BridgeWindow = {
    cordova: {
      platformId,
      file: { externalRootDirectory: "file:///sdcard/", documentsDirectory: "file:///documents/" },
      plugins: { fileOpener2: { open: openFile } },
      InAppBrowser: { open: openAddress },
    },
    resolveLocalFileSystemURL: (folder, found, failed) =>
      hasFolder ? found(folderAt(folder)) : failed("missing"),
  };
  Object.assign(window as BridgeWindow, bridge);
  return containerPhone();
}

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  delete (window as BridgeWindow).cordova;
  delete (window as BridgeWindow).resolveLocalFileSystemURL;
});

const report = new Blob(["a,b"], { type: "text/csv;charset=utf-8;" });

test("Android puts files into its downloads, each under a name of its own", async () => {
  const phone = startPhone("android");
  const newer = new Blob(["c,d"]);
  await expect(phone.saveFile("Runs, 10:30.csv", report)).resolves.toBe("saved");
  await Promise.all([phone.saveFile("Runs, 10:30.csv", newer), phone.saveFile("Runs, 10:30.csv", newer)]);
  expect([...files]).toEqual([
    ["file:///sdcard/Download/Runs, 10_30.csv", report],
    ["file:///sdcard/Download/Runs, 10_30 (1).csv", newer],
    ["file:///sdcard/Download/Runs, 10_30 (2).csv", newer],
  ]);
  expect(openFile).not.toHaveBeenCalled();
});

test("iOS opens the file that it has written", async () => {
  const phone = startPhone("ios");
  await phone.saveFile("Run Report.csv", report);
  await expect(phone.saveFile("Run Report.csv", report)).resolves.toBe("opened");
  expect(openFile).toHaveBeenLastCalledWith("file:///documents/Run%20Report%20(1).csv", "text/csv");
});

test("a phone that refuses says what could not be done, and keeps no empty file", async () => {
  const save = (storage: Storage) => startPhone("android", storage).saveFile("Run Report.csv", report);
  await expect(save({ hasFolder: false })).rejects.toThrow("Unable to download Directory");
  await expect(save({ isFull: true })).rejects.toThrow("Unable to download");
  await expect(save({ isLocked: true })).rejects.toThrow("Unable to download");
  expect(files.size).toBe(0);
});

test("the application goes on as soon as the phone is ready", async () => {
  const { ready } = startPhone("android");
  document.dispatchEvent(new Event("deviceready"));
  await expect(Promise.race([ready, new Promise((later) => setTimeout(later, 500, "late"))])).resolves.toBe(
    undefined,
  );
});

test("whoever allows no notifications, or whose phone never gets ready, can go on after some seconds", async () => {
  vi.useFakeTimers();
  const phone = startPhone("android");
  let ended: unknown[] = [];
  const note = (end: unknown) => void ended.push(end);
  void phone.ready.then(() => note("ready"));
  const askToken = (getToken: PushService["getToken"]) => {
    vi.stubGlobal("FirebasePlugin", { getToken });
    void phone.getPushToken().then(note, () => note("none"));
  };
  askToken((done) => done("push-1"));
  askToken((done) => done(null));
  askToken((_, failed) => failed("denied"));
  // An older container has no push service.
  askToken(undefined as never);
  askToken(() => {});
  await vi.advanceTimersByTimeAsync(100);
  expect(ended.toSorted()).toEqual(["none", "none", "none", "push-1"]);
  ended = [];
  await vi.advanceTimersByTimeAsync(10_000);
  expect(ended).toEqual(["none", "ready"]);
});

test("a link opens outside, and the application stays where it is", () => {
  startPhone("android").openOutside("/maps?daddr=12.9,0");
  expect(openAddress.mock.calls).toEqual([["/maps?daddr=12.9,0", "_system"]]);
});
