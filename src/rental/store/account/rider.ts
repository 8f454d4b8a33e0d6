import { getCustomerInfo } from "@/data/endpoints/customers";
import { readQuery } from "@/data/page-paths";
import type { UserProfile } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { loadProfile } from "../documents/profile";

export const addressKeys = ["area", "city", "state", "pin_code"] as const;
export type Address = Record<(typeof addressKeys)[number], string>;

export interface Rider {
  profile: UserProfile;
  name: string;
  address: Address;
}

/** The address is kept in the rider's own customer record. */
export async function getProfileDetails(client_id: number): Promise<Rider> {
  const [profile, { address_corp: stored }] = await Promise.all([
    loadProfile(),
    replyOf(getCustomerInfo(client_id)),
  ]);
  return {
    profile,
    name: `${profile.FirstName ?? ""} ${profile.LastName ?? ""}`.trim(),
    address: {
      area: stored?.address ?? "",
      city: stored?.city ?? "",
      state: stored?.state ?? "",
      pin_code: String(stored?.pin_code || ""),
    },
  };
}

/** A field that was emptied keeps what is stored; nothing when that leaves no change. */
export function addressToSave(stored: Address, edited: Address): Address | undefined {
  const address = { ...stored };
  for (const key of addressKeys) address[key] = edited[key].trim() || stored[key];
  return addressKeys.some((key) => address[key] !== stored[key]) ? address : undefined;
}

export const ACCOUNT = "/store/account";

/** Where an edit ends. A link may name another page of the store, and nothing else. */
export function goBackUrlOf(search: string) {
  const named = readQuery(search)["goBackUrl"] ?? "";
  return /^\/store(?:\/[\w-]+)+$/.test(named) ? named : ACCOUNT;
}
