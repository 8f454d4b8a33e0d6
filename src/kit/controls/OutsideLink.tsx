import type { MouseEvent, ReactNode } from "react";
import { openWindow, phone } from "@/phone";

interface Props {
  href: string;
  className?: string;
  /** It leads to a file of the application's own host, which is to be saved. */
  download?: boolean;
  children: ReactNode;
}

/** A link out of the application. On the phone it opens in a window over it. */
export function OutsideLink({ href, className, download, children }: Props) {
  const open = (event: MouseEvent<HTMLAnchorElement>) => {
    if (phone.platform === "browser") return;
    event.preventDefault();
    openWindow(event.currentTarget.href);
  };
  return (
    <a className={className} href={href} download={download} target="_blank" rel="noreferrer" onClick={open}>
      {children}
    </a>
  );
}
