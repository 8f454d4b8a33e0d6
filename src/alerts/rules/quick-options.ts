import { mapAsync } from "es-toolkit";
import { resetAlertRules, updateAlertRulesStatus } from "@/data/endpoints/alerts";
import type { AlertRule, Thing } from "@/data/records";
import type { ClientApplication, ClientThing } from "@/data/requests/endpoint";
import { replyOf, settled } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { ALL_RULES } from "../records/rules";
import { loadThingRules, partnerOf, type Viewer } from "./scopes";

/** Hears how many of the rented things are done. */
type OnProgress = (done: number, all: number) => void;

/** What "Quick Options" do to the rules of all things. */
export interface QuickOptions {
  reset(onProgress: OnProgress): Promise<unknown>;
  activate(onProgress: OnProgress): Promise<unknown>;
}

const idsOf = (rules: readonly AlertRule[]) => rules.map(({ id }) => id);

const activate = ({ thing_id, ...of }: ClientThing, ids: number[]) =>
  replyOf(
    updateAlertRulesStatus(
      { ...of, entity: "things", entity_id: thing_id },
      { alert_rules: ids.map((id) => ({ id, is_active: true })) },
    ),
  );

/**
 * One request changes all things of a client, so it never names another client than the one in view:
 * a partner's are all its customers' things. What is rented from a partner is changed one by one.
 */
export function quickOptionsFor(page: Viewer, of: ClientApplication, things: readonly Thing[]): QuickOptions {
  const rented = things.flatMap((thing) => {
    const client_id = partnerOf(page, thing);
    const isApart = client_id !== undefined && Number(client_id) !== of.client_id;
    return isApart ? [{ thing, ids: { ...of, client_id, thing_id: thing.id } }] : [];
  });
  async function changeRented(
    idsToChange: (rules: AlertRule[]) => number[],
    change: (thing: ClientThing, rule_ids: number[]) => Promise<unknown>,
    onProgress: OnProgress,
  ) {
    let done = 0;
    onProgress(done, rented.length);
    const changeOne = async ({ thing, ids }: (typeof rented)[number]) => {
      const rule_ids = idsToChange(await loadThingRules(page, of, thing));
      if (rule_ids.length > 0) await change(ids, rule_ids);
    };
    const outcomes = await mapAsync(
      rented,
      async (one) => {
        const outcome = await settled(changeOne(one));
        onProgress(++done, rented.length);
        return outcome;
      },
      { concurrency: 4 },
    );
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
    reset: async (onProgress) => {
      await replyOf(resetAlertRules({ ...of, thing_id: "all" }, { alert_rules: "all" }));
      await changeRented(
        idsOf,
        (thing, alert_rules) => replyOf(resetAlertRules(thing, { alert_rules })),
        onProgress,
      );
    },
    activate: async (onProgress) => {
      await activate({ ...of, thing_id: "all" }, [ALL_RULES]);
      await changeRented((rules) => idsOf(rules.filter(({ is_active }) => !is_active)), activate, onProgress);
    },
  };
}
