import { createHmac, randomBytes, randomInt, timingSafeEqual } from "node:crypto";
import type { Account } from "./accounts";
import { barOf, everybody, userOf } from "./users";

/**
 * Tokens are signed instead of stored, so that a signed-in browser survives a restart of the
 * platform during development, where the secret is handed from run to run.
 */
const secret = process.env.PLATFORM_SECRET || randomBytes(32).toString("hex");
const sign = (text: string) => createHmac("sha256", secret).update(text).digest("hex").slice(0, 40);

type TokenKind = "auth" | "refresh";

/** Sessions that were signed out of; all their tokens ended with them. */
const ended = new Set<string>();

/** The tokens of one sign-in name the same session. */
export const newSession = () => randomBytes(6).toString("hex");

export function tokenFor(account: Account, kind: TokenKind, session = newSession()): string {
  const text = `${kind}-${account.id}-${session}`;
  return `${text}-${sign(text)}`;
}

export function accountOfToken(token: string | undefined, kind: TokenKind = "auth"): Account | undefined {
  if (!token) return undefined;
  const cut = token.lastIndexOf("-");
  const text = token.slice(0, cut);
  const [tokenKind, id, session = ""] = text.split("-");
  const given = Buffer.from(token.slice(cut + 1));
  const right = Buffer.from(sign(text));
  if (
    ended.has(session) ||
    tokenKind !== kind ||
    given.length !== right.length ||
    !timingSafeEqual(given, right)
  )
    return undefined;
  const account = userOf(Number(id))?.account;
  return account && !barOf(account) ? account : undefined;
}

/** Browsers send the session's cookie by themselves, also where no header of ours can go. */
export const accountOfCookie = (cookies = "") =>
  accountOfToken(/(?:^|; )PHPSESSID=([^;]*)/.exec(cookies)?.[1]);

export const endSession = (token: string) => ended.add(token.split("-")[2] ?? "");

/** "+919000000001" and "9000000001" are the same phone to a person. */
export function accountOf(who: { mobile_no?: unknown; email_id?: unknown }): Account | undefined {
  if (who.email_id) {
    const email = String(who.email_id).trim().toLowerCase();
    return everybody().find(({ account }) => account.email === email)?.account;
  }
  const mobile = String(who.mobile_no ?? "").trim();
  return mobile ? everybody().find(({ account }) => account.mobile_no === mobile)?.account : undefined;
}

const CODE_SECONDS = 300;
const codes = new Map<string, { code: number; until: number }>();

/** Prints the one-time code where a newcomer sees it: there is no phone to send it to. */
export function sendCode(to: string, purpose: string): void {
  const code = randomInt(100_000, 1_000_000);
  codes.set(`${purpose} ${to}`, { code, until: Date.now() + CODE_SECONDS * 1000 });
  console.log(`One-time code for ${to}: ${code}`);
}

/** A code serves once. */
export function takeCode(to: string, purpose: string, code: unknown): boolean {
  const key = `${purpose} ${to}`;
  const sent = codes.get(key);
  if (!sent || sent.until < Date.now() || sent.code !== Number(code)) return false;
  codes.delete(key);
  return true;
}
