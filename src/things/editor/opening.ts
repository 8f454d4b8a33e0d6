import { viewerOf } from "@/data/access";
import { onlyOf } from "@/data/only";
import { remember } from "@/data/remember";
import type { DevicePageProps } from "@/devices";
import { getDeviceGpsStatus } from "../shared/form-options";
import { isRentalPartner } from "../shared/owners";
import { SystemSource } from "../systems/SystemSource";
import { sensorTemplateOf, withFields, withSensorSystem } from "./draft/changes";
import { asFirst, draftOf, type FetchedTemplate, type ThingDraft } from "./draft/draft";
import { type Basics, type Choices, ChoicesSource, findDevice, loadBasics, partnersOf } from "./load";
import {
  APPLICATION,
  checkUserisEndCustomer,
  customerOfAddress,
  isRentalCustomer,
  partiesOf,
} from "./parties";

/** The details of system templates and protocols, each asked for once while the page is open. */
export class TemplateDetails {
  private readonly sourceFor = remember(
    (client_id: number, category: number) =>
      new SystemSource({ client_id, application_id: APPLICATION }, category),
  );

  sourceOf(page: DevicePageProps, draft: ThingDraft) {
    const { detailsOwner, category = 0 } = partiesOf(page, draft);
    return this.sourceFor(detailsOwner, category);
  }

  /** Rejects when one of them can't be had. */
  fetch(page: DevicePageProps, draft: ThingDraft, ids: readonly string[]): Promise<FetchedTemplate[]> {
    const source = this.sourceOf(page, draft);
    return Promise.all(ids.map(async (id) => (id === "custom" ? { id } : source.template(id))));
  }
}

/** With the customer come the partner, and whether the thing is for rent. */
export function withCustomer(
  page: DevicePageProps,
  basics: Basics,
  draft: ThingDraft,
  customerName: number,
): ThingDraft {
  const customer = basics.customers.find(({ id }) => id === customerName);
  if (!customer) return draft;
  const is_rental = isRentalCustomer(customer);
  const lessor = viewerOf(page).side === "owner" ? customerName : Number(page.client_id);
  const usual = customer.vendor_id || onlyOf(partnersOf(basics))?.id;
  return withFields({ ...draft, is_rental }, { customerName, vendorName: is_rental ? lessor : usual });
}

function newDraft(page: DevicePageProps, basics: Basics): ThingDraft {
  const { customers } = basics;
  const own = checkUserisEndCustomer(page) || isRentalPartner(page) ? Number(page.client_id) : undefined;
  const named = customerOfAddress(page);
  const wanted = named ? [named] : [Number(page.customer_id), own, onlyOf(customers)?.id];
  const id = wanted.find((one) => customers.some((customer) => customer.id === one));
  return id ? withCustomer(page, basics, draftOf(), id) : draftOf();
}

/** Without system templates there is nothing to configure quickly. */
export const withPossibleMode = (draft: ThingDraft, { systemTemplates }: Choices): ThingDraft =>
  systemTemplates?.length === 0 && draft.mode === "quick" ? { ...draft, mode: "advanced" } : draft;

export interface Opening {
  basics: Basics;
  choices: Choices;
  source: ChoicesSource;
  draft: ThingDraft;
  templates: TemplateDetails;
}

/** All that the editor begins with. */
export async function openEditor(page: DevicePageProps): Promise<Opening> {
  const basics = await loadBasics(page);
  const { thing, categories, customers } = basics;
  const templates = new TemplateDetails();
  let draft = thing
    ? draftOf(
        thing,
        categories.find(({ id }) => id === Number(thing.category)),
      )
    : newDraft(page, basics);
  if (thing && !thing.vendor_id) {
    draft = withFields(draft, {
      vendorName: customers.find(({ id }) => id === thing.customer_id)?.vendor_id,
    });
  }
  const source = new ChoicesSource();
  const choices = await source.load(page, partiesOf(page, draft));
  const device = findDevice(choices, draft.device);
  draft = {
    ...withPossibleMode(draft, choices),
    is_gps_available: Boolean(device) && getDeviceGpsStatus(device),
  };

  const sensor = sensorTemplateOf(draft, choices.systemTemplates);
  // Without its template the sensor keeps being named, and nothing is lost.
  const [fetched] = sensor ? await templates.fetch(page, draft, [String(sensor.id)]).catch(() => []) : [];
  draft = fetched ? withSensorSystem(draft, fetched) : draft;
  return { basics, choices, source, templates, draft: thing ? asFirst(draft) : draft };
}
