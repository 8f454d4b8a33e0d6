import { ApplicationCode } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getDevicesByAssignment } from "@/data/endpoints/devices";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { Named } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { deviceName } from "../shared/owners";

export const namedDevice = (device: Parameters<typeof deviceName>[0]): Named => ({
  id: Number(device.id),
  name: deviceName(device),
});

export const loadStock = async (holder: number | string) =>
  listOf((await replyOf(getDevicesByAssignment(holder, { assignment: "unassigned" }))).devices).map(
    namedDevice,
  );

/** The thing types of each application. */
export async function loadTypes() {
  const all = await replyOf(getApplicationThingCategories(ApplicationCode.platformOwner));
  const categories = listOf(all.things_categories);
  const described = (id: unknown) => listOf(all.applications).find((one) => Number(one.id) === Number(id));
  return {
    categories,
    described,
    nameOf: (application: unknown) => described(application)?.name ?? "",
    typesOf: (application: unknown) =>
      listOf(described(application)?.categories).flatMap(
        (type) => categories.find(({ id }) => Number(id) === Number(type)) ?? [],
      ),
  };
}

/** The same, with the client's applications. */
export async function loadOffer(client_id: number) {
  const [own, types] = await Promise.all([replyOf(getClientCustomersList(client_id)), loadTypes()]);
  return {
    ...types,
    applications: listOf(own.applications)
      .flatMap(({ id }) => types.described(id) ?? [])
      .filter(({ id }) => Number(id) !== ApplicationCode.iotPlatform),
  };
}

export type TypeOffer = Awaited<ReturnType<typeof loadTypes>>;
export type Offer = Awaited<ReturnType<typeof loadOffer>>;
