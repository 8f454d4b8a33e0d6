import { logoutUser } from "@/data/endpoints/session";
import { getStorageItem } from "@/data/storage";
import { outcomeOf } from "@/data/requests/outcome";
import { forgetUser } from "@/data/analytics";
import { forgetSignIn } from "../sign-in/finish";

/** Tells whether the platform let the user go; if not, the user stays signed in. */
export async function signOut(): Promise<boolean> {
  const body = {
    applicationId: getStorageItem("applicationId") ?? null,
    MobileDeviceId: getStorageItem("mobileDeviceId") ?? null,
    userId: getStorageItem("User-Id") ?? null,
  };
  const { kind } = await outcomeOf(logoutUser({}, body));
  if (kind !== "done") return false;
  forgetUser();
  forgetSignIn();
  return true;
}
