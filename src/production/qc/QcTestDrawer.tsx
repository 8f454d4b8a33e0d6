import { Component, createRef, useState } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import { compact, isEqual } from "es-toolkit";
import { submitQcTestResult } from "@/data/endpoints/production";
import { type ProductionItem, type QcTestProgress, QcTestStatus } from "@/data/records";
import { outcomeOf, settled, withReason } from "@/data/requests/outcome";
import { NOT_SENT } from "@/data/socket";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { Spin } from "@/kit/controls/plain";
import { askFirst } from "@/kit/feedback/ask-first";
import { Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { ItemDrawer } from "../items/ItemDrawer";
import { type ProductionLookups, versionsOf } from "../items/lookups";
import type { InventoryRow } from "../items/rows";
import { type AutomaticRun, noRun, QcTestLink } from "./automatic-test";
import { AutomaticTab } from "./AutomaticTab";
import { QcTabs } from "./frame";
import { entityOf, getTestData } from "./load";
import type { TestType } from "./log";
import { canSubmit, type ManualTest, over, shownModule, startManualTest, withStatus } from "./manual-test";
import { ManualTab } from "./ManualTab";
import { hasPassed, isVerdict, manualLinkOf, planOf, type QcTestPlan } from "./plan";
import "./qc.css";

interface Props {
  client_id: number;
  row: InventoryRow;
  /** The platform has taken a module. */
  onProgress(progress: QcTestProgress): void;
  /** A manual test or an automatic run has ended. */
  onVerdict(): void;
  onClose(): void;
}

interface State {
  tab: TestType;
  manual: ManualTest;
  run: AutomaticRun;
}

const tabsOf = ({ manual, automatic }: QcTestPlan) =>
  compact<TestType | false>([manual.length > 0 && "manual", automatic.length > 0 && "auto"]);

const getPlan = async ({ client_id, row }: Pick<Props, "client_id" | "row">) =>
  planOf(await getTestData(client_id, row), row.all_data);

/** Holds both tabs' state, so that neither loses anything while the other is in sight. */
class QcTests extends Component<Props & { plan: QcTestPlan }, State> {
  override state: State = {
    tab: tabsOf(this.props.plan)[0]!,
    manual: startManualTest(this.props.plan),
    run: noRun,
  };
  private readonly sending = createRef<Sending>();
  private link?: QcTestLink;
  private isOpen = false;
  /** Results of the finished test that this one replaces, as the tester knows. */
  private replaced = isVerdict(this.props.plan.test_status) ? this.props.plan.test_results : undefined;
  private question?: { destroy(): void };

  override componentDidMount() {
    this.isOpen = true;
    this.changeGroup(this.state.tab);
    if (this.props.plan.test_status === QcTestStatus.passed) {
      this.ask(this.props.plan, () => {}, this.props.onClose);
    }
  }

  override componentDidUpdate(_props: Props, { run: before }: State) {
    const { isStarted, final_status } = this.state.run;
    if (isStarted && isVerdict(final_status) && final_status !== before.final_status) this.props.onVerdict();
  }

  override componentWillUnmount() {
    this.isOpen = false;
    this.link?.leave();
    this.link = undefined;
    this.question?.destroy();
  }

  private ask({ test_status, test_results }: QcTestPlan, start: () => void, onCancel?: () => void) {
    const { name, sl_no } = this.props.row;
    const verdict = `It has ${test_status === QcTestStatus.failed ? "failed" : "passed"} its test.`;
    if (!this.isOpen) return notifyUser("error", `${name} (${sl_no}): Nothing was saved. ${verdict}`);
    this.question = askFirst({
      title: `Start a new QC test of ${name} (${sl_no}) ?`,
      about: `${name} (${sl_no})`,
      content: `${verdict} A new test replaces this result.`,
      okText: "Yes",
      cancelText: "No",
      onOk: () => {
        if (isVerdict(test_status)) this.replaced = test_results;
        start();
      },
      onCancel,
    });
  }

  private readonly changeGroup = (tab: TestType) => {
    this.setState({ tab });
    if (tab !== "auto") return;
    const { type_id, ent_id } = entityOf(this.props.row);
    this.link ??= new QcTestLink({ entity_type: type_id, entity_id: ent_id }, (run) =>
      this.setState({ run }),
    );
  };

  /** Begins with what is stored now: others may test the same item. */
  private work(undone: string, task: (stored: QcTestPlan) => ReturnType<Job> | undefined) {
    return this.sending.current?.send(async (endIfLeft) => {
      const stored = await settled(getPlan(this.props));
      if (stored.kind !== "done") return { ...stored, message: withReason(undone, stored) };
      endIfLeft();
      return task(stored.reply);
    });
  }

  private readonly startAutoTest = () =>
    this.work(NOT_SENT, (stored) => {
      const start = () => {
        if (!this.link?.startAutoTest()) notifyUser("error", NOT_SENT);
      };
      const isNew =
        stored.test_status === QcTestStatus.passed && !isEqual(stored.test_results, this.replaced);
      if (isNew || this.state.run.final_status === QcTestStatus.passed) this.ask(stored, start);
      else start();
    });

  /** Whether the item has a verdict that the tester hasn't agreed to replace, or has just seen fail here. */
  private isNews({ test_status, test_results }: QcTestPlan) {
    const hasFailedHere =
      test_status === QcTestStatus.failed && this.state.run.final_status === QcTestStatus.failed;
    return isVerdict(test_status) && !hasFailedHere && !isEqual(test_results, this.replaced);
  }

  private readonly submitData = () =>
    this.work("Nothing was saved.", (stored) => {
      const { manual } = this.state;
      if (!this.isNews(stored)) {
        const isNew = this.replaced && isVerdict(stored.test_status);
        return this.submit(over(isNew ? {} : stored.test_results, manual));
      }
      this.props.onVerdict();
      const startAnew = () =>
        this.setState({ manual: { ...over({}, manual), shown: 0 } }, () => {
          if (canSubmit(this.state.manual)) void this.submitData();
        });
      this.ask(stored, startAnew, this.props.onClose);
    });

  private async submit(manual: ManualTest) {
    const { client_id, row, plan, onProgress, onVerdict } = this.props;
    const { test_results } = manual;
    const outcome = await outcomeOf(
      submitQcTestResult(client_id, {
        ...entityOf(row),
        test_id: row.all_data.test_id,
        test_results: { definition_version: plan.definition_version, test_results },
      }),
    );
    if (outcome.kind !== "done") return outcome;
    this.replaced = undefined;
    notifyUser("success", "QC Result submitted successfully");
    const status = Number(outcome.reply.qc_test_status);
    const { key, name, tests } = shownModule(manual);
    const results = tests.flatMap((test) => test_results[key]?.[test.key] ?? []);
    if (status !== QcTestStatus.failed && results.every(hasPassed)) {
      notifyUser("success", `${name} - test successful`);
    }
    this.setState({ manual: withStatus(manual, status) });
    onProgress(outcome.reply);
    if (isVerdict(status)) onVerdict();
    return outcome;
  }

  override render() {
    const { plan, row } = this.props;
    const { tab, manual, run } = this.state;
    const link = manualLinkOf(row);
    const document = link && (
      <OutsideLink className="qc-document" href={link}>
        <DownloadOutlined aria-hidden /> View testing document
      </OutsideLink>
    );
    return (
      <Sending ref={this.sending}>
        {({ isBusy, isHeld }) => (
          <div className="qc-body">
            <QcTabs tabs={tabsOf(plan)} tab={tab} extra={document} onChange={this.changeGroup} />
            {tab === "manual" ? (
              <ManualTab
                manual={manual}
                isBusy={isBusy}
                onChange={(manual) => this.setState({ manual })}
                onSubmit={this.submitData}
              />
            ) : (
              <AutomaticTab modules={plan.automatic} run={run} onStart={this.startAutoTest} />
            )}
            {isHeld && (
              <div className="qc-cover">
                <Spin size="large" />
              </div>
            )}
          </div>
        )}
      </Sending>
    );
  }
}

/** Where an item is tested: by hand, module by module, and by the device itself. */
export function QcTestDrawer({ lookups, ...props }: Props & { lookups: ProductionLookups }) {
  const { row, onClose } = props;
  const { type, all_data } = row;
  const lacksVersion =
    type === "circuit" && !all_data.version_id && versionsOf(all_data.type_id, lookups).length > 0;
  const [opened, setOpened] = useState<{ item: ProductionItem; test_status?: number }>();
  // Others may have tested the item since the list was loaded. From the item's next change on, that is newer.
  const test_status = opened?.item === all_data ? opened.test_status : all_data.qc_test_status;
  const isUnderWay = test_status === QcTestStatus.inProgress;
  return (
    <ItemDrawer row={row} remark={isUnderWay && "(QC test in progress)"} holdsWork onClose={onClose}>
      <Asked
        ask={() => getPlan(props)}
        onAnswer={(plan) => setOpened({ item: all_data, test_status: plan.test_status })}
      >
        {(plan) =>
          tabsOf(plan).length > 0 ? (
            <QcTests {...props} plan={plan} />
          ) : (
            <NoDataComponent
              text={
                lacksVersion
                  ? "This circuit has no version yet, which its tests depend on. Choose one under Edit."
                  : "No testing option found!"
              }
            />
          )
        }
      </Asked>
    </ItemDrawer>
  );
}
