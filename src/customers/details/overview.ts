import {
  accountTypeOptions,
  ApplicationCode,
  CustomerSpecificIds,
  type PageProps,
  TemplateId,
} from "@/data/access";
import { isInHub } from "@/data/categories/kinds";
import { listOf } from "@/data/lenient";
import { HUB_MARKER } from "@/data/page-paths";
import { type ClientPreferences, type Customer, type CustomerInfo, ThingCategoryId } from "@/data/records";
import { customerTypeNames } from "../editor/customer-types";
import type { Viewer } from "../viewer";
import type { Details } from "./load";

/** The parts of the edit dialog. */
export type Section = "all" | "other" | "documents";

/** Values that other services tell. */
export interface LookedUp {
  zohoName: string;
  salesOwners: string;
  successUsers: string;
  territoryName: string;
  /** A sandbox partner's limit holds for all of its customers. */
  partnersDeviceCount?: number | string;
}

type Line = [label: string, value: string] | false;

const orNA = (value: string | number | undefined | null) => String(value || "NA");

const getCustomerTypeList = (codes?: number[]) =>
  orNA(
    listOf(codes)
      .map((code) => customerTypeNames[code] ?? "")
      .join(", "),
  );

export function createCardData(
  info: CustomerInfo,
  customer: Customer,
  viewer: Viewer,
  lookedUp: LookedUp,
  showsTerritory: boolean,
): Line[] {
  const { isRentalStore, isTestDrive, servesRiders } = viewer;
  const isOwner = viewer.side === "owner";
  const { account_type, client_preferences } = info;
  const [contact] = listOf(info.contact_details);
  const isProduction = isOwner && account_type === "production";
  const deviceLimit: Line = lookedUp.partnersDeviceCount
    ? ["Partner's Max Device Count", String(lookedUp.partnersDeviceCount)]
    : ["Max Device Count", String(client_preferences?.max_device_count ?? "NA")];
  return [
    ["Customer Name", orNA(info.customer_name)],
    isOwner && ["Zoho Customer", lookedUp.zohoName],
    isOwner && ["Customer type", getCustomerTypeList(info.customer_type)],
    isOwner && ["Account type", accountTypeOptions.find(({ value }) => value === account_type)?.label ?? "-"],
    isOwner && account_type === "sandbox" && deviceLimit,
    isProduction && ["Sales Owner", lookedUp.salesOwners],
    isProduction && ["Customer Success", lookedUp.successUsers],
    !isTestDrive && ["Preferred time zone", orNA(info.client_time_zone)],
    !servesRiders && ["Time format", (info.client_time_format || "24_hr").replaceAll("_", " ")],
    !servesRiders && ["Preferred currency", orNA(info.client_currency?.toUpperCase())],
    showsTerritory && ["Territory", lookedUp.territoryName],
    ["Rating", orNA(info.rating)],
    isRentalStore && ["Mobile Number", orNA([contact?.mobile_no].flat()[0])],
    isRentalStore && ["Email", orNA(contact?.email)],
    isTestDrive && ["Mobile Number", orNA(customer.mobile_no)],
  ];
}

const masked = (password?: string) => (password ? "••••••••" : "NA");
const answers: Record<string, string> = { 1: "Yes", 0: "No" };

/** `cto` stands for the document. */
export const createOtherDetails = <Link>(board: ClientPreferences, cto: Link): [string, string | Link][] => [
  ["CPCB Category", orNA(board.cpcb_category)],
  ["CPCB Category Specific Email", orNA(board.cpcb_category_specific_email)],
  ["CPCB Code", orNA(board.cpcb_code)],
  ["CPCB Industry in Ganga Basin", answers[String(board.cpcb_industry_in_ganga_basin)] ?? "NA"],
  ["CTO", cto],
  ["CPCB User ID", orNA(board.cpcb_user_id)],
  ["CPCB Password", masked(board.cpcb_password)],
  ["SPCB User ID (Workflow)", orNA(board.spcb_user_id)],
  ["SPCB Password (Workflow)", masked(board.spcb_password)],
  ["SPCB User Long Id (Workflow)", orNA(board.spcb_user_long_id)],
  ["SPCB Organization Name (Workflow)", orNA(board.spcb_org_name)],
];

type Linking = Pick<PageProps, "client_id" | "app_name" | "viewDataAccess" | "supportedViewsPage">;

/** The address of the customer's own monitoring views; empty for none. */
export function goToView(
  page: Linking,
  customer_id: number,
  {
    info,
    availableThingCategories,
    hasOnlyRented,
  }: Pick<Details, "info" | "availableThingCategories" | "hasOnlyRented">,
) {
  const { app_name } = page;
  const isAllowed = app_name === "kelvra-x" || page.viewDataAccess?.();
  if (!isAllowed || Number(page.client_id) === CustomerSpecificIds.pellmoraVendor) return "";
  const entryOf = (id: number) =>
    listOf(info.application_details).find((entry) => Number(entry.application_id) === id);
  const query = `?client_id=${customer_id}`;
  const dashboard = `/${app_name}/application-dashboard${query}`;
  if (entryOf(ApplicationCode.environmentMonitoring))
    return `${dashboard}&thing_type=${ThingCategoryId.environmentStation}`;
  const entry = entryOf(ApplicationCode.generatorMonitoring);
  if (!entry) return "";
  if (Number(entry.template_id) === TemplateId.variant) return dashboard;
  const shown = availableThingCategories.filter(isInHub);
  for (const view of ["map-view", "panel-view"]) {
    const category = page.supportedViewsPage?.(view, shown);
    if (!category) continue;
    // A partner who both sells and rents sees one kind at a time.
    const choice = `&thing_type=${category}${hasOnlyRented ? "&is_rental=true" : ""}`;
    return `/${app_name}/dg-monitoring/${view}${query}${choice}${HUB_MARKER}`;
  }
  return "";
}
