/** Web views still list some cities by names that went out of use long ago. */
const renamed: Record<string, string> = {
  "Asia/Calcutta": "Asia/Kolkata",
  "Asia/Katmandu": "Asia/Kathmandu",
  "Asia/Rangoon": "Asia/Yangon",
  "Asia/Saigon": "Asia/Ho_Chi_Minh",
};

type Listing = { supportedValuesOf?(key: "timeZone"): string[] };

/** Older web views list no zones: they offer the chosen one and the phone's own. */
export function timeZones(chosen: string): string[] {
  const known = (Intl as Listing).supportedValuesOf?.("timeZone") ?? [
    Intl.DateTimeFormat().resolvedOptions().timeZone,
  ];
  return [...new Set([...known.map((zone) => renamed[zone] ?? zone), chosen])].sort();
}
