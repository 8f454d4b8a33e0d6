/**
 * What the phone's container and its plugins put on the window of the web view. All of it
 * is there once the container has fired its "deviceready" event; a browser has none of it.
 */
export interface BridgeWindow {
  cordova?: Container;
  FirebasePlugin?: PushService;
  QRScanner?: CodeScanner;
  AllInOneSDK?: PaytmPlugin;
  RazorpayCheckout?: RazorpayPlugin;
  navigator?: { splashscreen?: { hide(): void } };
  resolveLocalFileSystemURL?(
    address: string,
    found: (folder: PhoneFolder) => void,
    failed: (error: unknown) => void,
  ): void;
}

export interface Container {
  /** "android", "ios", or "browser" when the container itself runs in one. */
  platformId: string;
  getAppVersion?: {
    getPackageName(): Promise<string>;
    getVersionNumber(): Promise<string>;
  };
  InAppBrowser?: { open(address: string, target?: string, options?: string): OpenedWindow | undefined };
  file?: { externalRootDirectory: string | null; documentsDirectory: string | null };
  plugin?: {
    http?: NativeHttp;
    customfcmreceiver?: { registerReceiver(received: (message: unknown) => void): void };
  };
  plugins?: { fileOpener2?: { open(address: string, contentType: string): void } };
}

interface OpenedWindow {
  addEventListener?(name: "download", listener: (event: { url: string }) => void): void;
  close(): void;
}

type Done<Value> = (value: Value) => void;

export interface PushMessage {
  messageType?: string;
  /** "background" or "foreground" when the user has tapped the notification. */
  tap?: string;
  title?: string;
  body?: string;
  notification?: { title?: string; body?: string };
  aps?: { alert?: { title?: string; body?: string } };
}

export interface StackFrame {
  functionName?: string;
  fileName: string;
  lineNumber: number;
  columnNumber: number;
}

export interface PushService {
  hasPermission(done: Done<boolean>, failed: Done<unknown>): void;
  grantPermission(done: Done<boolean>, failed: Done<unknown>): void;
  getToken(done: Done<string | null>, failed: Done<unknown>): void;
  onTokenRefresh(done: Done<string>, failed: Done<unknown>): void;
  onMessageReceived(done: Done<PushMessage>, failed: Done<unknown>): void;
  isAutoInitEnabled(done: Done<boolean>, failed: Done<unknown>): void;
  onApnsTokenReceived(done: Done<string>, failed: Done<unknown>): void;
  /** The crash log. */
  logError(message: string, stack?: StackFrame[]): void;
}

/** Its camera picture lies behind the web view. */
export interface CodeScanner {
  /** Asks for the camera. */
  prepare(done: (error?: unknown) => void): void;
  scan(done: (error: unknown, text?: string) => void): void;
  show(): void;
  destroy(): void;
}

export interface PaytmPlugin {
  startTransaction(parameters: object, done: Done<unknown>, failed: Done<unknown>): void;
}

interface RazorpayReply {
  /** The gateway's own id of the order. */
  razorpay_order_id?: string;
}

export interface RazorpayPlugin {
  on(event: "payment.success" | "payment.cancel", heard: Done<RazorpayReply>): void;
  open(options: object): void;
  /** Tells those events of a payment that an earlier start of the application has begun. */
  onResume(event: object): void;
}

export interface NativeHttpOptions {
  method: string;
  headers?: Record<string, string>;
  data?: unknown;
  /** The reply's data is then a file, or nothing for an empty one. */
  responseType?: "blob";
}

export interface NativeHttp {
  setDataSerializer(kind: "json"): void;
  sendRequest(
    address: string,
    options: NativeHttpOptions,
    done: (reply: { data: string; headers?: Record<string, string | undefined> }) => void,
    failed: (failure?: { status?: number; error?: string }) => void,
  ): void;
  /** The cookies that it keeps for an address, as they would stand in a request: the web view has none of them. */
  getCookieString(address: string): string;
}

export interface PhoneFolder {
  getDirectory(
    name: string,
    options: { create: boolean },
    got: Done<PhoneFolder>,
    failed: Done<unknown>,
  ): void;
  /** With `exclusive` it fails where the name is taken. */
  getFile(
    name: string,
    options: { create: boolean; exclusive: boolean },
    got: Done<PhoneFile>,
    failed: Done<{ code?: number } | undefined>,
  ): void;
}

export interface PhoneFile {
  /** Its address for other plugins. */
  toURL(): string;
  createWriter(made: Done<PhoneFileWriter>, failed: Done<unknown>): void;
  remove(done: Done<void>, failed: Done<void>): void;
}

export interface PhoneFileWriter {
  onwriteend: (() => void) | null;
  onerror: ((error: unknown) => void) | null;
  write(file: Blob): void;
}

export const bridge = () => globalThis as BridgeWindow;

/** The container's own script runs before ours, so this holds from the first line on. */
export const isInsidePhone = () => (bridge().cordova?.platformId ?? "browser") !== "browser";
