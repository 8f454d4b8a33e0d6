import { useState } from "react";
import type { ClientApplication } from "@/data/requests/endpoint";
import { AntCheckbox } from "@/kit/controls/AntCheckbox";
import { QuickOptionsFrame } from "../QuickOptionsFrame";
import { alertRuleServices } from "../services";

export function RuleQuickOptionsModal({ of, onClose }: { of: ClientApplication; onClose(): void }) {
  const [resets, setResets] = useState(false);
  const [activates, setActivates] = useState(false);
  const apply = () => {
    if (resets) return alertRuleServices.resetAllThingRules(of);
    return activates ? alertRuleServices.activateAllThingRules(of) : undefined;
  };
  return (
    <QuickOptionsFrame apply={apply} nothingChosen="Please select an option" onClose={onClose}>
      <AntCheckbox
        text="Reset to default values for all alert Template for all things"
        checked={resets}
        onChange={({ target }) => setResets(target.checked)}
      />
      <AntCheckbox
        text="Make all templates active for all things"
        // A reset goes alone: the box shows that it would be passed over.
        disabled={resets}
        checked={activates && !resets}
        onChange={({ target }) => setActivates(target.checked)}
      />
    </QuickOptionsFrame>
  );
}
