import type { PageProps } from "../access";

/** What the views hub adds to the props of the pages that it shows. */
export interface HubProps {
  /** Id of the chosen category of things. */
  thing_type?: number;
  /** Key of the page that is shown, such as "map-view". */
  page_name?: string;
  /** "true" or "false", as the address says it. */
  is_rental?: string;
  /** "all" for the platform owner, who sees rental and sellable things alike. */
  is_rental_selected?: boolean | "all";
  /** Only the things assigned to this customer. */
  filter_client_id?: number | string;
  functional_status?: string;
  rental_status?: string;
  /** The partner looks at the things of all its customers together. */
  fetch_vendor_list?: boolean;
  /** The partner who looks. */
  iotViewsVendorId?: number;
  /** Where who looks has preferences. */
  ownPlace?: Pick<PageProps, "client_id" | "application_id">;
  /** The zone of who looks; the page itself goes by the customer's. */
  parent_timezone?: string;
  /** The page stands under the reports landing of the platform applications. */
  new_partner_reports?: boolean;
  /** Whose reports section the page stands in; schedules are kept under this client. */
  parent_client_id?: number;
  parent_application_id?: number;
}

/** The part of a page's props that says where it runs. */
export type HostProps = HubProps & Pick<PageProps, "dg_in_iot_mode">;
