import { ApplicationCode } from "@/data/access";
import {
  getApplicationThingCategories,
  getClientCustomersList,
  getDevicesByAssignment,
} from "@/data/endpoints";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";

export interface Named {
  id: number;
  name: string;
}

export const namedDevice = ({
  id,
  qr_code,
  name,
}: {
  id: number;
  qr_code?: string;
  name?: unknown;
}): Named => ({
  id: Number(id),
  name: qr_code || String(name ?? "") || String(id),
});

export const loadStock = async (holder: number | string) =>
  listOf((await replyOf(getDevicesByAssignment("unassigned", holder))).devices).map(namedDevice);

/** The client's applications, and the thing types of each. */
export async function loadOffer(client_id: number) {
  const [own, all] = await Promise.all([
    replyOf(getClientCustomersList(client_id)),
    replyOf(getApplicationThingCategories(ApplicationCode.platformOwner)),
  ]);
  const categories = listOf(all.things_categories);
  const described = (id: unknown) => listOf(all.applications).find((one) => Number(one.id) === Number(id));
  return {
    categories,
    applications: listOf(own.applications)
      .flatMap(({ id }) => described(id) ?? [])
      .filter(({ id }) => Number(id) !== ApplicationCode.iotPlatform),
    nameOf: (application: unknown) => described(application)?.name ?? "",
    typesOf: (application: unknown) =>
      listOf(described(application)?.categories).flatMap(
        (type) => categories.find(({ id }) => Number(id) === Number(type)) ?? [],
      ),
  };
}

export type Offer = Awaited<ReturnType<typeof loadOffer>>;
