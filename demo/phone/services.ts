import { Refusal, type Service, Subscription } from "./answers";
import { fileSystem, type StoredFiles } from "./files";
import { httpClient } from "./http-client";
import type { Switches } from "./switches";

const never = () => new Promise<never>(() => {});

function pushMessages(switches: Switches): Service {
  const isAllowed = () => switches.notifications === "allowed";
  const answers: Service = {
    hasPermission: isAllowed,
    grantPermission: isAllowed,
    isAutoInitEnabled: () => true,
    getToken: () => {
      if (!isAllowed()) throw new Refusal("No APNS token specified before fetching FCM Token");
      return switches.token;
    },
    // At each start the plugin tells the token that it has.
    onTokenRefresh: () => new Subscription("token", isAllowed() ? switches.token : undefined),
    onApnsTokenReceived: () => (isAllowed() ? "demo-apns-token" : never()),
    onMessageReceived: () => new Subscription("message"),
  };
  return Object.fromEntries(
    Object.entries(answers).map(([name, answer]) => [
      name,
      () => (switches.notifications === "silent" ? never() : answer()),
    ]),
  );
}

/** The scanner's script wants every value as a text. */
const cameraStatus = {
  ...{ authorized: "1", denied: "0", restricted: "0", prepared: "1", scanning: "0", previewing: "1" },
  ...{ showing: "1", lightEnabled: "0", canOpenSettings: "1", canEnableLight: "0", canChangeCamera: "0" },
  currentCamera: "0",
};
const ACCESS_DENIED = 1;

function scanner(switches: Switches): Service {
  const tellStatus = () => cameraStatus;
  return {
    prepare: () => {
      if (switches.camera === "refused") throw new Refusal(ACCESS_DENIED);
      return cameraStatus;
    },
    scan: () => new Subscription("code", switches.code || undefined),
    ...{ show: tellStatus, hide: tellStatus, cancelScan: tellStatus, destroy: tellStatus },
  };
}

/** The native side of the plugins, under the names by which their scripts call it. */
export const servicesOf = (switches: Switches, files: StoredFiles): Record<string, Service> => ({
  CordovaHttpPlugin: httpClient(switches),
  File: fileSystem(switches, files),
  FirebasePlugin: {
    ...pushMessages(switches),
    logError: (message: string) => console.log(`Crash log: ${message}`),
  },
  QRScanner: scanner(switches),
  NetworkStatus: {
    getConnectionInfo: () => new Subscription("network", connectionOf(switches)),
  },
  AppVersion: {
    getPackageName: () => switches.package,
    getVersionNumber: () => "1.1.0",
  },
  FileOpener2: {
    open: (address: string) => console.log(`Opened on the phone: ${decodeURIComponent(address)}`),
  },
});

export const connectionOf = ({ network }: Switches) => (network === "on" ? "wifi" : "none");
