// What a phone's web view has built in. It runs before the container's own script, which calls the phone
// through it, and stands in a block together with `phone`: { platform, network }.
/* global phone */
const openWindow = window.open.bind(window);
const ask = window.prompt.bind(window);
const write = { ...console };

const line = new WebSocket(`ws://${location.host}`);
const isOpen = new Promise((resolve) => {
  line.addEventListener("open", resolve);
});

function call(callbackId, service, action, values) {
  // Binary data comes as a text from Android's script, and wrapped from that of iOS.
  const args = values.map((value) => (value?.CDVType ? value.data : value));
  if (service === "InAppBrowser") {
    if (action === "open") openWindow(args[0], "_blank", "noopener");
  } else if (service === "Console") {
    (write[args[0].toLowerCase()] ?? write.log)(args[1]);
  } else {
    isOpen.then(() => line.send(JSON.stringify([callbackId, service, action, args])));
  }
}

if (phone.platform === "ios") {
  window.webkit = { messageHandlers: { cordova: { postMessage: (message) => call(...message) } } };
  // A page from a scheme of its own has no cookies.
  Object.defineProperty(document, "cookie", { get: () => "", set: () => {} });
} else {
  window._cordovaNative = {
    exec: (_secret, service, action, callbackId, args) => call(callbackId, service, action, JSON.parse(args)),
    setNativeToJsBridgeMode: () => {},
    retrieveJsMessages: () => "",
  };
  window.prompt = (text, value) => (String(value).startsWith("gap_init:") ? "1" : ask(text, value));
}

let isHidden = false;
const replace = (object, name, get) => Object.defineProperty(object, name, { configurable: true, get });
replace(navigator, "onLine", () => phone.network === "on");
replace(document, "hidden", () => isHidden);
replace(document, "visibilityState", () => (isHidden ? "hidden" : "visible"));

function happen(event) {
  if (event === "online" || event === "offline") {
    phone.network = event === "online" ? "on" : "off";
    window.dispatchEvent(new Event(event));
    return;
  }
  if (event === "pause" || event === "resume") {
    isHidden = event === "pause";
    document.dispatchEvent(new Event("visibilitychange"));
  }
  window.cordova.fireDocumentEvent(event);
}

const [OK, ERROR] = [1, 9];
line.addEventListener("message", ({ data }) => {
  const { event, callbackId, isDone, value, goesOn } = JSON.parse(data);
  if (event) happen(event);
  else window.cordova.callbackFromNative(callbackId, isDone, isDone ? OK : ERROR, [value], goesOn);
});
