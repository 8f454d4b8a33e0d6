import { type ReactNode, useId } from "react";
import "./control-group.css";

interface Props {
  label: string;
  /** What is wrong with the choice. */
  problem?: string | false;
  children: ReactNode;
}

/** Several controls under one label; a single one has a `Field` of the kit. */
export function ControlGroup({ label, problem, children }: Props) {
  const id = useId();
  return (
    <fieldset className="control-group" aria-labelledby={id}>
      <span id={id}>{label}</span>
      <div>
        {children}
        <Problem>{problem}</Problem>
      </div>
    </fieldset>
  );
}

export const Problem = ({ children }: { children?: string | false }) =>
  children && (
    <p className="control-group-problem" role="alert">
      {children}
    </p>
  );
