import { type ReactNode, useState } from "react";
import { isDesk, isPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntModal } from "@/kit/controls/AntModal";
import { BottomDrawer } from "@/kit/controls/BottomDrawer";
import { useOpenings } from "./use-openings";
import "./chooser.css";

export interface ChooserShellProps<Draft> {
  isOpen: boolean;
  /** On a phone both come from the bottom. */
  look?: "modal" | "drawer";
  /** "Customize your report" unless said. */
  title?: string;
  /** "Apply" unless said. */
  applyText?: string;
  isBusy?: boolean;
  /** What the page shows. Each opening works on a copy of it. */
  value: Draft;
  isComplete?(draft: Draft): boolean;
  onApply(draft: Draft): void;
  onCancel(): void;
  renderFields(draft: Draft, change: (changes: Partial<Draft>) => void): ReactNode;
}

function WorkingCopy<Draft>({
  value,
  onChange,
  applyText = "Apply",
  isBusy,
  isComplete,
  onApply,
  onCancel,
  renderFields,
}: ChooserShellProps<Draft> & { onChange(): void }) {
  const [draft, setDraft] = useState(value);
  const change = (changes: Partial<Draft>) => {
    setDraft((old) => ({ ...old, ...changes }));
    onChange();
  };
  return (
    <div className="report-chooser">
      {renderFields(draft, change)}
      <div className="report-chooser-buttons">
        <AntButton onClick={() => onCancel()}>Cancel</AntButton>
        <AntButton
          type="primary"
          loading={isBusy}
          disabled={isComplete?.(draft) === false}
          onClick={() => onApply(draft)}
        >
          {applyText}
        </AntButton>
      </div>
    </div>
  );
}

/** What stands behind "Customize". Only "Apply" changes the page. */
export function ChooserShell<Draft>(props: ChooserShellProps<Draft>) {
  const { isOpen, look = "modal", onCancel } = props;
  const [isChanged, setIsChanged] = useState(false);
  if (isChanged && !isOpen) setIsChanged(false);
  const openings = useOpenings(isOpen);
  // An open one keeps its frame: another one would lose what was chosen when a phone is turned.
  const [isOnPhone, setIsOnPhone] = useState(isPhone);
  if (!isOpen && isOnPhone !== isPhone()) setIsOnPhone(isPhone());
  const frame = {
    visible: isOpen,
    title: props.title ?? (isDesk() ? "Customize your report" : "Customize"),
    destroyOnClose: true,
    // A slip of the finger must not throw away a long choice.
    maskClosable: look === "drawer",
    keyboard: !isChanged,
    children: <WorkingCopy key={openings} {...props} onChange={() => setIsChanged(true)} />,
  };
  if (isOnPhone) {
    const isKept = isChanged && !frame.maskClosable;
    return <BottomDrawer {...frame} height="auto" isKept={isKept} onClose={onCancel} />;
  }
  if (look === "drawer")
    return <AntDrawer {...frame} width={476} closable={false} onClose={() => onCancel()} />;
  return <AntModal {...frame} width={640} closable={false} footer={null} onCancel={() => onCancel()} />;
}
