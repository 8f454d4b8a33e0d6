import type { AccessKey } from "@/data/access";
import type { ApplicationCatalogue, CustomerApplication, FeatureGroup } from "@/data/records";
import { offerOf } from "./offer";
import { type Partner, partnerOf, type Viewer } from "./parties";

const group = (group_name: string, key: AccessKey, is_optional = 1, is_selected = 0): FeatureGroup => ({
  group_name,
  is_optional,
  feature_list: [{ feature_key: key, feature_name: group_name, is_optional, is_selected }],
});

const catalogue: ApplicationCatalogue = {
  applications: [
    {
      id: 16,
      name: "Generators",
      plans: [
        { plan_id: 1, plan_name: "Basic", is_preferred: 1 },
        { plan_id: 2, plan_name: "Advance" },
        { plan_id: 17, plan_name: "Enterprise", is_customizable: true },
      ],
      features: {
        feature_groups: [
          group("Dashboard", "AccessData:Dashboard", 0),
          group("Users", "UserManagement:UserManagement", 1, 1),
          group("Panel View", "AccessData:PanelView"),
          group("Real Time", "AccessData:RealtimeView"),
        ],
      },
    },
    { id: 1, name: "Pollution" },
    { id: 4, name: "Energy", plans: [] },
    {
      id: 17,
      name: "Platform",
      features: {
        feature_groups: [
          group("Dashboard", "Dashboard:Dashboard"),
          group("Rental", "ThingsRental:ThingsRental"),
          group("Firmware", "FirmwareManagement:FirmwareManagement"),
        ],
      },
    },
  ],
  templates: [19, 17, 24].map((id) => ({ id, application_id: 16, name: "" })),
};

interface Sample extends Partial<Viewer> {
  partner?: Partial<Partner>;
  types?: number[];
  stored?: CustomerApplication[];
}

/** For tests: the owner's offer to an end customer of its own, unless something else is said. */
export function sampleOffer({ client_id = 1, partner, types = [5], stored, ...flags }: Sample = {}) {
  const plain = { isRentalStore: false, isTestDrive: false, isTerritoryEnabled: false };
  const viewer = {
    client_id,
    side: client_id === 1 ? ("owner" as const) : ("partner" as const),
    ...plain,
    ...flags,
  };
  return offerOf(catalogue, viewer, { ...partnerOf(client_id), ...partner }, types, stored);
}
