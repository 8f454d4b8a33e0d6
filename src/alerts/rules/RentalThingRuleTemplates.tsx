import { rentalCategory } from "../settings/categories";
import type { TabProps } from "../settings/page-props";
import { SettingsFrame } from "../settings/SettingsFrame";
import { RuleTemplateList } from "./RuleTemplateList";
import { categoryScope } from "./scopes";

export const RentalThingRuleTemplates = ({ page, of, choices }: TabProps) => (
  <SettingsFrame page={page} isRental choices={choices}>
    <RuleTemplateList scope={categoryScope(page, of.client_id, rentalCategory.id)} />
  </SettingsFrame>
);
