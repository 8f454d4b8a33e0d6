import { render } from "@testing-library/react";
import { afterEach, beforeEach, expect, test } from "vitest";
import type { TimeFormat } from "@/data/records";
import { setUserZone } from "@/data/time";
import { AddressTimeline } from "./AddressTimeline";

beforeEach(() => setUserZone("Asia/Kolkata"));
afterEach(() => setUserZone());

const stop = (time: string, address?: string) => ({
  time: Date.parse(`${time}+05:30`) / 1000,
  lat: 18.5,
  lng: 73.9,
  address,
});
const pune = "Station Road, Camp, Pune, Maharashtra";

test.each<[string, ReturnType<typeof stop>[], string[] | string, TimeFormat?]>([
  [
    "of one day has its times",
    [stop("2026-03-01T08:05", pune), stop("2026-03-01T09:00", ""), stop("2026-03-01T21:40", "Khed")],
    ["Station Road, Camp|08:05|Pune, Maharashtra", "Khed|21:40|"],
  ],
  [
    "over midnight has each day where it begins",
    [stop("2026-03-01T23:10", "Khed"), stop("2026-03-02T00:20", "Wai"), stop("2026-03-02T01:30", "Karad")],
    ["Khed|01 Mar, 23:10|", "Wai|02 Mar, 00:20|", "Karad|01:30|"],
  ],
  [
    "says which address could not be had",
    [stop("2026-03-01T08:05", "Khed"), stop("2026-03-01T09:00")],
    ["Khed|08:05|", "The address could not be loaded|09:00|"],
  ],
  [
    "without any says why",
    [stop("2026-03-01T08:05"), stop("2026-03-01T09:00", "")],
    "The addresses could not be loaded",
  ],
  [
    "tells the time by the user's clock",
    [stop("2026-03-01T08:05", "Khed"), stop("2026-03-01T21:40", "Wai")],
    ["Khed|08:05 AM|", "Wai|09:40 PM|"],
    "12_hr",
  ],
  ["through the wild has none", [stop("2026-03-01T08:05", "")], "No addresses were found"],
])("the route of a trip %s", (_, stops, expected, time_format) => {
  const { container } = render(<AddressTimeline stops={stops} time_format={time_format} />);
  const entries = [...container.querySelectorAll("li")].map((entry) =>
    [...entry.children].map(({ textContent }) => textContent).join("|"),
  );
  expect(entries.length > 0 ? entries : container.textContent).toEqual(expected);
});
