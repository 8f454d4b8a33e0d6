import { useState } from "react";
import type { Thing } from "@/data/records";
import { AntCheckbox } from "@/kit/controls/AntCheckbox";
import { QuickOptionsFrame } from "../QuickOptionsFrame";
import type { QuickOptions } from "./quick-options";

interface Props {
  things: readonly Thing[];
  options: QuickOptions;
  onClose(): void;
}

export function RuleQuickOptionsModal({ things, options, onClose }: Props) {
  const [resets, setResets] = useState(false);
  const [activates, setActivates] = useState(false);
  const [progress, setProgress] = useState<{ done: number; all: number }>();
  const apply = (endIfLeft: () => void) => {
    const change = resets ? options.reset : activates ? options.activate : undefined;
    return change?.((done, all) => setProgress(done < all ? { done, all } : undefined), endIfLeft);
  };
  return (
    <QuickOptionsFrame {...{ things, apply, onClose }} nothingChosen="Please select an option">
      <AntCheckbox
        text="Reset to default values for all alert Template for all things"
        checked={resets}
        disabled={progress !== undefined}
        onChange={({ target }) => setResets(target.checked)}
      />
      <AntCheckbox
        text="Make all templates active for all things"
        // A reset goes alone: the box shows that it would be passed over.
        disabled={resets || progress !== undefined}
        checked={activates && !resets}
        onChange={({ target }) => setActivates(target.checked)}
      />
      {progress && (
        <p>
          {progress.done} of {progress.all} things are done. Please keep this page open.
        </p>
      )}
    </QuickOptionsFrame>
  );
}
