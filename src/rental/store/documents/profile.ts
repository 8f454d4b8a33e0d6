import { getUserProfile, updateUserProfile } from "@/data/endpoints/session";
import {
  changedDocuments,
  type IdentityPictures,
  REJECTED,
  type UploadedSides,
} from "@/data/identity-documents";
import type { UserProfile } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { readToSave } from "@/data/save-over";
import { getStorageItem } from "@/data/storage";

export const loadProfile = (): Promise<UserProfile> => replyOf(getUserProfile());

/** The hub does without the licence's back. */
export function documentStatus({ aadhar, driving_licence, aadhar_verified, dl_verified }: UserProfile) {
  if (!aadhar?.front || !aadhar.back || !driving_licence?.front) return "missing";
  return aadhar_verified === REJECTED || dl_verified === REJECTED ? "rejected" : "present";
}

/**
 * A save replaces both sides of a document, so the other side is read from the platform just
 * before. Gives the pictures that the profile holds afterwards; nothing is saved, and none are given, once
 * somebody else has signed in.
 */
export async function saveSides(uploaded: UploadedSides): Promise<IdentityPictures | undefined> {
  const rider = getStorageItem("User-Id");
  const { aadhar, driving_licence } = await readToSave(loadProfile());
  if (getStorageItem("User-Id") !== rider) return undefined;
  const changed = changedDocuments({ aadhar, driving_licence }, uploaded);
  await replyOf(updateUserProfile(changed));
  return { aadhar, driving_licence, ...changed };
}
