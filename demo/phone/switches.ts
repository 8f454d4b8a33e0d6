const choices = {
  platform: ["android", "ios"],
  /** "refused": the push service gives no token, ever. "silent": it never answers. */
  notifications: ["allowed", "refused", "silent"],
  camera: ["allowed", "refused"],
  network: ["on", "off"],
  storage: ["free", "full"],
} as const;

type Choices = typeof choices;

/** What a person or a test decides about the phone. All are texts, so that an address can say them. */
export type Switches = { [Name in keyof Choices]: Choices[Name][number] } & {
  /** Milliseconds that each answer of a plugin takes. */
  delay: string;
  /** The phone's push token. */
  token: string;
  /** The title of a push message, which arrives when this is set. */
  message: string;
  /** The QR code in front of the camera; without one a scan goes on. */
  code: string;
  /** The app's package, by which the application knows whose app it is in. */
  package: string;
};

export const usual: Switches = {
  platform: "android",
  notifications: "allowed",
  camera: "allowed",
  network: "on",
  storage: "free",
  delay: "0",
  token: "demo-push-token",
  message: "",
  code: "",
  package: "com.example.kelvra",
};

/** Reads "network=off&platform=ios". A misspelt switch would be taken for a phone that works. */
export function readSwitches(query: URLSearchParams): Partial<Switches> {
  for (const [name, value] of query) {
    const allowed: readonly string[] | undefined = choices[name as keyof Choices];
    if (!(name in usual))
      throw new Error(`There is no "${name}". There are ${Object.keys(usual).join(", ")}.`);
    if (allowed && !allowed.includes(value)) throw new Error(`"${name}" is one of ${allowed.join(", ")}.`);
  }
  return Object.fromEntries(query);
}
