import { phone } from "@/phone";
import { signInAddress } from "../requests/services";

/** On a phone its HTTP client signs in, and keeps the session's cookie to itself. */
const cookies = () => [document.cookie, phone.http?.getCookieString(signInAddress) ?? ""].join("; ");

/** The value of one of the page's cookies, as it stands there: undecoded. */
export function readCookie(name: string): string | null {
  const start = `${encodeURIComponent(name)}=`;
  const found = cookies()
    .split("; ")
    .find((cookie) => cookie.startsWith(start));
  return found?.slice(start.length) ?? null;
}
