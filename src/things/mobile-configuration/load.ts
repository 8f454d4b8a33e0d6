import { sortBy } from "es-toolkit";
import { ApplicationCode } from "@/data/access";
import { getDeviceLinkStatus } from "@/data/endpoints/devices";
import { outcomeOf } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { loadBasics } from "../editor/load";
import { APPLICATION, checkUserisEndCustomer } from "../editor/parties";
import { loadCatalogue } from "../list/load";
import { thingTypesOf } from "../quick-add/offer";
import { isRentalPartner } from "../shared/owners";

export async function getCustomerData(page: DevicePageProps) {
  const [basics, catalogue] = await Promise.all([
    loadBasics(page),
    loadCatalogue(ApplicationCode.platformOwner),
  ]);
  const offer = { ...catalogue, is_rental: isRentalPartner(page) };
  const usual = checkUserisEndCustomer(page) ? Number(page.application_id) : APPLICATION;
  /** The types that a customer can have, each with its application. */
  function typesOf(customer: number | undefined) {
    const applications = basics.customers.find(({ id }) => id === customer)?.applications ?? [usual];
    const types = thingTypesOf(offer, { applications }).map(({ value, label, application_id }) => ({
      id: value,
      name: label,
      application: application_id,
    }));
    return sortBy(types, [({ name }) => name.toUpperCase()]);
  }
  const partnerOf = (customer: number | undefined) =>
    customer === Number(page.client_id)
      ? page.vendor_id
      : basics.customers.find(({ id }) => id === customer)?.vendor_id;
  return { ...basics, typesOf, partnerOf };
}

export type CustomerData = Awaited<ReturnType<typeof getCustomerData>>;

/** Those that feed another thing already. The mark is a hint only: one that can't be asked for goes without. */
export async function linkedAmong(customer: number, devices: number[]) {
  const outcomes = await Promise.all(
    devices.map((id) => outcomeOf(getDeviceLinkStatus({ client_id: customer, device_id: id }))),
  );
  return devices.filter((_, at) => {
    const outcome = outcomes[at]!;
    return outcome.kind === "done" && outcome.reply.is_linked;
  });
}
