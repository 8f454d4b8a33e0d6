import { delay } from "es-toolkit";
import { ApplicationCode, CustomerSpecificIds, getFinalPlanDetails, type UserAccess } from "@/data/access";
import type { ThingsListResponse } from "@/data/records";
import { outcomeOf, replyIn } from "@/data/requests/outcome";
import { getStorageItem } from "@/data/storage";
import { getAppKind, isGenericApplication, mapThingsList } from "./derive";
import { askForThings, type AccessRequests } from "./requests";
import type { AccessState } from "./state";

/** The platform refused the user, or could not say what the user may see. */
export interface AccessRefusal {
  unauthorised_access?: boolean;
  unauthorised_access_msg?: string;
  error_API_msg?: string;
}

// A refusal without a reason would leave the user in front of an empty page.
const noReason = "You do not have access to this application.";
const refusal = (message?: string): AccessRefusal => ({
  unauthorised_access: true,
  unauthorised_access_msg: message || noReason,
});

interface ThingsFacts {
  things_list: ThingsListResponse;
  is_iot_enabled: boolean;
  availableThingCats: number[];
}

async function loadThings(record: UserAccess, asked: AccessRequests): Promise<ThingsFacts | AccessRefusal> {
  const none = { things_list: {}, is_iot_enabled: false, availableThingCats: [] };
  const application_id = Number(record.application_id);
  if (application_id === ApplicationCode.platformOwner) return none;

  const client_id = getStorageItem("Client-Id") ?? record.client_id ?? "";
  const isAsked = String(asked.client_id) === String(client_id) && asked.application_id === application_id;
  const list = await (isAsked ? asked.things : askForThings(client_id, application_id));
  if (application_id === ApplicationCode.iotPlatform) {
    // A partner without a list still gets the partner's pages.
    if (list.status !== "success") return { ...none, is_iot_enabled: true };
    return { things_list: list, ...mapThingsList(list) };
  }
  return list.status === "success" ? { ...none, things_list: list } : refusal(list.message);
}

/** Pages for things of any kind go by the application's own catalogue of categories. */
async function withCategories(list: ThingsListResponse, vendor_id?: number): Promise<ThingsListResponse> {
  const { buildThingCategories, isPellmoraVendor } = await import("@/data/categories");
  return { ...list, things_categories: buildThingCategories(isPellmoraVendor(vendor_id)) };
}

/** Beyond the time that all else takes. */
const LONGEST_WAIT_FOR_ZONE = 5000;

/** Pages count their days by it as they begin, so they wait for it, but don't depend on it. */
async function customerZoneIn({ customer }: AccessRequests) {
  const outcome = await Promise.race([outcomeOf(customer), delay(LONGEST_WAIT_FOR_ZONE)]);
  return replyIn(outcome || undefined)?.client_time_zone;
}

/** Hears from the platform what the signed-in user may see and draws the conclusions of it. */
export async function loadAccess(
  asked: AccessRequests,
): Promise<
  { record: UserAccess; customer_zone?: string; access: Partial<AccessState> } | { refusal: AccessRefusal }
> {
  const record = await asked.record;
  if (Number(record.status) === 403) return { refusal: refusal(record.message) };
  if (record.status !== "success") return { refusal: { error_API_msg: record.message || noReason } };

  const facts = await loadThings(record, asked);
  if (!("things_list" in facts)) return { refusal: facts };

  const things = facts.things_list.things ?? [];
  const isGenericApp = isGenericApplication(record, things);
  const user_preferences = {
    ...record.user_preferences,
    timezone: record.user_preferences?.timezone || Intl.DateTimeFormat().resolvedOptions().timeZone,
  };
  return {
    record,
    customer_zone: await customerZoneIn(asked),
    access: {
      ...facts,
      customer: asked.customer,
      things_list: isGenericApp
        ? await withCategories(facts.things_list, record.vendor_id)
        : facts.things_list,
      user_preferences,
      currentUserPreferences: user_preferences,
      application_id: record.application_id,
      application_name: record.application_name,
      user_id: record.logged_in_user,
      user_name: record.logged_in_user_name || "User",
      customer_access: record.access_list,
      enabled_features: record.features ?? [],
      is_white_label: record.is_white_label,
      customizations: record.customizations,
      plan_description: getFinalPlanDetails(record),
      client_logo: record.client_logo,
      vendor_logo: record.vendor_logo,
      template_id: record.template_id,
      client_id: record.client_id ?? 0,
      client_name: record.client_name ?? "",
      vendor_name: record.vendor_name,
      vendor_id: record.vendor_id,
      customer_type: record.customer_type,
      logged_in_user_client_id: record.logged_in_user_client_id,
      logged_in_user_name: record.logged_in_user_name,
      logged_in_user_role_type: record.logged_in_user_role_type,
      get_app: getAppKind(things),
      isGenericApp,
      isPellmora: Number(record.vendor_id) === CustomerSpecificIds.pellmoraVendor,
    },
  };
}
