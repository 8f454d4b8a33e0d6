import { useState } from "react";
import { Link, type LinkProps, useLocation } from "react-router";
import { phone } from "@/phone";

interface Opened {
  /** The address of the page that holds the link. */
  openedFrom?: string;
}

/** To one of our own pages, beside the present one. A phone has no second window: there it opens in place. */
export function NewWindowLink(link: LinkProps) {
  const { pathname, search } = useLocation();
  if (phone.platform === "browser") return <Link {...link} target="_blank" />;
  return <Link {...link} state={{ openedFrom: pathname + search } satisfies Opened} />;
}

/** The arrow before the heading of a page that was opened in place. In a window of its own it needs none. */
export function useWayBack(): { to: string } | false {
  const { openedFrom } = (useLocation().state ?? {}) as Opened;
  // It holds while the page renames its address.
  const [to] = useState(openedFrom);
  return to !== undefined && { to };
}
