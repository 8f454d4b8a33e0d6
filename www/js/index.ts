/**
 * The phone shell: looks after what the phone does around the application. The two know
 * each other only by local storage and by messages to the page's window.
 */
import { onDeviceReady } from "./device-ready";
import { openRequestedWindow } from "./windows";

window.addEventListener("message", openRequestedWindow);
document.addEventListener("deviceready", onDeviceReady, { once: true });
