import { loginWithRefreshToken } from "@/data/endpoints/session";
import type { LoginRequest, LoginResult } from "@/data/records";
import type { Unread } from "@/data/requests/endpoint";
import { uncheckedReplyOf } from "@/data/requests/outcome";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { settings } from "@/data/settings";
import { getStorageItem, setStorageItem } from "@/data/storage";
import { phone } from "@/phone";

/** A request that could not be completed is refused like any other, with the text that says so. */
export const answerOf = <Answer extends { message?: string }>(request: Promise<Unread<Answer>>) =>
  uncheckedReplyOf(request).catch(() => ({ message: UNABLE_TO_LOAD }) as Answer);

/** Signs in by what the last sign-in has left. A token may serve only once. */
export async function renewSignIn(): Promise<LoginResult> {
  const token = getStorageItem("Refresh-Token");
  if (!token) return { Status: "Failure" };
  return answerOf(loginWithRefreshToken({ "Api-Key": settings.SIGN_IN_API_KEY, "Refresh-Token": token }));
}

type Sender = Pick<LoginRequest, "source" | "source_id" | "MobileDeviceId" | "MobileDeviceOS">;

/** What every sign-in tells about the phone that it comes from. */
export const sender = (): Sender => ({
  source: "mobile",
  source_id: 2,
  MobileDeviceId: getStorageItem("mobileDeviceId") ?? null,
  MobileDeviceOS: getStorageItem("mobileDeviceOS") ?? null,
});

/** The user's notifications go to the phone's push token, so a sign-in has to bring it along. */
export async function fetchPushToken() {
  if (getStorageItem("mobileDeviceId")) return;
  const token = await phone.getPushToken();
  if (token) setStorageItem("mobileDeviceId", token);
}
