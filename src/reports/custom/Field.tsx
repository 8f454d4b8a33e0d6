import { type ReactNode, useId } from "react";

interface Props {
  label: string;
  /** What is wrong with the choice. */
  problem?: string | false;
  children: ReactNode;
}

/** A line of the form: its label stands above the controls on a phone, else beside them. */
export function Field({ label, problem, children }: Props) {
  const id = useId();
  return (
    <fieldset className="custom-report-field" aria-labelledby={id}>
      <span id={id} className="custom-report-label">
        {label}
      </span>
      <div className="custom-report-controls">
        {children}
        <Problem>{problem}</Problem>
      </div>
    </fieldset>
  );
}

export const Problem = ({ children }: { children?: string | false }) =>
  children && (
    <p className="custom-report-problem" role="alert">
      {children}
    </p>
  );
