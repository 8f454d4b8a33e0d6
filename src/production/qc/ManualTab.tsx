import { useId, useRef } from "react";
import { listOf } from "@/data/lenient";
import type { QcTest, QcTestResult } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { NumberInput } from "@/kit/controls/NumberInput";
import { Input, Radio } from "@/kit/controls/plain";
import { plainNumber } from "@/kit/controls/typed-number";
import { QcFooter, Turns } from "./frame";
import {
  canSubmit,
  isEditable,
  type ManualTest,
  reachOf,
  shownModule,
  withoutValue,
  withValue,
} from "./manual-test";
import { ResultMark } from "./marks";
import { endOfModule, ModuleSteps, type Step } from "./ModuleSteps";

interface RowProps {
  test: QcTest;
  result?: QcTestResult;
  disabled: boolean;
  onChange(value: string): void;
  onRefused(): void;
}

function TestRow({ test, result, disabled, onChange, onRefused }: RowProps) {
  const id = useId();
  const hadResult = useRef(false);
  const { name, result_type, result_options, result_unit } = test;
  const control = { "aria-labelledby": id, value: String(result?.value ?? ""), disabled };
  return (
    <div className="qc-row with-control">
      <span id={id}>{name}</span>
      <div>
        {result_type === "single" && (
          <Radio.Group
            {...control}
            name={id}
            options={listOf(result_options).map(String)}
            onChange={(event) => onChange(event.target.value as string)}
          />
        )}
        {result_type === "custom:float" && (
          <NumberInput
            {...control}
            placeholder="Enter value"
            suffix={result_unit}
            onChange={onChange}
            onFocus={() => (hadResult.current = result !== undefined)}
            onBlur={({ target: { value } }) => {
              if (!hadResult.current && value.trim() && plainNumber(value) === undefined) onRefused();
            }}
          />
        )}
        {result_type === "custom:text" && (
          <Input
            {...control}
            placeholder="Enter value"
            suffix={result_unit}
            onChange={(event) => onChange(event.target.value)}
          />
        )}
      </div>
      <ResultMark result={result} />
    </div>
  );
}

function stepsOf(manual: ManualTest, isBusy: boolean): Step[] {
  const { modules, complete, test_results, verdict } = manual;
  const reach = reachOf(manual);
  return modules.map(({ key, name, tests }, position) => {
    const results = tests.flatMap((test) => test_results[key]?.[test.key] ?? []);
    const isOver = complete.includes(key) || (verdict !== undefined && results.length > 0);
    const state = isOver ? endOfModule(results) : position === reach ? "current" : "waiting";
    return { key, name, state, canBeShown: position <= reach && !isBusy };
  });
}

interface Props {
  manual: ManualTest;
  /** A submission is under way. */
  isBusy: boolean;
  onChange(manual: ManualTest): void;
  onSubmit(): void;
}

export function ManualTab({ manual, isBusy, onChange, onSubmit }: Props) {
  const { shown, test_results, verdict } = manual;
  const { key, tests } = shownModule(manual);
  const onShow = (position: number) => onChange({ ...manual, shown: position });
  return (
    <>
      <ModuleSteps steps={stepsOf(manual, isBusy)} shown={shown} onShow={onShow}>
        {tests.map((test) => (
          <TestRow
            key={`${key} ${test.key}`}
            test={test}
            result={test_results[key]?.[test.key]}
            disabled={isBusy || !isEditable(manual)}
            onChange={(value) => onChange(withValue(manual, test, value))}
            onRefused={() => onChange(withoutValue(manual, test))}
          />
        ))}
      </ModuleSteps>
      <QcFooter status={verdict}>
        <Turns
          previous={shown > 0 && !isBusy ? shown - 1 : undefined}
          next={shown < reachOf(manual) && !isBusy ? shown + 1 : undefined}
          onShow={onShow}
        />
        <AntButton
          type="primary"
          aria-label="Submit"
          loading={isBusy}
          disabled={!canSubmit(manual)}
          onClick={onSubmit}
        >
          Submit
        </AntButton>
      </QcFooter>
    </>
  );
}
