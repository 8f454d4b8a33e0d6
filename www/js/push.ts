import { updatePushToken } from "@/data/endpoints/session";
import { getStorageItem, setStorageItem } from "@/data/storage";
import type { PushMessage, PushService } from "@/phone/bridge";

const failed = (what: string) => (error: unknown) => console.error(`${what} failed:`, error);

const keepToken = (token: string | null) => {
  if (token) setStorageItem("mobileDeviceId", token);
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

/** A signed-in user's notifications follow the phone to its new token. */
async function onTokenRefresh(token: string) {
  keepToken(token);
  const user = getStorageItem("User-Id");
  if (!user) return;
  try {
    const reply = await updatePushToken(user, getStorageItem("Auth-Token") ?? "", {
      MobileDeviceId: token,
      MobileDeviceOS: Number(getStorageItem("mobileDeviceOS")),
    });
    if (reply.Status === "Success") console.log("The platform knows the new push token");
  } catch {
    // The next refresh or the next sign-in brings the token along.
  }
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
  push.onTokenRefresh(onTokenRefresh, failed("Refreshing the push token"));
  checkNotificationPermission(push);
  checkAutoInit(push);
  if (platformId === "ios") {
    push.onApnsTokenReceived(
      (token) => console.log(`APNS token received: ${token.slice(0, 4)}…`),
      (error) => console.error("Failed to receive APNS token", error),
    );
  }
}
