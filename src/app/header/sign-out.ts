import { logoutUser } from "@/data/endpoints/session";
import { getStorageItem } from "@/data/storage";
import { type Outcome, outcomeOf } from "@/data/requests/outcome";
import { forgetUser } from "@/data/analytics";
import { forgetSignIn } from "../sign-in/finish";

/** Unless the platform lets the user go, the user stays signed in. */
export async function signOut(): Promise<Outcome<unknown>> {
  const body = {
    applicationId: getStorageItem("applicationId") ?? null,
    MobileDeviceId: getStorageItem("mobileDeviceId") ?? null,
    userId: getStorageItem("User-Id") ?? null,
  };
  const outcome = await outcomeOf(logoutUser({}, body));
  if (outcome.kind !== "done") return outcome;
  forgetUser();
  forgetSignIn();
  return outcome;
}
