import type { ReactNode } from "react";

export type ToastKind = "success" | "error" | "warning" | "info";
type ShowToast = (type: ToastKind, content: ReactNode) => void;

const waiting: Parameters<ShowToast>[] = [];
let show: ShowToast = (...toast) => {
  waiting.push(toast);
};

/** Shows a short message for a moment. One that comes before the screen can show it waits. */
export const AntMessage: ShowToast = (type, content) => show(type, content);

/** The kit hands in what draws the messages. */
export function showToastsWith(facility: ShowToast): void {
  show = facility;
  for (const toast of waiting.splice(0)) facility(...toast);
}
