import { updatePushToken } from "@/data/endpoints/session";
import { getStorageItem, setStorageItem } from "@/data/storage";
import type { PushMessage, PushService } from "@/phone/bridge";
import { readShellMessage } from "@/phone/messages";

const failed = (what: string) => (error: unknown) => console.error(`${what} failed:`, error);

/** A token that the platform doesn't know yet. */
let untold: string | undefined;

/** A signed-in user's notifications follow the phone to its new token. */
async function tellToken() {
  const token = untold;
  const user = getStorageItem("User-Id");
  if (!token || !user) return;
  try {
    const reply = await updatePushToken(user, getStorageItem("Auth-Token") ?? "", {
      MobileDeviceId: token,
      MobileDeviceOS: Number(getStorageItem("mobileDeviceOS")),
    });
    if (reply.Status !== "Success") return;
    if (untold === token) untold = undefined;
    console.log("The platform knows the new push token");
  } catch {
    // At the start of the app the sign-in may have run out: once it is renewed, the token is told again.
  }
}

async function handleToken(token: string) {
  setStorageItem("mobileDeviceId", token);
  untold = token;
  await tellToken();
}

/** Who has signed in without a token gets the notifications from now on. */
const keepToken = (token: string | null) => {
  if (token && token !== getStorageItem("mobileDeviceId")) void handleToken(token);
};

/** Asks the user at most once per start of the app. */
function checkNotificationPermission(push: PushService, requested = false) {
  push.hasPermission((permitted) => {
    if (permitted) push.getToken(keepToken, failed("Fetching the push token"));
    else if (requested) console.log("Notifications won't be shown as permission is denied");
    else {
      push.grantPermission(
        () => checkNotificationPermission(push, true),
        failed("Asking for the permission to notify"),
      );
    }
  }, failed("Checking the permission to notify"));
}

function checkAutoInit(push: PushService) {
  push.isAutoInitEnabled((enabled) => {
    document.body.classList.toggle("autoinit-enabled", enabled);
    document.body.classList.toggle("autoinit-disabled", !enabled);
  }, failed("Checking the automatic push token"));
}

/** What a message says can be private: the log names only its heading. */
function logMessage(message: PushMessage) {
  const kind = message.messageType === "notification" ? "Notification" : "Data";
  const tapped = message.tap ? ` (tapped in ${message.tap})` : "";
  const title = message.title ?? message.notification?.title ?? message.aps?.alert?.title;
  console.log(`${kind} message received${tapped}${title ? `; title=${title}` : ""}`);
}

export function startPushMessages(push: PushService, platformId: string) {
  push.onMessageReceived(logMessage, failed("Receiving push messages"));
  push.onTokenRefresh(handleToken, failed("Refreshing the push token"));
  window.addEventListener("message", (event) => {
    if (readShellMessage(event)?.type === "signedin") void tellToken();
  });
  checkNotificationPermission(push);
  checkAutoInit(push);
  if (platformId === "ios") {
    push.onApnsTokenReceived(
      (token) => console.log(`APNS token received: ${token.slice(0, 4)}…`),
      (error) => console.error("Failed to receive APNS token", error),
    );
  }
}
