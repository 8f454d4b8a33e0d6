import { union } from "es-toolkit";
import type { AccessKey } from "@/data/access";
import type { FeatureGroup } from "@/data/records";

/** What a customizable plan for generators starts with. */
export const dgDefaultEnterpriseFeatures: AccessKey[] = [
  "AccessData:Dashboard",
  "AccessData:DetailedView",
  "AccessData:PanelView",
  "AccessData:RealtimeView",
  "Reports:Customized",
  "ThingManagement:ThingManagement",
  "AlertManagement:AlertManagement",
  "UserManagement:UserManagement",
  "RemoteControl:RemoteControl",
  "RemoteLock:RemoteLock",
];

/** What a new partner starts with. */
export const iotPlatformEnterpriseFeatures: AccessKey[] = [
  "Dashboard:Dashboard",
  "IndustryManagement:IndustryManagement",
  "UserManagement:UserManagement",
  "DeviceManagement:DeviceManagement",
  "ThingManagement:ThingManagement",
  "AlertManagement:AlertManagement",
  "ThingsRental:ThingsRental",
  "InventoryManagement:InventoryManagement",
  "UserManagement:Territory",
  "AccessThingData:AccessThingData",
  "ServiceManagement:ServiceManagement",
];

export const vendor1140Features: AccessKey[] = [
  "AccessData:Dashboard",
  "AccessData:DetailedView",
  "AccessData:RealtimeView",
  "Reports:Customized",
  "ThingManagement:ThingManagement",
  "UserManagement:UserManagement",
];

export type Feature = FeatureGroup["feature_list"][number];

export interface FeatureTreeNode {
  title: string;
  key: string;
  disabled: boolean;
  children?: FeatureTreeNode[];
}

export const featureKeysOf = (groups: readonly FeatureGroup[], isWanted = (_: Feature) => true) =>
  groups.flatMap(({ feature_list }) => feature_list.filter(isWanted).map(({ feature_key }) => feature_key));

const isFixed = (feature: Feature, group: FeatureGroup) => !feature.is_optional || !group.is_optional;

/** A stored customer may lack what a new one always gets: that can be given, but not taken. */
export const heldIn = (stored: readonly string[]) => (feature: Feature, group: FeatureGroup) => {
  const isAllOfFixed = group.feature_list.length === 1 && !group.is_optional;
  return (!feature.is_optional || isAllOfFixed) && stored.includes(feature.feature_key);
};

/** A group of one feature is a leaf. The key of any other group is no feature's. */
export const featureTreeOf = (groups: readonly FeatureGroup[], isLocked = isFixed): FeatureTreeNode[] =>
  groups.flatMap((group): FeatureTreeNode | FeatureTreeNode[] => {
    const children = group.feature_list.map((feature) => ({
      title: feature.feature_name,
      key: feature.feature_key,
      disabled: isLocked(feature, group),
    }));
    const title = group.group_name;
    if (children.length < 2) return children.map((leaf) => ({ ...leaf, title }));
    return {
      title,
      key: `isGroupTitle:${title}`,
      disabled: children.every((leaf) => leaf.disabled),
      children,
    };
  });

/** As the tree calls them, in its order. */
export const featureNamesIn = (groups: readonly FeatureGroup[], keys: readonly string[]) =>
  featureTreeOf(groups)
    .flatMap((node) => [node, ...(node.children ?? [])])
    .filter(({ key }) => keys.includes(key))
    .map(({ title }) => title);

/** A list after a control has reported its ticks: what the control doesn't offer stays, and so does the order. */
export const withTicks = <Key>(list: readonly Key[], offered: readonly Key[], ticked: readonly unknown[]) =>
  union(
    list.filter((key) => !offered.includes(key) || ticked.includes(key)),
    offered.filter((key) => ticked.includes(key)),
  );
