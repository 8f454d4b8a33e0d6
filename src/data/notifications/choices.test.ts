import { expect, test } from "vitest";
import type { Customer } from "@/data/records";
import { applicationChoices, customerChoices, firstPartner, partnerChoices } from "./choices";
import { eventViewerOf } from "./requests";

const partner = (id: number, name: string, application: number): Customer => ({
  id,
  name,
  is_vendor: 1,
  access_applications: [application],
});
const customer = (id: number, name: string, vendor_id: number, application: number): Customer => ({
  id,
  name,
  vendor_id,
  applications: [application],
  access_applications: [application],
});
const customers = [
  partner(1, "The owner", 16),
  partner(1200, "Power", 16),
  partner(1100, "Hire", 16),
  partner(1300, "Air", 6),
  customer(3002, "Mills", 1100, 16),
  customer(3001, "Dairy", 1200, 16),
  customer(3003, "City", 1300, 6),
];
const namesOf = (choices: { label: string }[]) => choices.map(({ label }) => label);

test("events are shown of an application, of a partner in it, and of one of that partner's customers", () => {
  const applications = [17, 16, 6].map((id) => ({ id, name: `Application ${id}` }));
  expect(namesOf(applicationChoices({ applications }))).toEqual(["Application 16", "Application 6"]);
  expect(namesOf(partnerChoices(customers, 16))).toEqual(["Hire", "Power"]);
  expect(namesOf(customerChoices(customers, 16))).toEqual(["Dairy", "Mills"]);
  expect(namesOf(customerChoices(customers, 16, 1100))).toEqual(["Mills"]);
  expect(firstPartner(eventViewerOf(1, 12), customers, 16)).toBe(1200);
  expect(firstPartner(eventViewerOf(1100, 17), customers, 16)).toBeUndefined();
});
