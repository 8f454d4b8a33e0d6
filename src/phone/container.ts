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

/** Where people look for a file: the downloads of an Android phone, the application's documents on iOS. */
function openFolder(platformId: string) {
  const places = bridge().cordova?.file;
  const isIos = platformId === "ios";
  return ask<PhoneFolder>("Unable to download Directory", (done, failed) =>
    bridge().resolveLocalFileSystemURL!(
      (isIos ? places?.documentsDirectory : places?.externalRootDirectory)!,
      // Only on the way into a folder does the plugin ask for the permission that Android wants up to 12.
      (root) => (isIos ? done(root) : root.getDirectory("Download", { create: true }, done, failed)),
      failed,
    ),
  );
}

/** The file plugin's code for a name that another file has. */
const NAME_IS_TAKEN = 12;

const numbered = (name: string, copy: number) =>
  copy === 0 ? name : name.replace(/(\.\w+)?$/, ` (${copy})$1`);

/** As browsers do it, a file whose name is taken gets a number: the older one may be another machine's report. */
async function newFileIn(folder: PhoneFolder, name: string): Promise<PhoneFile> {
  for (let copy = 0; ; copy++) {
    const file = await ask<PhoneFile | undefined>("Unable to download", (done, failed) =>
      folder.getFile(numbered(name, copy), { create: true, exclusive: true }, done, (error) =>
        error?.code === NAME_IS_TAKEN ? done(undefined) : failed(),
      ),
    );
    if (file) return file;
  }
}

async function writeInto(entry: PhoneFile, file: Blob) {
  const writer = await ask<PhoneFileWriter>("Unable to download", (done, failed) =>
    entry.createWriter(done, failed),
  );
  await ask<void>("Unable to download", (done, failed) => {
    writer.onerror = failed;
    writer.onwriteend = () => done();
    writer.write(file);
  });
}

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
      const folder = await openFolder(platformId);
      const entry = await newFileIn(folder, name);
      await writeInto(entry, file).catch(async (error: unknown) => {
        // Nobody should find an empty file there, or a part of one.
        await ask<void>("", (done) => entry.remove(done, done));
        throw error;
      });
      if (platformId !== "ios") return "saved";
      const contentType = file.type.split(";")[0] || "application/pdf";
      bridge().cordova?.plugins?.fileOpener2?.open(entry.toURL(), contentType);
      return "opened";
    },
  };
}
