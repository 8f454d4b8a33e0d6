import type { Choice, RoleDetail } from "@/data/records";

/** A user as the form holds it. Its lists keep the ids that the form can't show. */
export interface UserDraft {
  name: string;
  designation: string;
  email: string;
  phone: string;
  employee_id: string;
  tracking_id: string;
  /** One for each application in which the user has a role. */
  entries: RoleDetail[];
  applications: number[];
  industries: Choice;
  industry_sets: Choice;
  territory_ids: Choice;
  things: Choice;
}
