import type { Ref } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { FormActions } from "@/kit/forms/FormActions";

interface Props {
  /** Tells the form whether a save is on its way. */
  ref: Ref<Sending>;
  disabled?: boolean;
  save: Job;
  doneText: string;
}

/** Stands below the form of a tab. */
export const SaveButton = ({ ref, disabled, save, doneText }: Props) => (
  <Sending ref={ref}>
    {({ isBusy, send }) => (
      <FormActions>
        <AntButton
          type="primary"
          loading={isBusy}
          disabled={disabled}
          onClick={() => send(save, { doneText })}
        >
          Save
        </AntButton>
      </FormActions>
    )}
  </Sending>
);
