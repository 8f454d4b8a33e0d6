import { groupBy, sortBy, uniqBy } from "es-toolkit";
import { ApplicationCode, CustomerSpecificIds, RoleType, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getClientUsersList } from "@/data/endpoints/users";
import { listOf } from "@/data/lenient";
import { fullNameOf, isActiveIn, type UserDetail } from "@/data/records";
import { type Failure, type Outcome, replyIn, replyOf, settled } from "@/data/requests/outcome";
import { withNumbers } from "@/kit/controls/options";
import type { Entry, EntryGroup } from "../settings/Choice";
import type { AlertPageProps, TabProps } from "../settings/page-props";

export interface UserOption extends Entry {
  isAdministrator: boolean;
}

export interface OfferedUsers {
  /** Each once, in the order of the select. */
  users: UserOption[];
  entries: UserOption[] | EntryGroup[];
  /** Of a list beside the customer's own. */
  failure?: Failure;
}

type Viewer = Pick<AlertPageProps, "application_id" | "client_id" | "vendor_id">;

const OWNER = CustomerSpecificIds.platformOwnerClient;
const isNearOwner = (page: Viewer) => viewerOf(page).side === "owner" || Number(page.vendor_id) === OWNER;

async function usersOf(
  client_id: number,
  application_id: number | "all",
  keeps: (user: UserDetail) => unknown,
) {
  const { user_details } = await replyOf(getClientUsersList({ client_id, application_id }));
  const options = listOf(user_details)
    .filter(keeps)
    .map((user) => ({
      id: user.contact_id,
      name: fullNameOf(user),
      isAdministrator: Number(user.role_details?.[0]?.role_type) === RoleType.administrator,
    }));
  return sortBy(options, ["name"]);
}

/** Each user once, in the first of the groups that have him. Namesakes get numbers: the closed select names no group. */
function inGroups(groups: [title: string, users: UserOption[]][]): OfferedUsers {
  const members = groups.flatMap(([title, users]) => users.map((user) => ({ ...user, title })));
  const users = withNumbers(uniqBy(members, ({ id }) => id));
  const entries = Object.entries(groupBy(users, ({ title }) => title));
  return { users, entries: entries.map(([title, listed]) => ({ title, entries: listed })) };
}

async function partnerOf(customer_id: number) {
  const { customers } = await replyOf(getClientCustomersList("all"));
  return customers?.find(({ id }) => id === customer_id)?.vendor_id;
}

const listIn = (outcome: Outcome<UserOption[]>) => replyIn(outcome) ?? [];

/** Who can be told of a customer's things: its own people and, where staff look, those who serve it. */
export async function loadUsers(
  page: Viewer,
  of: TabProps["of"],
  isOfPartner: boolean,
): Promise<OfferedUsers> {
  const isManaging = viewerOf(page).side !== "customer";
  const seesAll = isManaging && !isOfPartner && isNearOwner(page);
  const partner = seesAll ? partnerOf(of.client_id) : undefined;
  const usesApplication = ({ applications }: UserDetail) => applications?.includes(of.application_id);

  const getVendorUsers = async () => {
    if (!seesAll && viewerOf(page).side !== "partner") return [];
    const client_id = (viewerOf(page).side === "owner" && (await partner)) || page.client_id;
    return usersOf(client_id, ApplicationCode.iotPlatform, usesApplication);
  };
  const getKelvraxUsers = async () => {
    if (!seesAll) return [];
    const served = (await partner) ?? 0;
    const serves = ({ industries }: UserDetail) =>
      industries === "*" || industries?.some((id) => id === served || id === "*");
    return usersOf(OWNER, ApplicationCode.platformOwner, (user) => usesApplication(user) && serves(user));
  };
  const [own, vendor, owner] = await Promise.all([
    usersOf(of.client_id, isManaging ? "all" : page.application_id, ({ role_details }) =>
      role_details?.some(({ application_id }) => Number(application_id) === of.application_id),
    ),
    settled(getVendorUsers()),
    settled(getKelvraxUsers()),
  ]);

  // A list that this user may not see is just not offered.
  const failure = [vendor, owner].find((outcome): outcome is Failure => outcome.kind === "failed");
  if (isNearOwner(page)) {
    return {
      ...inGroups([
        ["Vendor Users", listIn(vendor)],
        ["Customer Users", own],
        ["Our Users", listIn(owner)],
      ]),
      failure,
    };
  }
  if (viewerOf(page).side === "partner")
    return {
      ...inGroups([
        ["Customer Users", own],
        ["Our Users", listIn(vendor)],
      ]),
      failure,
    };
  const users = withNumbers(own);
  return { users, entries: users };
}

/** The partner's own people who are active in the application. */
export async function loadRentalUsers(page: Viewer): Promise<OfferedUsers> {
  const own = await usersOf(page.client_id, ApplicationCode.iotPlatform, (user) =>
    isActiveIn(user, page.application_id),
  );
  const users = withNumbers(own);
  return isNearOwner(page) ? inGroups([["Vendor Users", own]]) : { users, entries: users };
}
