import { delay } from "es-toolkit";
import { loginWithRefreshToken } from "@/data/endpoints/session";
import type { LoginRequest, LoginResult, SignInReplyState } from "@/data/records";
import type { Unread } from "@/data/requests/endpoint";
import { uncheckedReplyOf } from "@/data/requests/outcome";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { settings } from "@/data/settings";
import { getStorageItem, setStorageItem } from "@/data/storage";
import { phone } from "@/phone";
import { keepSignIn } from "./finish";

/** A request that could not be completed is refused like any other, with the text that says so. */
const attempted = <Answer extends { message?: string }>(request: Promise<Unread<Answer>>) =>
  uncheckedReplyOf(request).catch(() => ({ message: UNABLE_TO_LOAD }) as Answer);

/** Whoever is refused reads why, under whichever name the service says it, and never nothing at all. */
export async function answerOf<Answer extends Pick<SignInReplyState, "message" | "Message">>(
  request: Promise<Unread<Answer>>,
) {
  const answer = await attempted(request);
  return { ...answer, message: answer.message || answer.Message || UNABLE_TO_LOAD };
}

/** Somebody on a bad connection gets the form to try again with, and no endless spinner. */
export const LONGEST_RENEWAL = 20_000;

/**
 * All windows of a browser share a token that may serve only once: the next one finds what the first was given. It
 * doesn't wait for a renewal that hangs.
 */
const inTurn = <Value>(renew: () => Promise<Value>): Promise<Value> =>
  navigator.locks
    ? new Promise((resolve, reject) => {
        navigator.locks
          .request("sign-in", () => {
            const renewal = renew();
            resolve(renewal);
            return Promise.race([renewal, delay(LONGEST_RENEWAL)]);
          })
          .catch(reject);
      })
    : renew();

async function renewBy(token: string): Promise<LoginResult> {
  const user = getStorageItem("User-Id");
  const head = { "Api-Key": settings.SIGN_IN_API_KEY, "Refresh-Token": token };
  return inTurn(async () => {
    const isUsed = token !== getStorageItem("Refresh-Token");
    const result = isUsed ? { Status: "Success" } : await attempted(loginWithRefreshToken(head));
    // Another window has signed out or somebody else in: a late answer brings nobody back.
    const isOther = user !== undefined && user !== getStorageItem("User-Id");
    if (isOther || !getStorageItem("Refresh-Token")) return { Status: "Failure" };
    if (result.Status === "Success") keepSignIn(result);
    return result;
  });
}

let renewal: { token: string; result: Promise<LoginResult> } | undefined;

/** Signs in by what the last sign-in has left. A token may serve only once, so all who ask share one answer. */
export async function renewSignIn(): Promise<LoginResult> {
  const token = getStorageItem("Refresh-Token");
  if (!token) return { Status: "Failure" };
  if (renewal?.token !== token) {
    const own = { token, result: renewBy(token) };
    const end = () => {
      if (renewal === own) renewal = undefined;
    };
    renewal = own;
    void own.result.then(end);
    setTimeout(end, LONGEST_RENEWAL);
  }
  return renewal.result;
}

type Sender = Pick<LoginRequest, "source" | "source_id" | "MobileDeviceId" | "MobileDeviceOS">;

/** What every sign-in tells about the phone that it comes from. */
export const sender = (): Sender => ({
  source: "mobile",
  source_id: 2,
  MobileDeviceId: getStorageItem("mobileDeviceId") ?? null,
  MobileDeviceOS: getStorageItem("mobileDeviceOS") ?? null,
});

/**
 * The user's notifications go to the phone's push token, so a sign-in brings it along. Whoever wants
 * no notifications has none, and one that comes later is told by the phone's shell.
 */
export async function fetchPushToken() {
  if (getStorageItem("mobileDeviceId")) return;
  const token = await phone.getPushToken().catch(() => undefined);
  if (token) setStorageItem("mobileDeviceId", token);
}
