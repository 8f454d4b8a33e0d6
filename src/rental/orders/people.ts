import { ApplicationCode, RoleType } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getClientUsersList } from "@/data/endpoints/users";
import { listOf } from "@/data/lenient";
import { fullNameOf, isActiveIn, type RentalOrder } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import type { Vendor } from "./rules";

/** Texts by the id of a customer, or by the contact id of a user. */
export type ById = Readonly<Record<number, string | undefined>>;

export interface Customers {
  /** A label is the name, with the number where there is one. */
  customerOptions: readonly { value: number; label: string; isActive: boolean }[];
  customerMobileMap: ById;
}

export interface Staff {
  allUsersList: ById;
  salesExecutiveList: ById;
  /** Those of them who can still sign in. */
  assignableList: ById;
}

export type People = Customers & Staff;

export const nobody: People = {
  customerOptions: [],
  customerMobileMap: {},
  allUsersList: {},
  salesExecutiveList: {},
  assignableList: {},
};

export async function getCustomersList({ vendor_id }: Vendor): Promise<Customers> {
  const customers = listOf((await replyOf(getClientCustomersList(vendor_id))).customers);
  return {
    customerOptions: customers.map(({ id, name, mobile_no, status }) => ({
      value: Number(id),
      label: mobile_no ? `${name} (${mobile_no})` : name,
      isActive: status === "active",
    })),
    customerMobileMap: Object.fromEntries(customers.map(({ id, mobile_no }) => [id, mobile_no])),
  };
}

/** Only test drives name the vendor's own people. */
export async function getSalesExecutiveList({ vendor_id, isTestDrive }: Vendor): Promise<Staff> {
  const reply =
    isTestDrive &&
    (await replyOf(
      getClientUsersList({ client_id: vendor_id, application_id: ApplicationCode.iotPlatform }),
    ));
  const users = reply ? listOf(reply.user_details) : [];
  const namesOf = (some: typeof users) =>
    Object.fromEntries(some.map((user) => [user.contact_id, fullNameOf(user)]));
  const representatives = users.filter(
    ({ role_details }) => role_details?.[0]?.role_type === RoleType.salesRepresentative,
  );
  return {
    allUsersList: namesOf(users),
    salesExecutiveList: namesOf(representatives),
    assignableList: namesOf(representatives.filter((user) => isActiveIn(user, ApplicationCode.iotPlatform))),
  };
}

/** Who has no name here, or none yet, still is somebody: "-" would say that the order is free. */
export const assigneeText = ({ assigned_to }: RentalOrder, names: ById) =>
  assigned_to ? (names[assigned_to] ?? `#${assigned_to}`) : "-";

export const optionsOf = (names: ById) =>
  Object.entries(names).map(([id, label = ""]) => ({ value: Number(id), label }));
