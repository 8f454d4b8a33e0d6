/** The second is the window's own, and lasts as long as its history. */
type Kind = "localStorage" | "sessionStorage";

/** The page's storage, or nothing where the web view has none or forbids it. */
function storage(kind: Kind = "localStorage"): Storage | undefined {
  try {
    return globalThis[kind];
  } catch {
    return undefined;
  }
}

export const hasStorage = () => storage() !== undefined;

export function getStorageItem(key: string, kind?: Kind): string | undefined {
  try {
    return storage(kind)?.getItem(key) ?? undefined;
  } catch {
    return undefined;
  }
}

/** A full storage must not stop the page: the value is then simply not remembered. */
export function setStorageItem(key: string, value: string, kind?: Kind): void {
  try {
    storage(kind)?.setItem(key, value);
  } catch {
    // nothing to tell the user: the page works on without the remembered value
  }
}

export function removeStorageItem(key: string): void {
  try {
    storage()?.removeItem(key);
  } catch {
    // as above
  }
}
