import { useState } from "react";
import { type QcTestLog, QcTestStatus } from "@/data/records";
import { classes } from "@/kit/controls/classes";
import { Select } from "@/kit/controls/plain";
import { Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { ItemDrawer } from "../items/ItemDrawer";
import { type InventoryRow, productionTime } from "../items/rows";
import { QcFooter, QcTabs, Turns } from "./frame";
import { getLogData } from "./load";
import { logModulesOf, logStatusOf, resultText, type TestType } from "./log";
import { ResultMark } from "./marks";
import { endOfModule, ModuleSteps, type Step } from "./ModuleSteps";
import "./qc.css";

const noLogs = <NoDataComponent text="No logs found!" />;

function LogTab({ log, tab }: { log: QcTestLog; tab: TestType }) {
  const modules = logModulesOf(log, tab);
  const filled = modules.flatMap(({ rows }, position) => (rows.length > 0 ? [position] : []));
  const [shown, show] = useState(filled[filled.length - 1] ?? 0);
  const steps = modules.map(({ key, name, rows }): Step => ({
    key,
    name,
    state: rows.length > 0 ? endOfModule(rows.map(({ result }) => result)) : "waiting",
    canBeShown: rows.length > 0,
  }));
  const place = filled.indexOf(shown);
  return (
    <>
      <ModuleSteps steps={steps} shown={shown} onShow={show}>
        {modules[shown]?.rows.map((row) => (
          <div key={row.test.key} className="qc-row">
            <span>
              {row.test.name} : <strong>{resultText(row)}</strong>
            </span>
            <ResultMark result={row.result} />
          </div>
        ))}
      </ModuleSteps>
      <QcFooter status={logStatusOf(log, tab)}>
        <Turns previous={filled[place - 1]} next={filled[place + 1]} onShow={show} />
      </QcFooter>
    </>
  );
}

const tones: Record<number, string | undefined> = {
  [QcTestStatus.passed]: "is-passed",
  [QcTestStatus.failed]: "is-failed",
};

function Logs({ logs }: { logs: QcTestLog[] }) {
  const [chosen, choose] = useState(0);
  const [wanted, changeGroup] = useState<TestType>("manual");
  const log = logs[chosen]!;
  const tabs = (["manual", "auto"] as const).filter((type) => logModulesOf(log, type).length > 0);
  const tab = tabs.includes(wanted) ? wanted : tabs[0];
  const entries = logs.map(({ values }, value) => ({
    value,
    tester: values?.tested_by || "-",
    time: productionTime(values?.tested_at),
    tone: tones[Number(values?.test_status)],
  }));
  return (
    <div className="qc-logs">
      <Select
        className="qc-log-select"
        aria-label="Test log"
        options={entries.map(({ value, tester, time }) => ({ value, label: `${tester} - ${time}` }))}
        value={chosen}
        onChange={choose}
      />
      <nav className="qc-log-list" aria-label="Test logs">
        <h3>List</h3>
        {entries.map(({ value, tester, time, tone }) => (
          <button key={value} type="button" aria-current={value === chosen} onClick={() => choose(value)}>
            <strong className={classes(tone)}>{tester}</strong>
            <small>{time}</small>
          </button>
        ))}
      </nav>
      {tab ? (
        <div className="qc-body">
          <QcTabs tabs={tabs} tab={tab} onChange={changeGroup} />
          <LogTab key={`${chosen} ${tab}`} log={log} tab={tab} />
        </div>
      ) : (
        noLogs
      )}
    </div>
  );
}

interface Props {
  client_id: number;
  row: InventoryRow;
  onClose(): void;
}

/** An item's stored tests, the newest first. */
export const QcTestLogView = ({ client_id, row, onClose }: Props) => (
  <ItemDrawer row={row} holdsWork onClose={onClose}>
    <Asked ask={() => getLogData(client_id, row)}>
      {(logs) => (logs.length > 0 ? <Logs logs={logs} /> : noLogs)}
    </Asked>
  </ItemDrawer>
);
