import { setStorageItem } from "@/data/storage";
import { bridge } from "@/phone/bridge";
import { reportCrashes } from "./crash-report";
import { startPushMessages } from "./push";

const platformCodes: Record<string, string> = { android: "1", ios: "2" };
/** The generator-monitoring application, as which the phone signs out. */
const APPLICATION = "16";
/** iOS shows a white page when the splash screen leaves before the first drawing. */
const IOS_SPLASH_TIME = 3000;

function nameVersion(version: string) {
  setStorageItem("App-Version", version);
  const label = document.getElementById("app_version");
  if (label?.textContent && !label.textContent.split(" ")[1]) label.textContent = `Version : ${version}`;
}

/** Runs once per start of the app. A plugin that is missing or fails stops nothing else. */
export function onDeviceReady() {
  const { cordova, FirebasePlugin } = bridge();
  if (!cordova) return;
  const { platformId, InAppBrowser, getAppVersion } = cordova;

  // A new window of the web view would have no way back to the application.
  if (InAppBrowser) window.open = InAppBrowser.open as typeof window.open;

  getAppVersion?.getPackageName().then(
    (name) => window.postMessage({ type: "package", name }, "*"),
    (error: unknown) => console.error("The package has no name:", error),
  );
  getAppVersion
    ?.getVersionNumber()
    .then(nameVersion, (error: unknown) => console.error("The package has no version:", error));
  setStorageItem("mobileDeviceOS", platformCodes[platformId] ?? "0");
  setStorageItem("applicationId", APPLICATION);

  setTimeout(() => bridge().navigator?.splashscreen?.hide(), platformId === "ios" ? IOS_SPLASH_TIME : 0);
  // It neither closes the app nor leaves the page. The application closes what covers the page, if anything does.
  document.addEventListener("backbutton", (event) => {
    event.preventDefault();
    window.postMessage({ type: "back" }, "/");
  });
  document.body.classList.add(platformId);

  cordova.plugin?.customfcmreceiver?.registerReceiver(() => console.log("Received custom message"));
  if (!FirebasePlugin) return;
  reportCrashes(FirebasePlugin);
  startPushMessages(FirebasePlugin, platformId);
}
