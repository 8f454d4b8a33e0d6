import type { ReactNode } from "react";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import type { Thing } from "@/data/records";
import { done } from "@/data/requests/outcome";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";

interface Props {
  things: readonly Thing[];
  /** Sends what is chosen; gives nothing while nothing is. */
  apply(endIfLeft: () => void): Promise<unknown> | undefined;
  nothingChosen: string;
  onClose(): void;
  children: ReactNode;
}

/** A dialog that changes all things at once. Mount it to open it; a failure leaves it open. */
export const QuickOptionsFrame = ({ things, apply, nothingChosen, onClose, children }: Props) => (
  <ActionDialog
    icon={<SettingOutlined />}
    title="Quick Options"
    about={things.map(({ name }) => name)}
    okText="Apply"
    doneText="Alert settings updated!"
    noticePlace="toast"
    submit={async (endIfLeft) => {
      const request = apply(endIfLeft);
      return request ? request.then(done) : { kind: "failed", message: nothingChosen };
    }}
    onClose={onClose}
  >
    <div className="alert-quick-options">{children}</div>
  </ActionDialog>
);
