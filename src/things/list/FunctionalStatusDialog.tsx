import { useState } from "react";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import { updateThingFunctionalStatus } from "@/data/endpoints/things";
import { outcomeOf } from "@/data/requests/outcome";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { functionalLabel } from "../shared/functional-status";
import type { ThingListRow } from "./rows";

interface Props {
  row: ThingListRow;
  to: string;
  /** The signed-in client, not the thing's. */
  client_id: number;
  onChanged(): void;
  onClose(): void;
}

export function FunctionalStatusDialog({ row, to, client_id, onChanged, onClose }: Props) {
  const [isBusy, setBusy] = useState(false);
  const changeFunctionalStatus = async () => {
    setBusy(true);
    const of = { client_id, application_id: row.application_id, thing_id: row.id };
    const outcome = await outcomeOf(updateThingFunctionalStatus(of, { functional_status: to }));
    setBusy(false);
    if (!tellOutcome(outcome, "Functional status updated")) return;
    onClose();
    onChanged();
  };
  return (
    <AntPasswordModal
      isVisible
      icon={<SettingOutlined />}
      title="Change Functional Status"
      customBody={
        <p>
          Do you want to change the functional status for <strong>{row.thing_name}</strong> from{" "}
          <strong>{functionalLabel(row.thing.functional_status)}</strong> to{" "}
          <strong>{functionalLabel(to)}</strong> ?
        </p>
      }
      okTitle="Yes"
      cancelTitle="No"
      closeLoading={isBusy}
      onOk={changeFunctionalStatus}
      onCancel={onClose}
      onClose={onClose}
    />
  );
}
