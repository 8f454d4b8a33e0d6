import { difference, xor } from "es-toolkit";
import type { ApplicationCatalogue } from "@/data/records";
import { type ApplicationDraft, resoldIdsOf } from "./applications";
import { defaultPlans, featureGroupsOf } from "./catalogue";
import { featureNamesIn } from "./features";
import { PLATFORM } from "./offer";

const platformOf = (drafts: readonly ApplicationDraft[]) =>
  drafts.find(({ application_id }) => application_id === PLATFORM);

/** What other types change in a partner's rights, in words: the form that changes them shows none of these. */
export function typeChangesOf(
  before: readonly ApplicationDraft[],
  after: readonly ApplicationDraft[],
  { applications }: ApplicationCatalogue,
): string[] {
  const [was, is] = [platformOf(before), platformOf(after)];
  if (!was || !is) return [];
  const catalogued = (id: number) => applications.find((one) => one.id === id);
  const platform = catalogued(PLATFORM);
  const names = (keys: readonly string[]) =>
    featureNamesIn(platform ? featureGroupsOf(platform) : [], keys).join(", ");
  const sold = ({ resold }: ApplicationDraft, id: number) => {
    const plans = catalogued(id)?.plans ?? defaultPlans[id] ?? [];
    const ids = resold[id]?.plan_ids ?? [];
    return ids.map((one) => plans.find(({ plan_id }) => plan_id === one)?.plan_name ?? `#${one}`).join(", ");
  };
  const resold = [...new Set([...resoldIdsOf(was), ...resoldIdsOf(is)])]
    .filter((id) => xor(was.resold[id]?.plan_ids ?? [], is.resold[id]?.plan_ids ?? []).length > 0)
    .map((id) => `Plans to sell of ${catalogued(id)?.name ?? `#${id}`}: ${sold(is, id) || "none"}`);
  const [added, removed] = [
    names(difference(is.features, was.features)),
    names(difference(was.features, is.features)),
  ];
  return [added && `Added features: ${added}`, removed && `Removed features: ${removed}`, ...resold].filter(
    Boolean,
  );
}
