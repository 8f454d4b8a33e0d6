import type { Territory, ThingCategory } from "@/data/records";
import { AntSelect } from "@/kit/controls/AntSelect";
import { asOption, searchByLabel, searchTree } from "@/kit/controls/options";
import { AntTreeSelect } from "@/kit/filters/AntTreeSelect";
import { buildTreeData, type TerritoryChoice } from "../territories";

interface Props {
  data: readonly Territory[];
  thingCategories: readonly ThingCategory[];
  /** Single sites may be chosen, too. */
  withSites?: boolean;
  value: TerritoryChoice;
  changeTerritory(choice: TerritoryChoice): void;
}

export const TerritoryFilter = ({
  data,
  thingCategories,
  withSites = false,
  value,
  changeTerritory,
}: Props) => (
  <div className="site-ds-filter">
    <AntTreeSelect
      default_type
      placeholder="Territory"
      allowClear
      showSearch={searchTree}
      treeDefaultExpandAll
      listHeight={400}
      popupMatchSelectWidth={false}
      treeData={buildTreeData(data, withSites)}
      value={value.territory_id}
      onChange={(territory_id?: number) => changeTerritory({ ...value, territory_id })}
    />
    <AntSelect
      mode="multiple"
      placeholder="Thing Type"
      allowClear
      showSearch={searchByLabel}
      maxTagCount="responsive"
      options={thingCategories.map(asOption)}
      value={value.types}
      onChange={(types: number[]) => changeTerritory({ ...value, types })}
    />
  </div>
);
