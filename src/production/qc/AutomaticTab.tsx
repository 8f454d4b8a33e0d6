import { useState } from "react";
import LoadingOutlined from "@ant-design/icons/LoadingOutlined";
import { AntAlert } from "@/kit/controls/AntAlert";
import { AntButton } from "@/kit/controls/AntButton";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { type AutomaticRun, awaitsVerdict } from "./automatic-test";
import { QcFooter } from "./frame";
import { ResultMark } from "./marks";
import { endOfModule, ModuleSteps, type Step } from "./ModuleSteps";
import { isVerdict, type PlanModule } from "./plan";

interface Props {
  modules: PlanModule[];
  run: AutomaticRun;
  onStart(): void;
}

function stepOf({ key, name, tests }: PlanModule, { details }: AutomaticRun): Step {
  const results = tests.flatMap((test) => details[key]?.[test.key] ?? []);
  const end = endOfModule(results);
  const underWay = results.length > 0 ? "current" : "waiting";
  const isOver = end === "failed" || results.length === tests.length;
  return { key, name, state: isOver ? end : underWay, canBeShown: true };
}

export function AutomaticTab({ modules, run, onStart }: Props) {
  const [picked, pick] = useState<number>();
  const { link, isStarted, wasCutOff, details, final_status, failure_reason, warning } = run;
  const steps = modules.map((module) => stepOf(module, run));
  const states = steps.map(({ state }) => state);
  // Until the tester picks a module, the view follows the run and stops at a failure.
  const reached = Math.max(0, states.lastIndexOf("done"), states.lastIndexOf("current"));
  const shown = picked ?? (states.includes("failed") ? states.indexOf("failed") : reached);
  const { key, tests } = modules[shown]!;
  const isOpen = link === "ready" && awaitsVerdict(run);
  const start = () => {
    pick(undefined);
    onStart();
  };
  return (
    <>
      {link === "waiting" && <SkeletonRows />}
      {link === "unreachable" && (
        <FailedNotice isLine message="The test service could not be reached. Still trying…" />
      )}
      {isOpen && wasCutOff && (
        <FailedNotice
          isLine
          message="The connection was lost during the test. If no result comes, press Retest."
        />
      )}
      {failure_reason && <AntAlert type="error" showIcon title={failure_reason} />}
      {warning && <AntAlert type="warning" showIcon title={warning} />}
      {link === "ready" && !isStarted && (
        <div className="qc-start">
          <p>Please connect the device and start the test.</p>
          <AntButton type="primary" onClick={start}>
            Start Test
          </AntButton>
        </div>
      )}
      {isStarted && (
        <ModuleSteps steps={steps} shown={shown} onShow={pick}>
          {tests.map((test) => (
            <div key={test.key} className="qc-row">
              <span>{test.name}</span>
              <ResultMark result={details[key]?.[test.key]} />
            </div>
          ))}
        </ModuleSteps>
      )}
      <QcFooter status={isVerdict(final_status) ? final_status : undefined}>
        {isOpen && !wasCutOff && (
          <span className="qc-running">
            <LoadingOutlined aria-hidden /> Testing…
          </span>
        )}
        <AntButton onClick={start}>Retest</AntButton>
      </QcFooter>
    </>
  );
}
