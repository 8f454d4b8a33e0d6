import { AntButton } from "@/kit/controls/AntButton";
import type { Job, Sender } from "@/kit/feedback/Sending";
import { FormActions } from "@/kit/forms/FormActions";

interface Props {
  sender: Sender;
  disabled?: boolean;
  save: Job;
  doneText: string;
}

/** Stands below the form of a tab. */
export const SaveButton = ({ sender, disabled, save, doneText }: Props) => (
  <FormActions>
    <AntButton
      type="primary"
      loading={sender.isBusy}
      disabled={disabled}
      onClick={() => sender.send(save, { doneText })}
    >
      Save
    </AntButton>
  </FormActions>
);
