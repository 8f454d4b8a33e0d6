import type { ThingsListResponse } from "../records";
import type { Outcome } from "../requests/outcome";
import type { AppKind } from "./codes";
import type { AccessKey, PlanDetails, UserPreferences } from "../records/access";

/** Where a page stands, handed to it by the route that shows it. */
export interface RouteProps {
  location: { pathname: string; search: string; hash: string };
  history: {
    /** The address as it stands now: right behind a push, `location` above is still the old one. */
    readonly location: { search: string };
    push(path: string): void;
    replace(path: string): void;
    /** Replaces the address by one that says what the page has begun with, and nobody has chosen. */
    name(path: string): void;
    /**
     * Closes what has an address of its own: back to the list in which it was opened, as that was left. For who
     * came from elsewhere, the list takes its place.
     */
    returnTo(path: string): void;
    goBack(): void;
  };
  match: { path: string; url: string; params: Readonly<Record<string, string | undefined>> };
}

/** The text of a key in the application's words; an unknown key comes back unchanged. */
export interface TextLookup {
  (key: "zipparo_vendor_id"): number;
  (key: "testdrive_vendor_id"): number[];
  (key?: string): string;
}

/** A line below a menu entry. */
export interface SubmenuEntry {
  key: string;
  name: string;
  url: string;
  translate_key?: string;
}

/** An entry of the side menu or of the phone's menu bar. */
export interface MenuEntry {
  key: string;
  page_name: string;
  /** A page path, perhaps with a query; empty for an entry that only opens its lines. */
  url: string;
  /** Name of one of the kit's icons. */
  icon_type: string;
  name?: string;
  translate_key?: string;
  /** Opens in a browser tab of its own. */
  new_tab?: boolean;
  submenu_items?: SubmenuEntry[];
  /** Parts of a page address that belong to this entry, too. */
  alternativeKeys?: string[];
}

export interface HeaderOptions {
  logo?: string;
  vendor_logo?: string;
  company_name?: string;
  /** The user menu needs this and `logout`. */
  change_pass_link?: string;
  logout?: boolean;
  preference?: boolean;
  /** Title of the page that is shown; set by the page. */
  page_name?: string;
}

/** Content of the header and the menus. */
export interface MenuData {
  header_component: {
    header: HeaderOptions;
    sider: {
      menu_items: MenuEntry[];
      collapsible?: boolean;
      non_collapse_logo?: string;
      collapse_logo?: string;
    };
    mobile_menu: MenuEntry[];
  };
}

/**
 * What every page receives. Which of the optional ones come depends on the route set: a page
 * of several sets must do without them.
 */
export interface PageProps extends RouteProps {
  client_id: number;
  application_id: number;
  t: TextLookup;
  getViewAccess(keys?: AccessKey[]): boolean;
  getRemoteAccess(): boolean;
  getRemoteLockAccess?(): boolean;
  enabled_features: AccessKey[];
  head_side_object_data: MenuData;

  application_name?: string;
  client_name?: string;
  vendor_id?: number;
  vendor_name?: string;
  vendor_logo?: string;
  user_id?: number;
  user_name?: string;
  /** The time zone is always filled in. */
  user_preferences: UserPreferences;
  currentUserPreferences?: UserPreferences;
  updateCurrentUserPreference?(preferences: UserPreferences): void;
  plan_description?: PlanDetails;
  template_id?: number;
  is_white_label?: boolean;
  customer_type?: number[];
  logged_in_user_role_type?: number;
  logged_in_user_client_id?: number;
  /** Path segment of the application, such as "dg-monitoring". */
  app_name: string;
  /** The same for pages inside the views hub, where `app_name` is the customer's. */
  host_app_name?: string;
  /** The page runs inside the views hub of a partner. */
  dg_in_iot_mode?: boolean;
  /** The page stands below the title of the phone's one page for all dashboards. */
  clubbed?: boolean;
  is_iot_enabled?: boolean;
  viewDataAccess?(): boolean;
  /** The first of the categories that a view serves; without a list, of all the things. */
  supportedViewsPage?(view: string, categories?: number[]): number | false;
  /** Takes a list of the partner's things: some may be newer than the sign-in, and bring views of their own. */
  noteThings?(list: ThingsListResponse): void;
  /** The signed-in user looks at the own customer. */
  checkCustomerTankora?: boolean;
  thing_list?: ThingsListResponse;
  bannerToBeShown?: boolean;
  loading_logo?: boolean;
  /** The store has no header: its account page ends the session, and then asks for the sign-in page. */
  signOut?(): Promise<Outcome<unknown>>;
  setStoreLogout?(): void;
  get_app?: AppKind;

  /** Does one of the user's pages stand at this address? */
  isServed?(url: string): boolean;

  /** Extras of report and generic pages. */
  isScheduledReport?: boolean;
  machine_info?: { key: string; label: string }[];
  type?: string;
  data_api?: string[];
  report_disabled_cats?: number[];
}
