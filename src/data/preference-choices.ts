import type { TextLookup } from "./access";

/** Web views still list some cities by names that went out of use long ago. */
const renamed: Record<string, string> = {
  "Asia/Calcutta": "Asia/Kolkata",
  "Asia/Katmandu": "Asia/Kathmandu",
  "Asia/Rangoon": "Asia/Yangon",
  "Asia/Saigon": "Asia/Ho_Chi_Minh",
};

type Listing = { supportedValuesOf?(key: "timeZone"): string[] };

/** Older web views list no zones: they offer the chosen one and the phone's own. */
export function timeZoneOptions(chosen?: string) {
  const known = (Intl as Listing).supportedValuesOf?.("timeZone") ?? [
    Intl.DateTimeFormat().resolvedOptions().timeZone,
  ];
  const zones = new Set([...known.map((zone) => renamed[zone] ?? zone), ...(chosen ? [chosen] : [])]);
  return [...zones].sort().map((zone) => ({ value: zone, label: zone.replaceAll("_", " ") }));
}

export const clockOptions = [
  { value: "24_hr", label: "24 hours (18:30)" },
  { value: "12_hr", label: "12 hours (06:30 PM)" },
];

export const currencyOptions = (t: TextLookup) => [
  { value: "inr", label: `Indian rupee (${t("inr")})` },
  { value: "usd", label: `US dollar (${t("usd")})` },
  { value: "aed", label: `Emirati dirham (${t("aed")})` },
];
