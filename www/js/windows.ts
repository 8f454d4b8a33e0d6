import { getStorageItem } from "@/data/storage";
import { bridge } from "@/phone/bridge";
import { readShellMessage } from "@/phone/messages";

const lookOfBrowser = (showsAddress: boolean) =>
  [
    "toolbarcolor=#07b594",
    `location=${showsAddress ? "yes" : "no"}`,
    "closebuttoncolor=#FFFFFF",
    "hidenavigationbuttons=yes",
    "closebuttoncaption=Close",
    "hideurlbar=yes",
  ].join(",");

/** The application asks for a window by a message; nothing but web pages opens this way. */
export function openRequestedWindow(event: MessageEvent<unknown>) {
  const message = readShellMessage(event);
  if (message?.type !== "newwindow" || !/^https?:\/\//i.test(message.url)) return;
  const isIos = getStorageItem("mobileDeviceOS") === "2";
  const browser = bridge().cordova?.InAppBrowser;
  if (!browser) return void window.open(message.url, message.target, lookOfBrowser(!isIos));
  const opened = browser.open(message.url, message.target, lookOfBrowser(!isIos));
  // Android shows no document there, and loads none: the phone's own browser does.
  opened?.addEventListener?.("download", ({ url }) => {
    opened.close();
    browser.open(url, "_system");
  });
}
