import { isEmailAddress } from "@/data/checks";
import { withPlus } from "@/data/contacts";
import { APPROVED, changedDocuments, type UploadedSides } from "@/data/identity-documents";
import type { UserRecord } from "@/data/records";
import { type ApplicationDraft, resoldIdsOf } from "../editor/applications";
import { PLATFORM } from "../editor/offer";
import type { Viewer } from "../editor/parties";

/** The customer's first user. Left empty, none is added. */
export interface Administrator {
  name: string;
  email: string;
  mobile_no: string;
  documents: UploadedSides;
}

export const noAdministrator: Administrator = { name: "", email: "", mobile_no: "", documents: {} };

/** Shorter ones are a country's code at most. */
export const isNumberGiven = (number = "") => number.length >= 3;

export const isEntered = ({ name, email, mobile_no, documents }: Administrator) =>
  Boolean(name.trim() || email.trim()) || isNumberGiven(mobile_no) || Object.keys(documents).length > 0;

export function administratorProblems(user: Administrator, { isRentalStore }: Viewer) {
  const problems: Partial<Record<"name" | "email" | "mobile_no", string>> = {};
  if (!isEntered(user)) return problems;
  const email = user.email.trim();
  const hasNumber = isNumberGiven(user.mobile_no);
  if (!user.name.trim()) problems.name = "Please enter the user's name";
  if (email && !isEmailAddress(email)) problems.email = "Please enter a valid email";
  if (isRentalStore && !hasNumber) problems.mobile_no = "Please enter the user's mobile number";
  else if (!email && !hasNumber) problems.email = "Please enter the user's email or number";
  return problems;
}

/** An end customer's administrator sees all its things, a partner's all its customers. */
export function userRecordOf(
  user: Administrator,
  applications: readonly ApplicationDraft[],
  role_id: number,
): UserRecord {
  const platform = applications.find(({ application_id }) => application_id === PLATFORM);
  const ids = applications.map(({ application_id }) => application_id);
  const documents = Object.entries(changedDocuments({}, user.documents)).map(
    ([key, sides]) => [key, { ...sides, verified: APPROVED }] as const,
  );
  return {
    contact_id: null,
    first_name: user.name.trim(),
    last_name: "",
    email: user.email.trim(),
    mobile_no: withPlus(user.mobile_no),
    designation: "",
    application_details: [{ application_id: ids[0], role_id, reports_to: 0 }],
    applications: platform ? [PLATFORM, ...resoldIdsOf(platform)] : ids,
    industries: platform ? "*" : [],
    industry_sets: [],
    things: platform ? [] : "*",
    territory_ids: platform ? "*" : [],
    ...(documents.length > 0 && { documents: Object.fromEntries(documents) }),
  };
}
