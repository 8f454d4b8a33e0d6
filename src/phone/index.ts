export type { NativeHttp, NativeHttpOptions } from "./bridge";
export type { Phone, SavedFile } from "./phone";
export { phone } from "./current";
export { onPackageName, openWindow } from "./messages";
export { type GatewayResult, pay, type PaymentInitiation } from "./payment";
export { canScanCode, scanCode } from "./scanner";
