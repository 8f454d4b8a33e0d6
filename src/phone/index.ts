export type { NativeHttp, NativeHttpOptions } from "./bridge";
export type { Phone, SavedFile } from "./phone";
export { phone } from "./current";
export { onPackageName, openWindow } from "./messages";
export { canScanCode, scanCode } from "./scanner";
