import { logoutUser } from "@/data/endpoints/session";
import { getStorageItem } from "@/data/storage";
import { forgetUser } from "../analytics";
import { forgetSignIn } from "../sign-in/finish";
import { answerOf } from "../sign-in/requests";

/** Tells whether the platform let the user go; if not, the user stays signed in. */
export async function signOut(): Promise<boolean> {
  const body = {
    applicationId: getStorageItem("applicationId") ?? null,
    MobileDeviceId: getStorageItem("mobileDeviceId") ?? null,
    userId: getStorageItem("User-Id") ?? null,
  };
  const { Status } = await answerOf(logoutUser({}, body));
  if (Status !== "Success") return false;
  forgetUser();
  forgetSignIn();
  return true;
}
