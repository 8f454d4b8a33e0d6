import { Component } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { isEmptyObject } from "es-toolkit";
import { claimSave } from "@/data/claim-save";
import type { AlertRule, RuleData } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { settled } from "@/data/requests/outcome";
import { readToSave } from "@/data/save-over";
import { isWiderThanPhone } from "@/data/screen";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { notifyUser } from "@/kit/feedback/notify-user";
import { FormActions } from "@/kit/forms/FormActions";
import { HoldsEntries } from "@/kit/forms/HoldsEntries";
import { SelectionBar } from "@/kit/lists/SelectionBar";
import { askIfHidden } from "@/kit/lists/ticked";
import { isSaved } from "../maintenance/chain";
import { ChainEditor } from "../maintenance/ChainEditor";
import { typedChanges, typedOver, type TypedValues } from "../records/condition";
import { hasTag, type RuleTemplateItem } from "../records/rules";
import { partnerOf } from "../records/thresholds";
import { TickedRows } from "../TickedRows";
import { type Done, resetRows, saveTyped, switchRows } from "./changes";
import { SaveButtons } from "./parts";
import { thingRows, WIDE } from "./rows";
import { type RowWork, RuleTemplateRow } from "./RuleTemplateRow";
import type { RuleScope } from "./scopes";

interface Props {
  scope: RuleScope;
  revision?: number;
  nameOf(rule: AlertRule): string;
  keeps(rule: AlertRule): boolean;
  offersMaintenance: boolean;
}

interface ListProps extends Props {
  answer: Answer<AlertRule[]>;
  chain: ChainEditor;
}

interface State {
  /** A change of many rules is under way. */
  isChanging: boolean;
  work: Record<number, RowWork | undefined>;
  selected: number[];
  onlySelected: boolean;
  /** By rule. It stays while its row is out of sight. */
  typed: Record<number, TypedValues | undefined>;
}

const none: AlertRule[] = [];

const storedOf = (rules: readonly AlertRule[], row: AlertRule) =>
  foundAmong(rules, ({ id }) => id === row.id, "This rule");

class RuleList extends Component<ListProps, State> {
  override state: State = { isChanging: false, work: {}, selected: [], onlySelected: false, typed: {} };

  override componentDidUpdate({ answer }: ListProps) {
    if (answer.data === this.props.answer.data) return;
    this.setState(({ typed }) => ({
      typed: {
        ...typed,
        ...Object.fromEntries(this.rules.map((rule) => [rule.id, typedOver(rule, typed[rule.id])])),
      },
    }));
  }

  private get rules(): readonly AlertRule[] {
    return this.props.answer.data ?? none;
  }

  private readonly holdsTyped = (rule: AlertRule) =>
    !isEmptyObject(typedChanges(rule, this.state.typed[rule.id]));

  /** Something was entered that is neither saved nor on its way. Who leaves meanwhile is told if that fails. */
  private readonly holdsEntries = () => {
    const { work, isChanging } = this.state;
    const holdsSteps = this.props.chain.edited !== undefined && !isChanging;
    return holdsSteps || this.rules.some((rule) => work[rule.id] !== "save" && this.holdsTyped(rule));
  };

  private readonly reload = async () => {
    const { answer, chain } = this.props;
    await answer.retry();
    chain.discard();
    this.select([]);
  };

  /** After changes of other rules: what is ticked stays so, and the steps that are being edited stay in sight. */
  private readonly lookAgain = async () => {
    const { answer, chain } = this.props;
    if (!chain.edited) return void (await answer.retry());
    const outcome = await answer.renew();
    if (outcome.kind !== "done") notifyUser("error", outcome.message, "toast");
  };

  /** How it ended is told even when another thing is in view by then. */
  private async finish(change: Promise<Done>, reload: () => Promise<void>): Promise<boolean> {
    const outcome = await settled(change);
    if (outcome.kind !== "done") {
      notifyUser("error", outcome.message, "toast");
      return false;
    }
    const { apply, text } = outcome.reply;
    if (text) notifyUser("success", text, "toast");
    if (apply) this.props.answer.change((rules) => rules.map(apply));
    else await reload();
    return true;
  }

  private async changeRows(rows: readonly AlertRule[], kind: RowWork, change: Promise<Done>) {
    const mark = (next: (now?: RowWork) => RowWork | undefined) =>
      this.setState(({ work }) => ({
        work: { ...work, ...Object.fromEntries(rows.map(({ id }) => [id, next(work[id])])) },
      }));
    mark(() => kind);
    const isDone = await this.finish(change, kind === "delete" ? this.reload : this.lookAgain);
    // A rule that was being switched may be on its way to be saved by now.
    mark((now) => (now === kind ? undefined : now));
    return isDone;
  }

  /** Of "Warning" and "Danger" each may be saved with the other's values. */
  private claim(rows: readonly AlertRule[]) {
    const ids = rows.flatMap((row) => [row.id, this.partnerOf(row)?.id ?? row.id]);
    return claimSave(this.props.scope.key, ids);
  }

  /** The list may be minutes old, and a save takes all values of a rule, or of a pair. */
  private async saveTyped(rows: readonly AlertRule[]) {
    const { typed } = this.state;
    const { scope } = this.props;
    const endIfLeft = this.claim(rows);
    const stored = await readToSave(scope.load());
    const changes = new Map<number, Partial<RuleData>>();
    for (const row of rows) changes.set(storedOf(stored, row).id, typedChanges(row, typed[row.id]));
    return saveTyped(scope, stored, changes, endIfLeft);
  }

  private readonly type = ({ id }: AlertRule, values?: TypedValues) =>
    this.setState(({ typed }) => ({ typed: { ...typed, [id]: values } }));

  /** "Warning" or "Danger" of the same parameter: a station's are saved together. */
  private partnerOf(row: AlertRule) {
    return this.props.scope.thing?.isStation ? partnerOf(this.rules, row) : undefined;
  }

  /** New limits of a pair may fit only each other, whichever "Save" is pressed. */
  private async save(row: AlertRule) {
    const partner = this.partnerOf(row);
    const rows = partner && this.holdsTyped(partner) ? [row, partner] : [row];
    const change = this.saveTyped(rows);
    if (await this.changeRows(rows, "save", rows.length > 1 ? this.orLookAgain(change) : change))
      for (const one of rows) this.type(one);
  }

  private async switch(rows: readonly RuleTemplateItem[], isOn: boolean) {
    const { scope } = this.props;
    // Only "Danger" takes the limits of its pair along. Any other is switched even if it is saved a moment later.
    if (!rows.some((row) => hasTag(row, "Danger") && this.partnerOf(row)))
      return switchRows(scope, this.rules, rows, isOn);
    const endIfLeft = this.claim(rows);
    const switchStored = async () => {
      const stored = await readToSave(scope.load());
      const rowsNow = rows.map((row) => ({ ...row, ...storedOf(stored, row) }));
      endIfLeft();
      return switchRows(scope, stored, rowsNow, isOn);
    };
    return this.orLookAgain(switchStored());
  }

  /** A change that takes several requests may have stopped halfway. */
  private async orLookAgain(change: Promise<Done>) {
    try {
      return await change;
    } catch (error) {
      void this.lookAgain();
      throw error;
    }
  }

  private reset(rows: readonly RuleTemplateItem[]) {
    // Else a limit whose save still hangs would come back over its default.
    this.claim(rows);
    return resetRows(this.props.scope, rows);
  }

  private async changeMany(change: Promise<Done>) {
    this.setState({ isChanging: true });
    await this.finish(change, this.reload);
    this.setState({ isChanging: false });
  }

  private readonly row = (row: RuleTemplateItem) => {
    const { scope, nameOf, chain } = this.props;
    const { work, typed } = this.state;
    const isPaired = this.partnerOf(row) !== undefined;
    // Such a change is made of two rules' values, so it waits for the change before it.
    const waits = isPaired && !work[row.id] && Object.values(work).some(Boolean);
    const isLocked = scope.isLocked(row) || waits;
    const shared = {
      work: work[row.id],
      onSwitch: (isOn: boolean) => void this.changeRows([row], "switch", this.switch([row], isOn)),
    };
    if (row.pre_rules) {
      return chain.row(row, {
        ...shared,
        isDisabled: isLocked || this.isLoading,
        onDelete: (change) => this.changeRows([row], "delete", change),
      });
    }
    return (
      <RuleTemplateRow
        {...shared}
        rule={row}
        name={nameOf(row)}
        parameters={scope.thing?.parameters}
        isPomoRule={scope.thing?.isStation}
        isLocked={isLocked}
        typed={typed[row.id]}
        onType={(values) => this.type(row, values)}
        onSave={() => void this.save(row)}
      />
    );
  };

  private title(count?: number) {
    const { scope, chain, offersMaintenance } = this.props;
    return (
      <>
        <h2>
          {count} Rule Templates{scope.thing && " for "}
          <em>{scope.thing?.name}</em>
        </h2>
        {offersMaintenance && (
          <button
            type="button"
            className="klvr-button-link"
            disabled={count === undefined || chain.edited !== undefined}
            onClick={chain.addStep}
          >
            <PlusOutlined aria-hidden /> Add new maintenance rule
          </button>
        )}
      </>
    );
  }

  private selectionBar(rows: readonly RuleTemplateItem[], shown: readonly RuleTemplateItem[]) {
    const { scope, nameOf } = this.props;
    const { selected, onlySelected } = this.state;
    const of = scope.thing ? ` of ${scope.thing.name}` : "";
    const ticked = rows.filter(({ id }) => selected.includes(id));
    const action = (label: string, change: () => Promise<Done>, isDangerous?: boolean) => ({
      label,
      allowed: scope.mayEdit && !this.isLoading,
      run: () =>
        askIfHidden(label + of, ticked, shown, nameOf, () => void this.changeMany(change()), isDangerous),
    });
    return (
      <SelectionBar
        count={ticked.length}
        text="Selected"
        onlySelected={onlySelected}
        onOnlySelected={(isOn) => this.setState({ onlySelected: isOn })}
        onDeselect={() => this.select([])}
        actions={[
          action("Make Active", () => this.switch(ticked, true)),
          action("Make Inactive", () => this.switch(ticked, false)),
          // The limits that were set are gone then.
          action("Reset to default", () => this.reset(ticked), true),
        ]}
      />
    );
  }

  private readonly select = (selected: number[]) =>
    this.setState(({ onlySelected }) => ({ selected, onlySelected: onlySelected && selected.length > 0 }));

  private get isLoading() {
    return this.props.answer.isLoading || this.state.isChanging;
  }

  override render() {
    const { scope, nameOf, keeps, answer, chain } = this.props;
    const { selected } = this.state;
    const { isLoading } = this;
    // While maintenance steps are edited, the ticked rules wait: a reset loads all rules anew.
    const canTick = scope.thing ? !scope.thing.isStation && window.innerWidth > WIDE : isWiderThanPhone();
    const onlySelected = canTick && this.state.onlySelected;
    const rows = answer.data && (scope.thing ? thingRows(answer.data, chain.edited) : answer.data);
    // What waits to be saved never hides behind a filter, or a failure.
    const failure = chain.edited ? undefined : answer.failure;
    const shown = rows?.filter(
      (row) =>
        chain.holds(row) ||
        this.holdsTyped(row) ||
        (keeps(row) && (!onlySelected || selected.includes(row.id))),
    );
    return (
      <>
        <HoldsEntries when={this.holdsEntries} />
        <TickedRows
          title={this.title(failure ? undefined : shown?.length)}
          rows={shown}
          failure={failure}
          onRetry={answer.retry}
          onLostAnswer={this.lookAgain}
          isLoading={isLoading}
          emptyText="No rule templates found"
          ticks={canTick ? { ids: selected, nameOf, offers: isSaved, onChange: this.select } : undefined}
        >
          {this.row}
        </TickedRows>
        {chain.edited ? (
          <FormActions>
            <SaveButtons
              isSaving={isLoading}
              onDiscard={chain.discard}
              onSave={() => void this.changeMany(chain.save())}
            />
          </FormActions>
        ) : (
          canTick && rows && !failure && this.selectionBar(rows, shown!)
        )}
      </>
    );
  }
}

/** One list of rules and its changes. Another thing gets another table. */
export const RuleTable = (props: Props) => (
  <Asking question={props.revision} keepsAnswer ask={props.scope.load}>
    {(answer) => (
      <ChainEditor scope={props.scope} rules={answer.data ?? none}>
        {(chain) => <RuleList {...props} {...{ answer, chain }} />}
      </ChainEditor>
    )}
  </Asking>
);
