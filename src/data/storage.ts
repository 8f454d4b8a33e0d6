/** The page's local storage, or nothing where the web view has none or forbids it. */
function storage(): Storage | undefined {
  try {
    return globalThis.localStorage;
  } catch {
    return undefined;
  }
}

export const hasStorage = () => storage() !== undefined;

export function getStorageItem(key: string): string | undefined {
  try {
    return storage()?.getItem(key) ?? undefined;
  } catch {
    return undefined;
  }
}

/** A full storage must not stop the page: the value is then simply not remembered. */
export function setStorageItem(key: string, value: string): void {
  try {
    storage()?.setItem(key, value);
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
