import { mapAsync } from "es-toolkit";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { settled } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { alertRuleServices as services } from "../services";
import { loadThingRules, partnerOf, type Viewer } from "./scopes";

/** What "Quick Options" do to the rules of all things. */
export interface QuickOptions {
  reset(): Promise<unknown>;
  activate(): Promise<unknown>;
}

/**
 * One request changes all things of a client, so it never names another client than the one in view:
 * a partner's are all its customers' things. What is rented from a partner is changed one by one.
 */
export function quickOptionsFor(page: Viewer, of: ClientApplication, things: readonly Thing[]): QuickOptions {
  const rented = things.flatMap((thing) => {
    const client_id = partnerOf(page, thing);
    const isApart = client_id !== undefined && Number(client_id) !== of.client_id;
    return isApart ? [{ thing, owner: { ...of, client_id } }] : [];
  });
  async function changeRented(
    change: (owner: ClientApplication, thing_id: number, ids: number[]) => unknown,
  ) {
    const changeOne = async ({ thing, owner }: (typeof rented)[number]) => {
      const ids = (await loadThingRules(page, of, thing)).map(({ id }) => id);
      if (ids.length > 0) await change(owner, thing.id, ids);
    };
    const outcomes = await mapAsync(rented, (one) => settled(changeOne(one)), { concurrency: 4 });
    const failures = outcomes.flatMap((outcome, place) =>
      outcome.kind === "done" ? [] : [{ ...outcome, name: rented[place]!.thing.name }],
    );
    if (failures.length === 0) return;
    const names = failures.slice(0, 3).map(({ name }) => name);
    const more = failures.length > 3 ? ` and ${failures.length - 3} more` : "";
    throw new RequestFailure(
      "failed",
      `These rented things were not changed: ${names.join(", ")}${more}. ${failures[0]!.message}`,
    );
  }
  return {
    reset: async () => {
      await services.resetAllThingRules(of);
      await changeRented(services.resetThingRules);
    },
    activate: async () => {
      await services.activateAllThingRules(of);
      await changeRented((owner, thing_id, ids) =>
        services.setThingRulesStatus(
          owner,
          thing_id,
          ids.map((id) => ({ id, is_active: true })),
        ),
      );
    },
  };
}
