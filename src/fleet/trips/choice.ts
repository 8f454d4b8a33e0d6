import { viewerOf } from "@/data/access";
import { formatClockTimeByPreference, now } from "@/data/time";
import { smallBand } from "@/kit/report/blocks";
import { filterAndSortColumns } from "@/kit/tables/column-preferences";
import { reportBand, type ReportFile } from "@/reports";
import type { Column } from "./columns";
import { getDailyCatwiseColumns } from "./daily/columns";
import { getDailyData } from "./daily/load";
import type { Catalogue } from "./filters/catalogue";
import type { TripFilter } from "./filters/filter";
import { getSelectedThings } from "./filters/options";
import type { FileLayout, SheetInput } from "./job";
import type { PageType } from "./kinds";
import { getTripsCatwiseColumns } from "./list/columns";
import { withFigures } from "./list/figures";
import { fetchAllTripsData, fetchTripsData } from "./list/load";
import type { Paging } from "./list/query";
import type { TripsReply } from "./list/tags";
import { isTestDrive, preferenceKeysOf, type TripPage } from "./viewer";
import { buildDescription } from "./worker";

/** Who looks at what. */
export interface Choice {
  page: TripPage;
  pageType: PageType;
  catalogue: Catalogue;
  filter: TripFilter;
}

export const columnsOf = ({ page, pageType, filter }: Choice): Column[] =>
  (pageType === "trips" ? getTripsCatwiseColumns : getDailyCatwiseColumns)(filter.category, page);

const tripsInputOf = (
  { page, catalogue, filter }: Choice,
  reply: TripsReply,
  skipped: number,
): SheetInput => ({
  pageType: "trips",
  ...withFigures(reply, filter.category),
  range: filter.range,
  skipped,
  names: new Map(catalogue.things.map(({ id, name }) => [id, name])),
  isTestDrive: isTestDrive(page),
  time_format: page.user_preferences.time_format,
});

const loadDays = ({ page, catalogue, filter }: Choice): Promise<SheetInput> =>
  getDailyData(page.client_id, getSelectedThings(catalogue, filter), filter);

/** One page of the trips, or all the days. Rejects when the platform refuses or fails. */
export async function loadInput(choice: Choice, paging: Paging, withSummary: boolean): Promise<SheetInput> {
  if (choice.pageType === "daily") return loadDays(choice);
  const reply = await fetchTripsData(choice.page, choice.filter, paging, withSummary);
  return tripsInputOf(choice, reply, (paging.page - 1) * paging.pageSize);
}

const fileColumnsOf = (columns: Column[]) =>
  columns.map(({ pdf_title, dataIndex }) => ({ title: pdf_title, dataIndex }));

function layoutOf(choice: Choice, input: SheetInput): FileLayout {
  const { page, pageType, filter } = choice;
  const { time_format } = page.user_preferences;
  if (input.pageType === "trips") {
    const chosen = filterAndSortColumns(page, columnsOf(choice), preferenceKeysOf(pageType, filter.category));
    return {
      band: reportBand("Trip Report", {
        client_name: page.client_name ?? "",
        range: input.range,
        time_format,
      }),
      columns: fileColumnsOf(chosen),
      hasGraph: viewerOf(page).side !== "owner",
    };
  }
  const [from, upto, made] = [...input.range, now()].map((at) =>
    formatClockTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm"),
  );
  return {
    band: smallBand("Daily Report", `From: ${from} to ${upto}`, `Generated on: ${made}`),
    columns: fileColumnsOf(columnsOf(choice)),
    hasGraph: true,
  };
}

/**
 * The days are those on the screen. Of the trips this shows only a page: all are asked for, in the same order. Right
 * after Back to another filter there is nothing on the screen yet.
 */
export async function prepareFile(
  choice: Choice,
  shown?: { input: SheetInput; paging: Paging },
): Promise<ReportFile> {
  const { page, pageType, filter } = choice;
  const fetchPage = (paging: Paging, withSummary: boolean) =>
    fetchTripsData(page, filter, { ...paging, sort: shown?.paging.sort }, withSummary);
  const input =
    pageType === "daily"
      ? (shown?.input ?? (await loadDays(choice)))
      : tripsInputOf(choice, await fetchAllTripsData(fetchPage), 0);
  const { is_white_label, vendor_name } = page;
  return {
    description: await buildDescription(input, layoutOf(choice, input)),
    look: { is_white_label, vendor_name },
  };
}
