import { ApplicationCode, type PageProps, viewerOf } from "@/data/access";
import type { HubProps } from "@/data/page-paths";

export type TripPage = PageProps & HubProps;

export const isTestDrive = ({ t, client_id }: PageProps) =>
  t("testdrive_vendor_id").includes(Number(client_id));

/** The hub offers this view only to partners who have its feature. */
export const lacksFeature = (page: TripPage) =>
  page.page_name === "trip-view" &&
  viewerOf(page).side !== "owner" &&
  !page.enabled_features.includes("AccessThingData:TripView");

/** Days and readings are kept under the application of generators, whoever asks. */
export const readingIdsOf = (client_id: number) => ({
  client_id,
  application_id: ApplicationCode.generatorMonitoring,
});

export const preferenceKeysOf = (pageType: string, category: number): [string, string] => [
  "trip_view",
  `${pageType}_${category}`,
];
