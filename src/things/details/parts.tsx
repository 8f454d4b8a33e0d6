import { type ReactNode, useState } from "react";
import { Tag } from "antd";
import { ThingCategoryId as Category, type ThingDevice } from "@/data/records";
import { formatTime } from "@/data/time";
import { AntTabs } from "@/kit/controls/AntTabs";
import { SearchInput } from "@/kit/controls/SearchInput";
import { DataPushBadges } from "../shared/DataPushBadges";
import { getThingParams, machineInfoItems } from "./items";
import type { Details } from "./load";

export const dayText = (at?: number) => (Number(at) > 0 ? formatTime(at, "DD MMM YYYY") : "NA");

export const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div>
    <dt>{label}</dt>
    <dd>{children}</dd>
  </div>
);

export const DevicesFact = ({ devices }: { devices: readonly ThingDevice[] }) => (
  <Fact label="Devices">
    <span className="thing-tags">
      {devices.length === 0 && "-"}
      {devices.map(({ id, qr_code, online_status }) => (
        <Tag key={id} className={online_status === 1 ? "thing-online" : undefined}>
          {qr_code}
        </Tag>
      ))}
    </span>
  </Fact>
);

const pushing: number[] = [
  1,
  Category.cemsStation,
  Category.aaqmsStation,
  Category.eqmsStation,
  Category.ipCamera,
];

export const DataPushFact = ({ record }: Pick<Details, "record">) =>
  pushing.includes(Number(record.category)) && (
    <Fact label="Data Push Status">
      <DataPushBadges thing={record} />
    </Fact>
  );

export const ThingPicture = ({ record }: Pick<Details, "record">) => (
  <img
    className="thing-details-picture"
    src={record.thing_details_icon || record.thing_category_icon || "images/icons/thing-category/default.svg"}
    alt="Thing Icon"
  />
);

export function MachineInfo({ details: { record, form } }: { details: Details }) {
  const items = machineInfoItems(record.thing_details, form);
  if (items.length === 0) return <p className="thing-details-none">No machine information</p>;
  return (
    <dl className="thing-facts">
      {items.map(({ field, label, value }) => (
        <Fact key={field} label={label}>
          {value}
        </Fact>
      ))}
    </dl>
  );
}

export function ParameterTabs({ details: { record, category } }: { details: Details }) {
  const [search, setSearch] = useState("");
  const { general, fault, derived } = getThingParams(record, category);
  const tab = (key: string, label: string, names: string[]) => {
    const found = names.filter((name) => name.toLowerCase().includes(search.toLowerCase()));
    const children = (
      <>
        <SearchInput variant="normal" placeholder="Search parameters" value={search} onSearch={setSearch} />
        {found.length === 0 && <p className="thing-details-none">No parameters</p>}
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
