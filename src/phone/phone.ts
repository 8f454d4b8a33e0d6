import type { NativeHttp } from "./bridge";

/** What became of a file: opened in the phone's viewer, put into its downloads, or offered by the browser. */
export type SavedFile = "opened" | "saved" | "offered";

/** What only a phone can do. The application never asks the phone's bridge directly. */
export interface Phone {
  /** The bridge's id of the platform: "android", "ios", or "browser" without a phone. */
  readonly platform: string;
  /** Comes true when everything below can be used, and at the latest after some seconds. */
  readonly ready: Promise<void>;
  /** Sends a request past the web view, or is absent where only the web view can. */
  readonly http?: NativeHttp;
  /** The push service's token for this phone; nothing without a push service, rejects when it gives none. */
  getPushToken(): Promise<string | undefined>;
  /** Opens an address outside of the application, in the phone's own browser. */
  openOutside(address: string): void;
  /** Hands a text to the desktop program that shows the application. False where there is none. */
  postToHost(text: string): boolean;
  /** Hands a file to the user. Rejects with an error whose message can be shown. */
  saveFile(name: string, file: Blob): Promise<SavedFile>;
}
