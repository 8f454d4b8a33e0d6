import type { AccessKey, AppKind, MenuData, PlanDetails, UserAccess, UserPreferences } from "@/data/access";
import type { CustomerInfo, ThingsListResponse } from "@/data/records";
import type { Unread } from "@/data/requests/endpoint";

/** What the root knows of the signed-in user once the access is loaded. Menus and routes read it. */
export interface AccessState {
  client_id: number;
  client_name: string;
  /** May still be on its way. */
  customer?: Promise<Unread<CustomerInfo>>;
  application_id?: number;
  application_name?: string;
  vendor_id?: number;
  vendor_name?: string;
  client_logo?: string;
  vendor_logo?: string;
  template_id?: number;
  customer_type?: number[];
  is_white_label?: boolean;
  customizations?: UserAccess["customizations"];
  user_id?: number;
  user_name?: string;
  logged_in_user_name?: string;
  logged_in_user_client_id?: number;
  logged_in_user_role_type?: number;
  customer_access?: AccessKey[] | "*";
  enabled_features?: AccessKey[];
  plan_description?: PlanDetails;
  user_preferences?: UserPreferences;
  currentUserPreferences: UserPreferences;

  /** From the things list. */
  get_app?: AppKind;
  things_list?: ThingsListResponse;
  is_iot_enabled?: boolean;
  availableThingCats: number[];
  isGenericApp?: boolean;
  isPellmora?: boolean;

  /** Set by the menu builders. */
  app_name: string;
  page_type: string;
  head_side_object_data?: MenuData;
}

export const noAccess: AccessState = {
  client_id: 0,
  client_name: "",
  currentUserPreferences: {},
  availableThingCats: [],
  app_name: "dg-monitoring",
  page_type: "device",
};
