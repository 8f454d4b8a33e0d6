import { useState } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { BottomDrawer } from "@/kit/controls/BottomDrawer";
import type { HubChoice, HubSetting } from "./choice";
import { HubFilters } from "./HubFilters";

interface DraftProps {
  choice: HubChoice;
  setting: HubSetting;
  onApply(choice: HubChoice): void;
}

/** Filters that are only tried out: the page changes with "Apply filters". */
function DraftFilters({ choice, setting, onApply }: DraftProps) {
  const [draft, setDraft] = useState(choice);
  return (
    <>
      <HubFilters choice={draft} setting={setting} onChange={setDraft} />
      <AntButton type="primary" size="large" block onClick={() => onApply(draft)}>
        Apply filters
      </AntButton>
    </>
  );
}

interface Props extends DraftProps {
  isOpen: boolean;
  onClose(): void;
}

export const FilterDrawer = ({ isOpen, onClose, ...draft }: Props) => (
  <BottomDrawer
    visible={isOpen}
    title="Filters"
    className="hub-filter-drawer"
    height={476}
    destroyOnClose
    onClose={onClose}
  >
    <DraftFilters {...draft} />
  </BottomDrawer>
);
