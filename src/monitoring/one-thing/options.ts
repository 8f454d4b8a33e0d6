import type { LiveThingsOptions } from "../live-things/options";

export interface StatusWords {
  onText: string;
  offText: string;
  offlineText: string;
}

export const runWords: StatusWords = { onText: "Running", offText: "Stopped", offlineText: "Not Connected" };
export const switchWords: StatusWords = {
  onText: "Switched On",
  offText: "Switched Off",
  offlineText: "Offline",
};

export type HeaderLine = "serial" | "make" | "model" | "kva" | "lifetime";

/** How the headers of the different kinds of machines differ. */
export interface HeaderOptions {
  lines: readonly HeaderLine[];
  hasMode?: boolean;
  /**
   * When the state has a box of its own: "alone" where no switch says it, "mostly" for all but the
   * customers who asked to be without it.
   */
  status: "alone" | "mostly" | "always";
  /** Also those of the things drawer. */
  words?: StatusWords;
  statusLabel?: string;
  /** "all" is start, stop and lock; "plain" the plain start and stop switch alone. */
  switches?: "all" | "plain";
  /** Of "all", the plain switch of one partner goes while the machine isn't connected. */
  hidesSilentSwitch?: boolean;
}

export interface OneThingOptions {
  /** Names the page in its root element. */
  id: string;
  view: "real-time" | "detailed-view";
  things?: LiveThingsOptions;
  header: HeaderOptions;
  /** Times follow the user's clock, and run hours have the partner's unit. */
  hasUserFormats?: boolean;
}
