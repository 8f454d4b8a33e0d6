import type { ReactNode } from "react";
import CheckOutlined from "@ant-design/icons/CheckOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import type { QcTestResult } from "@/data/records";
import { hasPassed, isJudged } from "./plan";

export interface Step {
  key: string;
  name: string;
  state: "done" | "failed" | "current" | "waiting";
  canBeShown: boolean;
}

/** Of a module that is over. */
export const endOfModule = (results: QcTestResult[]): Step["state"] =>
  results.filter(isJudged).every(hasPassed) ? "done" : "failed";

interface Props {
  steps: Step[];
  shown: number;
  onShow(position: number): void;
  /** The rows of the shown module. */
  children: ReactNode;
}

const signs = { done: <CheckOutlined aria-label="Done" />, failed: <CloseOutlined aria-label="Failed" /> };

/** The modules of a test beside the rows of one of them. */
export const ModuleSteps = ({ steps, shown, onShow, children }: Props) => (
  <div className="qc-modules">
    <ol className="qc-steps">
      {steps.map(({ key, name, state, canBeShown }, position) => (
        <li key={key}>
          <button
            type="button"
            className={`is-${state}`}
            aria-current={position === shown ? "step" : undefined}
            disabled={!canBeShown}
            onClick={() => onShow(position)}
          >
            <span className="qc-step-sign">
              {state === "done" || state === "failed" ? signs[state] : position + 1}
            </span>
            {name}
          </button>
        </li>
      ))}
    </ol>
    <section className="qc-rows">
      <h3>{steps[shown]?.name}</h3>
      {children}
    </section>
  </div>
);
