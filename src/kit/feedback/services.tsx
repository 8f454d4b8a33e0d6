import { type ReactNode, useLayoutEffect } from "react";
import { App, message, Modal, notification } from "antd";
import type { useAppProps } from "antd/es/app/context";
import { showToastsWith } from "@/data/toast";

type Services = Pick<useAppProps, "message" | "notification"> & {
  modal: Pick<typeof Modal, "info" | "success" | "error" | "warning" | "confirm">;
};

/**
 * Messages, notifications and dialogs for code that is no function component.
 * Until the theme's provider is there, the control kit's plain ones serve.
 */
export let services: Services = { message, notification, modal: Modal };

/** For how many seconds a notice stays: what went wrong can be read to its end, also by who looks up late. */
export function readingTime(type: string, least: number, ...texts: ReactNode[]) {
  const letters = texts.filter((text) => typeof text === "string").join(" ").length;
  return type === "error" || type === "warning" ? Math.max(least, letters / 12) : least;
}

export function ServicesBridge() {
  const themed = App.useApp();
  useLayoutEffect(() => {
    services = themed;
    showToastsWith((type, content) => {
      // The same sentence again takes its own place: on a phone, several would cover the form that they are about.
      const key = typeof content === "string" ? content : undefined;
      void themed.message.open({ type, content, key, duration: readingTime(type, 3, content) });
    });
  }, [themed]);
  return null;
}
