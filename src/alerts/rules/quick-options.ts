import { mapAsync } from "es-toolkit";
import { resetAlertRules, updateAlertRulesStatus } from "@/data/endpoints/alerts";
import type { AlertRule, Thing } from "@/data/records";
import type { ClientApplication, ClientThing } from "@/data/requests/endpoint";
import { settled } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { namesText } from "@/kit/feedback/ask-first";
import { ALL_RULES } from "../records/rules";
import { replyToChange } from "../reply-to-change";
import { loadThingRules, partnerOf, type Viewer } from "./scopes";

/** Hears how many of the things that are changed one by one are done. */
type OnProgress = (done: number, all: number) => void;

type Change = (onProgress: OnProgress, endIfLeft: () => void) => Promise<unknown>;

/** What "Quick Options" do to the rules of all things. */
export interface QuickOptions {
  reset: Change;
  activate: Change;
}

const AT_ONCE = { concurrency: 4 };

async function changeEach(
  things: readonly Thing[],
  change: (thing: Thing) => Promise<unknown>,
  onProgress: OnProgress,
  endIfLeft: () => void,
) {
  let done = 0;
  onProgress(done, things.length);
  const changeOne = async (thing: Thing) => {
    endIfLeft();
    const outcome = await settled(change(thing));
    onProgress(++done, things.length);
    return outcome;
  };
  const outcomes = await mapAsync([...things], changeOne, AT_ONCE);
  const failures = outcomes.flatMap((outcome, place) =>
    outcome.kind === "done" ? [] : [{ ...outcome, name: things[place]!.name }],
  );
  if (failures.length === 0) return;
  const unsure = failures.find(({ mayBeDone }) => mayBeDone);
  const names = namesText(failures.map(({ name }) => name));
  throw new RequestFailure(
    "failed",
    `These things ${unsure ? "may not have been" : "were not"} changed: ${names}. ${(unsure ?? failures[0]!).message}`,
    unsure?.mayBeDone,
  );
}

const idsOf = (rules: readonly AlertRule[]) => rules.map(({ id }) => id);

const activate = ({ thing_id, ...of }: ClientThing, ids: number[]) =>
  replyToChange(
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
  const ownerOf = (thing: Thing) => partnerOf(page, thing) ?? of.client_id;
  const isRented = (thing: Thing) => Number(ownerOf(thing)) !== of.client_id;
  const rented = things.filter(isRented);

  async function changeRented(
    thing: Thing,
    idsToChange: (rules: AlertRule[]) => number[],
    change: (thing: ClientThing, rule_ids: number[]) => Promise<unknown>,
    endIfLeft: () => void,
  ) {
    const rule_ids = idsToChange(await loadThingRules(page, of, thing));
    endIfLeft();
    if (rule_ids.length > 0) await change({ ...of, client_id: ownerOf(thing), thing_id: thing.id }, rule_ids);
  }

  return {
    reset: async (onProgress, endIfLeft) => {
      await replyToChange(resetAlertRules({ ...of, thing_id: "all" }, { alert_rules: "all" }));
      const reset = (ids: ClientThing, alert_rules: number[]) =>
        replyToChange(resetAlertRules(ids, { alert_rules }));
      await changeEach(
        rented,
        (thing) => changeRented(thing, idsOf, reset, endIfLeft),
        onProgress,
        endIfLeft,
      );
    },
    activate: async (onProgress, endIfLeft) => {
      await activate({ ...of, thing_id: "all" }, [ALL_RULES]);
      const inactive = (rules: AlertRule[]) => idsOf(rules.filter(({ is_active }) => !is_active));
      await changeEach(
        rented,
        (thing) => changeRented(thing, inactive, activate, endIfLeft),
        onProgress,
        endIfLeft,
      );
    },
  };
}
