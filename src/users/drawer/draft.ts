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
  /** What stood in these lists before a role gave everything. */
  chosen?: Pick<UserDraft, (typeof offeredLists)[number]>;
  /** The same for the things of an application, by application. */
  chosenThings?: Record<number, Choice | undefined>;
}

export const offeredLists = ["applications", "industries", "territory_ids", "things"] as const;
