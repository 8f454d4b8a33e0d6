import { logoutUser } from "@/data/endpoints/session";
import { getStorageItem, removeStorageItem, setStorageItem } from "@/data/storage";
import { type Outcome, outcomeOf } from "@/data/requests/outcome";
import { forgetUser } from "@/data/analytics";
import { forgetSignIn } from "../sign-in/finish";
import { renewSignIn } from "../sign-in/requests";

/** Unless the platform lets the user go, the user stays signed in. */
export async function signOut(): Promise<Outcome<unknown>> {
  const body = {
    applicationId: getStorageItem("applicationId") ?? null,
    MobileDeviceId: getStorageItem("mobileDeviceId") ?? null,
    userId: getStorageItem("User-Id") ?? null,
  };
  const end = () => outcomeOf(logoutUser({}, body));
  // Without it no other window can renew what is being ended here.
  const token = getStorageItem("Refresh-Token");
  removeStorageItem("Refresh-Token");
  const outcome = await end();
  const isExpired = outcome.kind === "done" && outcome.reply.isExpired;
  // Whoever pressed again, as no answer came, may be signed out by now: nothing may lead back in.
  const isMissed = getStorageItem("User-Id") && !getStorageItem("Refresh-Token");
  if (token && isMissed && (isExpired || outcome.kind !== "done")) setStorageItem("Refresh-Token", token);
  if (outcome.kind !== "done") return outcome;
  // The platform has to hear of it, or it goes on sending the user's notifications to this phone.
  if (isExpired && (await renewSignIn()).Status === "Success") await end();
  forgetUser();
  forgetSignIn();
  return outcome;
}
