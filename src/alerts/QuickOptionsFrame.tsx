import { type ReactNode, useState } from "react";
import { settled } from "@/data/requests/outcome";
import { CommonModal } from "@/kit/dialogs/CommonModal";
import { notifyUser } from "@/kit/feedback/notify-user";

interface Props {
  /** Sends what is chosen; gives nothing while nothing is. */
  apply(): Promise<unknown> | undefined;
  nothingChosen: string;
  onClose(): void;
  children: ReactNode;
}

/** A dialog that changes all things at once. Mount it to open it; a failure leaves it open. */
export function QuickOptionsFrame({ apply, nothingChosen, onClose, children }: Props) {
  const [isBusy, setBusy] = useState(false);
  const onOk = async () => {
    const request = apply();
    if (!request) return notifyUser("error", nothingChosen, "toast");
    setBusy(true);
    const outcome = await settled(request);
    setBusy(false);
    if (outcome.kind === "done") onClose();
    else notifyUser("error", outcome.message, "toast");
  };
  return (
    <CommonModal
      isVisible
      modalTitle="Quick Options"
      mask={{ closable: false }}
      keyboard={false}
      customBody={<div className="alert-quick-options">{children}</div>}
      cancelTitle="Cancel"
      okTitle="Apply"
      closeLoading={isBusy}
      onCancel={onClose}
      onOk={() => void onOk()}
    />
  );
}
