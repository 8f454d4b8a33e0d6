import type { UserRecord } from "@/data/records";
import type { Account } from "../accounts";

/** What somebody is in one application. */
export interface Membership {
  application_id: number;
  role_id: number;
  reports_to: number;
  is_active: boolean;
  thing_ids: number[] | "*";
}

/** Somebody of a client. Name, address and number are the account's, where the profile changes them, too. */
export interface DemoUser {
  account: Account;
  /** Beside the account's, which alone signs in. */
  further_numbers: string[];
  designation: string;
  email_verified: boolean;
  mobile_verified: boolean;
  last_login: number;
  memberships: Membership[];
  applications: number[];
  industries: number[] | "*";
  industry_sets: number[] | "*";
  territory_ids: number[] | "*";
  employee_id: string;
  tracking_id: string;
  documents?: UserRecord["documents"];
}

export const membership = (application_id: number, role_id: number): Membership => ({
  application_id,
  role_id,
  reports_to: 0,
  is_active: true,
  thing_ids: "*",
});

export const newUser = (account: Account, given: Partial<DemoUser>): DemoUser => ({
  account,
  further_numbers: [],
  designation: "",
  email_verified: false,
  mobile_verified: false,
  last_login: 0,
  memberships: [],
  applications: [],
  industries: [],
  industry_sets: [],
  territory_ids: [],
  employee_id: "",
  tracking_id: "",
  ...given,
});
