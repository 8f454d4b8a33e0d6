import { useLayoutEffect } from "react";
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

export function ServicesBridge() {
  const themed = App.useApp();
  useLayoutEffect(() => {
    services = themed;
    showToastsWith((type, content) => void themed.message[type](content));
  }, [themed]);
  return null;
}
