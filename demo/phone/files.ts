import { Refusal, type Service } from "./answers";
import type { Switches } from "./switches";

const roots = {
  android: { name: "sdcard", address: "file:///storage/emulated/0/" },
  ios: { name: "documents", address: "file:///var/mobile/Documents/" },
};
const folders = new Set(["", "Download/", "cache/"]);

/** The plugin's own names for what went wrong. */
const errorCodes = { notFound: 1, notAllowed: 2, badAddress: 5, notWritten: 9, exists: 12 };

/** How the plugin's script writes an address below a root, on each platform. */
const inner = /^(?:https?:\/\/[^/]+\/__cdvfile_\w+__|cdvfile:\/\/localhost\/\w+)\//;

/** The phone's files by their path: "Download/Run Report.csv". */
export type StoredFiles = Map<string, Buffer>;

/** The native side of `cordova-plugin-file`. */
export function fileSystem(switches: Switches, files: StoredFiles): Service {
  const root = () => roots[switches.platform];
  /** Up to Android 12 people are asked for a permission, but only where a folder may have to be made. */
  let isAllowed = false;

  function pathOf(address: string) {
    try {
      return decodeURIComponent(address.replace(root().address, "").replace(inner, ""));
    } catch {
      throw new Refusal(errorCodes.badAddress);
    }
  }

  function entryOf(path: string) {
    const isDirectory = folders.has(path);
    if (!isDirectory && !files.has(path)) throw new Refusal(errorCodes.notFound);
    return {
      isFile: !isDirectory,
      isDirectory,
      name: path.split("/").findLast(Boolean) ?? "",
      fullPath: `/${path}`,
      filesystemName: root().name,
      nativeURL: root().address + path.split("/").map(encodeURIComponent).join("/"),
    };
  }

  function contentOf(address: string) {
    const path = pathOf(address);
    const content = files.get(path);
    if (!content) throw new Refusal(errorCodes.notFound);
    return { path, content };
  }

  return {
    requestAllPaths: () => ({
      cacheDirectory: `${root().address}cache/`,
      [switches.platform === "ios" ? "documentsDirectory" : "externalRootDirectory"]: root().address,
    }),
    requestAllFileSystems: () => [entryOf("")],
    resolveLocalFileSystemURI: (address: string) => entryOf(pathOf(address)),
    getDirectory: (folder: string, name: string, options?: { create?: boolean }) => {
      isAllowed ||= Boolean(options?.create);
      return entryOf(`${pathOf(folder)}${name}/`);
    },
    getFile: (folder: string, name: string, options?: { create?: boolean; exclusive?: boolean }) => {
      const path = pathOf(folder) + name;
      if (options?.create && !isAllowed && switches.platform === "android")
        throw new Refusal(errorCodes.notAllowed);
      if (options?.create && options.exclusive && files.has(path)) throw new Refusal(errorCodes.exists);
      if (options?.create && !files.has(path)) files.set(path, Buffer.alloc(0));
      return entryOf(path);
    },
    getFileMetadata: (address: string) => {
      const { path, content } = contentOf(address);
      const { name, fullPath } = entryOf(path);
      return { name, fullPath, type: null, lastModifiedDate: Date.now(), size: content.length };
    },
    readEntries: (address: string) => {
      const folder = pathOf(address);
      const isInside = (path: string) => path.startsWith(folder) && !path.slice(folder.length).includes("/");
      return [...files.keys()].filter(isInside).map(entryOf);
    },
    remove: (address: string) => {
      files.delete(contentOf(address).path);
    },
    moveTo: (address: string, folder: string, name: string) => {
      const { path, content } = contentOf(address);
      files.delete(path);
      files.set(pathOf(folder) + name, content);
      return entryOf(pathOf(folder) + name);
    },
    truncate: (address: string, length: number) => {
      const { path, content } = contentOf(address);
      files.set(path, content.subarray(0, length));
      return length;
    },
    write: (address: string, data: string, position: number, isBinary: boolean) => {
      const { path, content } = contentOf(address);
      if (switches.storage === "full") throw new Refusal(errorCodes.notWritten);
      const added = Buffer.from(data, isBinary ? "base64" : "utf8");
      const rest = content.subarray(position + added.length);
      files.set(path, Buffer.concat([content.subarray(0, position), added, rest]));
      return added.length;
    },
  };
}
