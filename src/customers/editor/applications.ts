import { difference, intersection, mapValues, omit, union, uniq, xor } from "es-toolkit";
import type { AccessKey } from "@/data/access";
import { onlyOf } from "@/data/only";
import type {
  ApplicationAssignment,
  CustomerApplication,
  CustomerInfo,
  ResoldApplication,
} from "@/data/records";
import { ADVANCE_PLAN } from "./catalogue";
import { isEndCustomer, isRental, onlyRental } from "./customer-types";
import {
  dgDefaultEnterpriseFeatures,
  featureKeysOf,
  iotPlatformEnterpriseFeatures,
  withTicks,
} from "./features";
import {
  endApplicationsOf,
  GENERATORS,
  isCustomizable,
  type Offer,
  type OfferedApplication,
  offeredOf,
  PLATFORM,
  showsMaxUsers,
  storedOf,
} from "./offer";
import { isDirect } from "./parties";

interface ResoldDraft extends ResoldApplication {
  /** Unticked: it keeps its plans and asset types, and isn't sent. */
  isOff?: true;
}

/** One application of the customer, as it is being chosen. */
export interface ApplicationDraft {
  application_id: number;
  /** 0 until one is picked. */
  plan_id?: number;
  template_id?: number;
  max_users?: number | null;
  /** The ticks of its tree. They count for a partner and for a customizable plan. */
  features: AccessKey[];
  media: string[];
  /** A partner's: what it may sell, by application. */
  resold: Record<string, ResoldDraft>;
}

const USUAL_LIMIT = 10;

const asStored = (entry: CustomerApplication): ApplicationDraft => ({
  application_id: entry.application_id,
  plan_id: entry.plan_id,
  template_id: entry.template_id,
  max_users: entry.max_users,
  features: entry.features_list ?? [],
  media: entry.alert_delivery_media ?? [],
  resold: {},
});

export function storedApplicationsOf(info: CustomerInfo): ApplicationDraft[] {
  const assets = info.allowed_thing_categories;
  return (info.application_details ?? []).map((entry) => {
    const resold = entry.application_id === PLATFORM ? { ...entry.applications } : {};
    if (resold[GENERATORS] && Array.isArray(assets)) {
      resold[GENERATORS] = { thing_category_ids: assets, ...resold[GENERATORS] };
    }
    return { ...asStored(entry), resold };
  });
}

function firstPlanOf({ id, plans }: OfferedApplication, offer: Offer): number {
  if (id === PLATFORM) return 0;
  const isAdvanced = !offer.stored && offer.viewer.side === "owner" && id === GENERATORS;
  if (isAdvanced && plans.some(({ plan_id }) => plan_id === ADVANCE_PLAN)) return ADVANCE_PLAN;
  const candidates = plans.length === 1 ? plans : plans.filter(({ is_preferred }) => is_preferred === 1);
  return candidates[candidates.length - 1]?.plan_id ?? 0;
}

const enterpriseFeaturesOf = ({ id, groups }: OfferedApplication) =>
  id === GENERATORS ? intersection(dgDefaultEnterpriseFeatures, featureKeysOf(groups)) : [];

/** A group of one feature is drawn as one tick, which the group's own flags set too. */
const loneFeaturesOf = ({ groups }: OfferedApplication) =>
  featureKeysOf(
    groups.filter(
      (group) => group.feature_list.length === 1 && (!group.is_optional || group.is_selected === 1),
    ),
  );

/** The others are add-ons, which the owner ticks. No page offers these later, so that they are named at once. */
const freeMedia = ["email", "mobile_app"];

/** The people of a new customer are alerted as the partner's are. */
const alertMediaOf = ({ partner, stored }: Offer) =>
  !stored && partner.alert_media.length > 0 ? partner.alert_media : freeMedia;

export const newApplication = (application: OfferedApplication, offer: Offer): ApplicationDraft => ({
  application_id: application.id,
  plan_id: firstPlanOf(application, offer),
  template_id: application.template_id,
  max_users: offer.stored || showsMaxUsers(offer) ? USUAL_LIMIT : null,
  features: uniq([
    ...application.preselected,
    ...loneFeaturesOf(application),
    ...enterpriseFeaturesOf(application),
  ]),
  media: alertMediaOf(offer),
  resold: {},
});

const resoldOf = (offer: Offer, id: number, plan_ids: number[] = []): ResoldApplication => ({
  plan_ids,
  template_ids: [offeredOf(offer, id)?.template_id ?? 0],
});

/** What a new customer has before anybody chooses. */
export function startingApplications(offer: Offer): ApplicationDraft[] {
  const { viewer, partner, types, applications } = offer;
  const [platform, generators] = [offeredOf(offer, PLATFORM), offeredOf(offer, GENERATORS)];
  if (types.length > 0 && !isEndCustomer(types) && platform) {
    const sells = generators && (viewer.side === "owner" || onlyRental(types));
    const resold: ApplicationDraft["resold"] = sells
      ? { [GENERATORS]: resoldOf(offer, GENERATORS, [ADVANCE_PLAN]) }
      : {};
    return [{ ...newApplication(platform, offer), resold }];
  }
  if (isEndCustomer(types) && isDirect(partner) && generators) return [newApplication(generators, offer)];
  const only = onlyOf(applications);
  return only ? [newApplication(only, offer)] : [];
}

/**
 * What a partner has stored, under other types than its `former` ones: it gets what such a partner starts with, but
 * for what was unticked, and loses only what the former types were offered and the new ones aren't.
 */
export function withOtherTypes(
  stored: ApplicationDraft[],
  { former, offer }: Record<"former" | "offer", Offer>,
): ApplicationDraft[] {
  const { types } = offer;
  const platform = offeredOf(offer, PLATFORM);
  if (!platform || isEndCustomer(types) || xor(types, former.types).length === 0) return stored;
  const had = storedOf(former, PLATFORM)?.features_list ?? [];
  const automatic = featureKeysOf(
    platform.groups,
    ({ feature_key, is_optional }) => !is_optional || iotPlatformEnterpriseFeatures.includes(feature_key),
  );
  const lost = difference(
    featureKeysOf(offeredOf(former, PLATFORM)?.groups ?? []),
    featureKeysOf(platform.groups),
  );
  const startsRenting = isRental(types) && (onlyRental(types) || !isRental(former.types));
  return stored.map((draft) => {
    if (draft.application_id !== PLATFORM) return draft;
    const sold = omit(draft.resold[GENERATORS] ?? {}, ["isOff"]);
    const rented = { ...resoldOf(offer, GENERATORS), ...sold, plan_ids: [ADVANCE_PLAN] };
    return {
      ...draft,
      features: union(difference(draft.features, lost), difference(automatic, had)),
      resold: startsRenting ? { [GENERATORS]: rented } : draft.resold,
    };
  });
}

const newAmong = (ticked: readonly number[], offer: Offer, known: readonly number[]) =>
  endApplicationsOf(offer).filter(({ id }) => ticked.includes(id) && !known.includes(id));

const isOfferedTo = (offer: Offer, id: number) => endApplicationsOf(offer).some((one) => one.id === id);

/** One that was taken out comes back as it is stored, but for its limit; only a new one gets defaults. */
function addedApplication(application: OfferedApplication, offer: Offer): ApplicationDraft {
  const stored = storedOf(offer, application.id);
  return stored ? { ...asStored(stored), max_users: USUAL_LIMIT } : newApplication(application, offer);
}

/** An end customer's applications after a choice. */
export function withApplications(
  drafts: readonly ApplicationDraft[],
  offer: Offer,
  ticked: readonly number[],
): ApplicationDraft[] {
  const kept = drafts.filter(
    ({ application_id: id }) => ticked.includes(id) || !(id === PLATFORM || isOfferedTo(offer, id)),
  );
  const known = kept.map(({ application_id }) => application_id);
  const added = newAmong(ticked, offer, known).map((application) => addedApplication(application, offer));
  return [...kept, ...added];
}

/** Laid over what a colleague has changed, one that was taken out leaves its id without a value. */
export const resoldIdsOf = ({ resold }: ApplicationDraft) =>
  Object.keys(resold)
    .map(Number)
    .filter((id) => resold[id] && !resold[id].isOff);

export function withResold(
  draft: ApplicationDraft,
  offer: Offer,
  ticked: readonly number[],
): ApplicationDraft {
  const known = Object.keys(draft.resold).map(Number);
  const added = newAmong(ticked, offer, known).map(({ id }) => [id, resoldOf(offer, id)] as const);
  const resold = mapValues(draft.resold, (one, key): ResoldDraft => {
    const id = Number(key);
    if (!isOfferedTo(offer, id)) return one;
    return ticked.includes(id) ? omit(one, ["isOff"]) : { ...one, isOff: true };
  });
  return { ...draft, resold: { ...resold, ...Object.fromEntries(added) } };
}

const withResoldChange = (draft: ApplicationDraft, id: number, change: ResoldDraft): ApplicationDraft => ({
  ...draft,
  resold: { ...draft.resold, [id]: { ...draft.resold[id], ...change } },
});

/** A partner sells any number of plans; one that only rents has its plan for good. */
export const withResoldPlan = (draft: ApplicationDraft, offer: Offer, id: number, plan_id: number) =>
  withResoldChange(draft, id, {
    plan_ids: (onlyRental(offer.types) ? union : xor)(draft.resold[id]?.plan_ids ?? [], [plan_id]),
  });

export const ALL_ASSETS = "*";

/** "All" and single types push each other out, whichever was picked last. None stand for all. */
export function withAssetTypes(draft: ApplicationDraft, picked: readonly (number | typeof ALL_ASSETS)[]) {
  const takesAll = picked[picked.length - 1] === ALL_ASSETS;
  const thing_category_ids = takesAll ? [] : picked.filter((id) => id !== ALL_ASSETS);
  return withResoldChange(draft, GENERATORS, { thing_category_ids });
}

/** The owner moves a stored customer's generators between a standard plan and a customizable one. */
function crossesKinds(offer: Offer, id: number, plan_id?: number) {
  const before = storedOf(offer, id)?.plan_id;
  if (offer.viewer.side !== "owner" || id !== GENERATORS || !before) return false;
  return isCustomizable(offer, id, before) !== isCustomizable(offer, id, plan_id);
}

export function withPlan(draft: ApplicationDraft, offer: Offer, plan_id: number): ApplicationDraft {
  const id = draft.application_id;
  if (plan_id === draft.plan_id) return draft;
  const widens = crossesKinds(offer, id, plan_id) && isCustomizable(offer, id, plan_id);
  const added = widens ? enterpriseFeaturesOf(offeredOf(offer, id)!) : [];
  return { ...draft, plan_id, features: union(draft.features, added) };
}

/** Ticks count only where they can be seen: a standard plan has its features whatever was ticked meanwhile. */
function grantedFeatures({ application_id: id, plan_id, features }: ApplicationDraft, offer: Offer) {
  const [application, stored] = [offeredOf(offer, id), storedOf(offer, id)];
  if (!application || id === PLATFORM || isCustomizable(offer, id, plan_id)) return features;
  if (!stored) return application.preselected;
  const before = stored.features_list ?? [];
  if (!crossesKinds(offer, id, plan_id)) return before;
  return withTicks(
    before,
    application.known,
    featureKeysOf(application.groups, ({ is_optional }) => !is_optional),
  );
}

const sentResold = (draft: ResoldDraft): ResoldApplication =>
  omit(draft, draft.thing_category_ids?.length ? ["isOff"] : ["isOff", "thing_category_ids"]);

/** A partner has its own application and no other. */
export function sentOf(drafts: readonly ApplicationDraft[]) {
  const platform = drafts.find(({ application_id }) => application_id === PLATFORM);
  return platform ? [platform] : drafts;
}

export function assignmentsOf(drafts: readonly ApplicationDraft[], offer: Offer): ApplicationAssignment[] {
  return sentOf(drafts).map((draft) => ({
    max_users: draft.max_users ?? null,
    application_id: draft.application_id,
    feature_list: grantedFeatures(draft, offer),
    template_id: draft.template_id,
    plan_id: draft.application_id === PLATFORM ? 0 : draft.plan_id,
    ...(draft.application_id === PLATFORM
      ? {
          applications: Object.fromEntries(
            resoldIdsOf(draft).map((id) => [id, sentResold(draft.resold[id]!)]),
          ),
        }
      : offer.stored && { applications: [] }),
    alert_delivery_media: draft.media,
  }));
}
