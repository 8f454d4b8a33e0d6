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
    const shown = new Map<ReactNode, () => void>();
    showToastsWith((type, content) => {
      // The same sentence again replaces the first: on a phone, several would cover the form that they are about.
      // By one key for both, the second would go with the first one's time, or stay for ever.
      shown.get(content)?.();
      const duration = readingTime(type, 3, content);
      shown.set(content, themed.message.open({ type, content, duration }));
    });
  }, [themed]);
  return null;
}
