export type { NativeHttp } from "./bridge";
export { phone } from "./current";
export { onPackageName, openWindow, tellSignedIn } from "./messages";
export { type GatewayResult, onPaymentAfterRestart, pay, type PaymentInitiation } from "./payment";
export { canScanCode, scanCode } from "./scanner";
