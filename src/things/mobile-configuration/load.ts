import { sortBy } from "es-toolkit";
import { ApplicationCode } from "@/data/access";
import { getDeviceLinkStatus } from "@/data/endpoints/devices";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { loadBasics } from "../editor/load";
import { APPLICATION } from "../editor/parties";

export async function getCustomerData(page: DevicePageProps) {
  const [basics, { applications }] = await Promise.all([
    loadBasics(page),
    replyOf(getApplicationThingCategories(ApplicationCode.platformOwner)),
  ]);
  /** The types of a customer's applications, each with the last one that offers it. */
  function typesOf(customer: number | undefined) {
    const own = listOf(basics.customers.find(({ id }) => id === customer)?.applications ?? [APPLICATION]).map(
      Number,
    );
    const offering = listOf(applications).filter(({ id }) => own.includes(Number(id)));
    const types = basics.categories.flatMap(({ id, name }) => {
      const application = offering
        .filter(({ categories }) => listOf(categories).map(Number).includes(Number(id)))
        .at(-1);
      return application ? { id, name, application: Number(application.id) } : [];
    });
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
