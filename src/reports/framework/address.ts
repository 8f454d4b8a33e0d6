import { readIdList, readQuery, writeQuery } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import { periodText, rangeNow, readPeriod } from "@/data/time";
import { planLimit } from "@/kit/dates/plan-limit";
import type { ReportDefinition, Selection } from "./definition";
import type { Period } from "./period";
import { isWholeList } from "./selection";

/* What a report shows stands in its address, so that a reload and the way back from a trip find it again. */

/** The things and the open tab of a page. */
interface Shown extends Pick<Selection, "ids" | "range"> {
  tab: number;
}

/** All things of a long list would make a long address. */
const ALL = "all";

/** A query of its own, or the end of another page's. */
const OWN_PART = /[?&](things=[^?]*)/;

/** A choice that holds more than things and days can't be told in the address. */
export const isToldInAddress = ({ selects, firstChoice, chooser }: ReportDefinition) =>
  selects !== "all" && !firstChoice && chooser !== false;

/** As a query of a page that knows the way back to the report; "" where the address tells nothing. */
export function shownPartOf(search: string, start = "?"): string {
  const part = OWN_PART.exec(search)?.[1];
  return part ? start + part : "";
}

export const withShown = (search: string, { ids, range, tab }: Shown, things: Thing[]) =>
  writeQuery({
    // Encoded, as a text: a link in a message ends at a "[" on Android, and led to another machine's report.
    things: isWholeList(ids, things) ? ALL : JSON.stringify(ids),
    ...(typeof range === "string"
      ? { period: periodText(range) }
      : { from_time: range[0], upto_time: range[1] }),
    // By its thing: another list, such as a colleague's, has it in another place.
    tab: tab ? ids[tab] : undefined,
  }) + search.replace(OWN_PART, "");

/**
 * Those of the things that are still there, even if that is none. The plan limits only days that were picked: named
 * periods are offered to everybody.
 */
export function shownIn(
  search: string,
  things: Thing[],
  { start, presets, monthsBack }: Period,
): Shown | undefined {
  const { things: named, period, from_time, upto_time, tab } = readQuery(search);
  if (!named) return undefined;
  const known = things.map(({ id }) => id);
  const listed = named === ALL ? known : readIdList(named);
  const ids = listed.filter((id) => known.includes(id));
  // Older addresses tell the open tab by its place.
  const open = listed.includes(Number(tab)) ? Number(tab) : listed[Number(tab)];
  const told = readPeriod(period ?? `${from_time}-${upto_time}`, presets) ?? start();
  const [from, upto] = rangeNow(told, presets)!;
  const isLeftOut = typeof told !== "string" && Number.isFinite(monthsBack) && planLimit(monthsBack)?.(from);
  const isAllowed = from > 0 && from < upto && !isLeftOut;
  return { ids, range: isAllowed ? told : start(), tab: Math.max(0, ids.indexOf(open!)) };
}
