import type { Ref } from "react";
import { BackArrow } from "./BackArrow";
import { Spinner } from "./Spinner";

interface Props {
  id: string;
  label: string;
  className: string;
  isBusy?: boolean;
  button?: Ref<HTMLButtonElement>;
  onBack(): void;
}

/** The way back stays open while the platform thinks. */
export function SubmitRow({ id, label, className, isBusy, button, onBack }: Props) {
  return (
    <div id={id} className="sign-in-row">
      <BackArrow onClick={onBack} />
      {isBusy ? (
        <Spinner label="Signing in" />
      ) : (
        <button type="submit" ref={button} className={className}>
          {label}
        </button>
      )}
    </div>
  );
}
