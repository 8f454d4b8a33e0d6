import type { AccessKey } from "./access";

/** Ids, or all: the platform writes that as "*" or as ["*"]. */
export type Choice = (number | "*")[] | "*";

export interface RoleDetail {
  application_id: number;
  role_id?: number;
  role_type?: number;
  /** False for a user without a sign-in. */
  login_allowed?: boolean;
  reports_to?: number;
  /** The things of this application, as customer management gives them out. */
  thing_ids?: Choice;
  [field: string]: unknown;
}

/** A user: a contact of the client who may sign in. */
export interface UserDetail {
  contact_id: number;
  first_name?: string;
  last_name?: string;
  designation?: string;
  email?: string;
  mobile_no?: string[];
  email_verified?: boolean | number;
  mobile_verified?: boolean | number;
  /** 0 or missing when the user never signed in. */
  last_login?: number;
  status?: number;
  role_details?: RoleDetail[];
  applications?: number[];
  /** Customers, and groups of them, that the user may see. */
  industries?: Choice;
  industry_sets?: Choice;
  things?: number[] | "*";
  territory_ids?: Choice;
  activation_status_details?: { application_id: number; is_active: number }[];
  employee_id?: string;
  tracking_id?: string;
}

/** Who was deactivated in an application is still listed, but can't sign in there. */
export const isActiveIn = (
  { activation_status_details: states }: Pick<UserDetail, "activation_status_details">,
  application: number | "all",
): boolean =>
  (states ?? []).some(
    ({ application_id, is_active }) =>
      (application === "all" || Number(application_id) === Number(application)) && Number(is_active) === 1,
  );

/** What adding and editing a user send. */
export interface UserRecord {
  contact_id?: number | null;
  first_name?: string;
  last_name?: string;
  email?: string;
  /** A list only for a user who has several. */
  mobile_no?: string | string[];
  designation?: string;
  application_details?: Partial<RoleDetail>[];
  applications?: number[];
  industries?: Choice;
  industry_sets?: Choice;
  /** Null leaves them as they are. */
  things?: Choice | null;
  territory_ids?: Choice;
  tracking_id?: string;
  employee_id?: string;
  /** Only when a user is added. */
  documents?: unknown;
}

export interface Role {
  id: number;
  name: string;
  key?: string;
  description?: string;
  access?: AccessKey[] | "*";
  /** "System" for predefined roles. */
  created_by?: string;
  created_on?: number;
  is_deletable?: boolean | number;
  role_type?: number;
}

/** All rights that a role can hold, in groups. */
export interface AccessCatalogue {
  version: number | string;
  access_groups: { group_name: string; access_list: { key: AccessKey; name: string }[] }[];
}

export interface RoleRecord {
  client_id: number | string;
  application_id: number | string;
  name: string;
  description?: string;
  access: AccessKey[] | "*";
  acl_version?: number | string;
}

export interface Territory {
  id: number;
  name: string;
  /** 0 for the top territory. */
  parent_id: number;
  user_ids?: number[];
  customer_ids?: number[];
  total_customer_count?: number;
  site_ids?: number[];
  children?: number[];
  /** 1 for an entry that is itself a site. */
  is_site?: number;
}

export type TerritoryRecord = Pick<Territory, "name" | "parent_id" | "user_ids" | "customer_ids">;
