import { CustomerSpecificIds } from "@/data/access";
import { addThings, getSerialNoLinkStatus } from "@/data/endpoints/things";
import type { ThingRecord } from "@/data/records";
import { done, type Outcome, outcomeOf } from "@/data/requests/outcome";
import { type DeviceId, NOT_SENT } from "@/data/socket";
import { DeviceLink, type DevicePageProps } from "@/devices";
import { askFirst } from "@/kit/feedback/ask-first";
import { notifyUser } from "@/kit/feedback/notify-user";
import { deviceIdsOf } from "../shared/configurations";
import { chosenFromStock, StockAssignments } from "../shared/owners";
import { type Edit, saveThing } from "../shared/save-thing";
import type { ThingDraft } from "./draft/draft";
import { nameOf } from "./draft/record";
import type { Basics, Choices } from "./load";
import { type Parties, routeIdsOf } from "./parties";

/** A thing as a form has it, and what else the form knows. */
interface FormThing extends Pick<Edit, "edited" | "untouched"> {
  page: DevicePageProps;
  draft: ThingDraft;
  parties: Parties;
  choices: Choices;
  basics: Basics;
}

/**
 * Asks whether a second thing with the same serial number is meant, and tells whether it did. A check that fails holds
 * nobody up.
 */
export async function asksAboutSerialNo(
  { draft, parties, edited }: FormThing,
  question: { title: string; content: string; onOk(): void },
  endIfLeft: () => void,
): Promise<boolean> {
  const { engine_sl_no: engine_serial_no, genset_sl_no: genset_serial_no } = edited.thing_details ?? {};
  if (draft.stored || !(engine_serial_no || genset_serial_no)) return false;
  const ids = { client_id: parties.holder, application_id: parties.application };
  const outcome = await outcomeOf(getSerialNoLinkStatus(ids, { engine_serial_no, genset_serial_no }));
  endIfLeft();
  const isKnown = outcome.kind === "done" && Boolean(outcome.reply.is_linked);
  if (isKnown) askFirst({ ...question, about: nameOf(draft), okText: "Add", cancelText: "Close" });
  return isKnown;
}

/** Saves the thing of a form: its devices change hands before, and have to take what was saved afterwards. */
export class ThingSaver {
  private readonly assignments = new StockAssignments();
  private link?: DeviceLink;
  private saving: Promise<unknown> = Promise.resolve();

  open() {
    this.link = new DeviceLink({ handshake: "none" });
  }

  /** The line to the devices stays open until the save is over: who goes back meanwhile has saved all the same. */
  keepFor(save: Promise<unknown>) {
    this.saving = save;
  }

  close() {
    const { link } = this;
    void this.saving.finally(() => link?.close());
  }

  /** Gives the record as it is stored then. */
  async send(
    { page, draft, parties, choices: { unassigned = [] }, basics, edited, untouched }: FormThing,
    endIfLeft: () => void,
  ): Promise<Outcome<ThingRecord>> {
    const { stored: read, fields } = draft;
    const { holder, application, assigner } = parties;
    const devices = deviceIdsOf(edited);
    const assignment = {
      device_ids: chosenFromStock(unassigned, devices, read),
      customer_id: holder,
      customer_name: basics.customers.find(({ id }) => id === holder)?.name,
      application_id: application,
      device_vendor_id: fields.vendorName,
      convert_device_to_things: Number(page.client_id) === CustomerSpecificIds.plainDevicesClient,
    };
    const sent = await this.assignments.before<ThingRecord>(assigner, assignment, endIfLeft, async () => {
      if (read) {
        const { customer_id, thing_id } = routeIdsOf(page);
        const ids = { client_id: customer_id, application_id: application, thing_id };
        return saveThing(ids, { read, edited, untouched }, endIfLeft);
      }
      const added = addThings({ client_id: holder, application_id: application }, { things: [edited] });
      const outcome = await outcomeOf(added);
      return outcome.kind === "done" ? done(edited) : outcome;
    });
    if (sent.kind === "done" || !sent.mayBeDone || devices.length === 0) return sent;
    // Who finds it saved has to know that the device still waits for it.
    return { ...sent, message: `${sent.message} The device was not synced.` };
  }

  /** Has the devices take what was saved. */
  syncSettings(devices: readonly DeviceId[]) {
    const areSent = devices.every((device_id) => this.link?.send("sync_settings_to_device", { device_id }));
    if (!areSent) notifyUser("warning", `Saved, but the device was not synced. ${NOT_SENT}`);
  }
}
