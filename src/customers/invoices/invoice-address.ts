import { settings } from "@/data/settings";

/** The platform sends a path. Anything else could lead to another host, and is no link. */
export function invoiceAddress(pdf_link: string | undefined): string | undefined {
  if (!pdf_link || !/^\/(?![/\\])/.test(pdf_link)) return undefined;
  const host = new URL(settings.PLATFORM_WEB_APP_URL || "/", window.location.href);
  return new URL(host.origin + pdf_link).href;
}
