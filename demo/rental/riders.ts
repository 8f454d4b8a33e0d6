import { CustomerSpecificIds } from "@/data/access";
import { APPROVED, identityDocuments, type IdentityPictures } from "@/data/identity-documents";
import type { DocumentsReview, OrderDocuments, RentalOrder, SignUpAddress } from "@/data/records";
import { type Account, accounts } from "../accounts";
import { addCustomer, customerOf } from "../customers";
import { enrol, peopleOf, userOf } from "../users";

/** Somebody's identity documents and what the hub has decided; changed in place. */
export function documentsOf(user_id: number): DocumentsReview {
  const user = userOf(user_id);
  const documents = (user ? (user.documents ??= {}) : {}) as DocumentsReview & OrderDocuments;
  // The hub adds a new customer's documents with its decision inside.
  for (const { key, review } of identityDocuments) documents[review] ??= documents[key]?.verified;
  return documents;
}

/** A document is replaced whole, and has to be looked at again. */
export function savePictures(user_id: number, pictures: IdentityPictures) {
  const stored = documentsOf(user_id);
  for (const { key, review } of identityDocuments) {
    if (pictures[key]) Object.assign(stored, { [key]: pictures[key], [review]: 0 });
  }
}

export function saveReview(user_id: number, given: DocumentsReview) {
  savePictures(user_id, given);
  const stored = documentsOf(user_id);
  for (const { review } of identityDocuments) stored[review] = given[review] ?? stored[review];
  stored.document_remarks = given.document_remarks ?? stored.document_remarks;
}

/** A rider's address is that of the rider's own customer record. */
export function saveAddress(client_id: number, { area, city, state, pin_code }: SignUpAddress) {
  Object.assign(customerOf(client_id)!, { address_corp: { address: area, city, state, pin_code } });
}

type Person = Pick<Account, "name" | "email" | "mobile_no">;

function enrolRider(client_id: number, person: Person): Account {
  const account = {
    ...person,
    id: client_id * 1000 + 1,
    client_id,
    role_type: 1,
    shows: "",
    hasPassword: false,
  };
  enrol(account);
  return account;
}

/** Each rider is a customer of the store. */
export function signUpRider(person: Person): Account {
  const vendor_id = CustomerSpecificIds.storeVendor;
  const customer = addCustomer({ name: person.name, vendor_id, features: ["ThingsRental:ThingsRental"] });
  Object.assign(customer, { mobile_no: person.mobile_no });
  return enrolRider(customer.id, person);
}

/** The people of a store's customer with their documents, as an order tells of them. */
export const userListOf = (customer_id: number): RentalOrder["user_list"] =>
  peopleOf(customer_id)
    .slice(0, 1)
    .map(({ account: { id } }) => {
      const { aadhar, driving_licence, aadhar_verified, dl_verified, document_remarks } = documentsOf(id);
      return {
        id,
        documents: {
          aadhar: { ...aadhar, verified: aadhar_verified ?? 0 },
          driving_licence: { ...driving_licence, verified: dl_verified ?? 0 },
          document_remarks,
        },
      };
    });

const specimen = (name: string) => ({
  front: `/media/documents/${name}-front.svg`,
  back: `/media/documents/${name}-back.svg`,
});

for (const [client_id, decision] of [
  [3081, APPROVED],
  [3082, 0],
  [3083, APPROVED],
] as const) {
  const { name, mobile_no = `+91900000${client_id}` } = customerOf(client_id)!;
  const { id } = enrolRider(client_id, { name, email: "", mobile_no });
  const pictures = { aadhar: specimen("identity"), driving_licence: specimen("licence") };
  saveReview(id, { ...pictures, aadhar_verified: decision, dl_verified: decision });
}

saveAddress(accounts.find(({ hasPassword }) => !hasPassword)!.client_id, {
  area: "12 Orchard Lane, Aundh",
  city: "Pune",
  state: "Maharashtra",
  pin_code: "411007",
});
