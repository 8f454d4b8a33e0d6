import { asOption } from "@/kit/controls/options";
import { ALL_ASSETS, resoldIdsOf, withAssetTypes, withResold, withResoldPlan } from "../applications";
import { onlyRental } from "../customer-types";
import { AskedSelect } from "../fields/controls";
import { loadAssetTypes } from "../load";
import { endApplicationsOf, GENERATORS } from "../offer";
import { ApplicationPicker, ApplicationTabs, NothingChosen, type TabProps } from "./parts";
import { PlanCards } from "./PlanCards";

const PICKER = "Select applications for partners to sell";

function AssetTypes({ draft, offer, onChange }: TabProps) {
  const ids = draft.resold[GENERATORS]?.thing_category_ids ?? [];
  const ask = async () => [
    { value: ALL_ASSETS, label: "All Assets" },
    ...(await loadAssetTypes())
      .filter(({ is_available_for_rent }) => is_available_for_rent || !onlyRental(offer.types))
      .map(asOption),
  ];
  return (
    <AskedSelect<(number | typeof ALL_ASSETS)[]>
      label="Select Asset Types"
      subject="asset types"
      mode="multiple"
      allowClear={ids.length > 0}
      placeholder="All Assets"
      ask={ask}
      value={ids.length > 0 ? ids : [ALL_ASSETS]}
      onChange={(picked) => onChange(withAssetTypes(draft, picked))}
    />
  );
}

/** What a partner may sell. */
export function ResoldPlans(props: TabProps) {
  const { draft, offer, onChange } = props;
  const rentsOnly = onlyRental(offer.types);
  const chosen = resoldIdsOf(draft);
  const resold = endApplicationsOf(offer).filter(({ id }) => chosen.includes(id));
  const tabs = resold.map(({ id, name, plans }) => ({
    id,
    name,
    body: (
      <div className="plan-parts">
        <PlanCards
          plans={plans.filter(({ is_customizable }) => !is_customizable)}
          types={offer.types}
          picked={draft.resold[id]?.plan_ids ?? []}
          note={rentsOnly ? undefined : "(One or more plans can be selected for a single application)"}
          onPick={(plan_id) => onChange(withResoldPlan(draft, offer, id, plan_id))}
        />
        {id === GENERATORS && offer.viewer.side === "owner" && (
          <AssetTypes key={String(rentsOnly)} {...props} />
        )}
      </div>
    ),
  }));
  return (
    <div>
      {!rentsOnly && (
        <ApplicationPicker
          label={`${PICKER} *:`}
          placeholder="Select application(s)"
          offer={offer}
          chosen={chosen}
          onChange={(ids) => onChange(withResold(draft, offer, ids))}
        />
      )}
      {tabs.length === 0 && (
        <NothingChosen>
          Please select one or more applications from <strong>"{PICKER}"</strong> to select plan & their
          templates !
        </NothingChosen>
      )}
      <ApplicationTabs tabs={tabs} />
    </div>
  );
}
