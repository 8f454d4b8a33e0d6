import type { ReactNode } from "react";
import { services } from "./services";

/** A short toast. */
export function AntMessage(type: "success" | "error" | "warning" | "info", content: ReactNode) {
  void services.message[type](content);
}
