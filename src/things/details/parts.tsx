import { useState } from "react";
import { ThingCategoryId as Category, type ThingDevice } from "@/data/records";
import { matches } from "@/data/searching";
import { AntTabs } from "@/kit/controls/AntTabs";
import { SearchInput } from "@/kit/controls/SearchInput";
import { type Fact, Facts } from "@/kit/text/Facts";
import { StateTag } from "@/kit/text/StateTag";
import { DataPushBadges } from "../shared/DataPushBadges";
import { checkPollutionApplication } from "../shared/systems";
import { getThingParams, machineInfoItems } from "./items";
import type { Details } from "./load";

export const devicesFact = (devices: readonly ThingDevice[]): Fact => [
  "Devices",
  <span key="devices" className="thing-tags">
    {devices.length === 0 && "-"}
    {devices.map(({ id, qr_code, online_status }) => (
      <StateTag key={id} mayBeCut tone={online_status === 1 ? "good" : "neutral"}>
        {qr_code}
      </StateTag>
    ))}
  </span>,
];

const isPushing = (category: number) => checkPollutionApplication(category) || category === Category.ipCamera;

export const dataPushFact = (record: Details["record"]): Fact | false =>
  isPushing(Number(record.category)) && ["Data Push Status", <DataPushBadges key="push" thing={record} />];

export const ThingPicture = ({ record }: Pick<Details, "record">) => (
  <img
    className="thing-details-picture"
    src={record.thing_details_icon || record.thing_category_icon || "images/icons/thing-category/default.svg"}
    alt="Thing Icon"
  />
);

/** Where something is missing, the page says so above. */
const NoneOf = ({ what, isKnown }: { what: string; isKnown: boolean }) => (
  <p className="thing-details-none">{isKnown ? `No ${what}` : "-"}</p>
);

export function MachineInfo({ details: { record, form, failure } }: { details: Details }) {
  const items = machineInfoItems(record.thing_details, form);
  if (items.length === 0) return <NoneOf what="machine information" isKnown={Boolean(form) || !failure} />;
  return <Facts facts={items.map(({ label, value }) => [label, value])} />;
}

export function ParameterTabs({ details: { record, category, categoryData } }: { details: Details }) {
  const [search, setSearch] = useState("");
  const { general, fault, derived } = getThingParams(record, category);
  const tab = (key: string, label: string, names: string[]) => {
    const found = names.filter((name) => matches(name, search));
    const children = (
      <>
        <SearchInput variant="normal" placeholder="Search parameters" value={search} onSearch={setSearch} />
        {found.length === 0 && <NoneOf what="parameters" isKnown={Boolean(categoryData)} />}
        <ul className="thing-details-parameters">
          {[...found.entries()].map(([place, name]) => (
            <li key={place}>{name}</li>
          ))}
        </ul>
      </>
    );
    return { key, label, children };
  };
  const tabs = [tab("1", "General", general), tab("2", "Fault", fault)];
  if (derived.length > 0) tabs.push(tab("3", "Calculated", derived));
  return <AntTabs items={tabs} onChange={() => setSearch("")} />;
}
