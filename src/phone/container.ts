import { bridge, type PhoneFile, type PhoneFileWriter, type PhoneFolder } from "./bridge";
import type { Phone } from "./phone";

/** A container that never gets ready must not keep people from signing in. */
const LONGEST_WAIT = 8000;

const whenReady = () =>
  new Promise<void>((resolve) => {
    document.addEventListener("deviceready", () => resolve(), { once: true });
    setTimeout(resolve, LONGEST_WAIT);
  });

/** Without notifications the push service may never answer. */
const LONGEST_PUSH_WAIT = 5000;

type Ask<Value> = (done: (value: Value) => void, failed: () => void) => void;

/** One question to a plugin; its refusal becomes an error with this text. */
const ask = <Value>(refusal: string, question: Ask<Value>) =>
  new Promise<Value>((resolve, reject) => {
    const fail = () => reject(new Error(refusal));
    try {
      question(resolve, fail);
    } catch {
      fail();
    }
  });

/** A shorter new file would keep the end of an older, longer one: the file is emptied first. */
const replaceContent = (writer: PhoneFileWriter, file: Blob) =>
  ask<void>("Unable to download", (done, failed) => {
    writer.onerror = failed;
    writer.onwriteend = () => {
      writer.onwriteend = () => done();
      writer.write(file);
    };
    writer.truncate(0);
  });

/** The phone's folders refuse these; reports have the time in their names. */
const refused = /[\\/:*?"<>|]/g;

export function containerPhone(): Phone {
  const { platformId } = bridge().cordova!;
  return {
    platform: platformId,
    ready: whenReady(),
    get http() {
      return bridge().cordova?.plugin?.http;
    },
    getPushToken: async () => {
      const refusal = "The push service gives no token.";
      const token = await ask<string | null>(refusal, (done, failed) => {
        setTimeout(failed, LONGEST_PUSH_WAIT);
        bridge().FirebasePlugin!.getToken(done, failed);
      });
      if (!token) throw new Error(refusal);
      return token;
    },
    openOutside: (address) => {
      bridge().cordova?.InAppBrowser?.open(address, "_system");
    },
    postToHost: () => false,
    saveFile: async (title, file) => {
      const name = title.replace(refused, "_");
      const places = bridge().cordova?.file;
      const address =
        platformId === "ios" ? places?.documentsDirectory : `${places?.externalRootDirectory}Download/`;
      const folder = await ask<PhoneFolder>("Unable to download Directory", (done, failed) =>
        bridge().resolveLocalFileSystemURL!(address!, done, failed),
      );
      const entry = await ask<PhoneFile>("Unable to download", (done, failed) =>
        folder.getFile(name, { create: true }, done, failed),
      );
      const writer = await ask<PhoneFileWriter>("Unable to download", (done, failed) =>
        entry.createWriter(done, failed),
      );
      await replaceContent(writer, file);
      if (platformId !== "ios") return "saved";
      const contentType = file.type.split(";")[0] || "application/pdf";
      bridge().cordova?.plugins?.fileOpener2?.open(address + encodeURIComponent(name), contentType);
      return "opened";
    },
  };
}
