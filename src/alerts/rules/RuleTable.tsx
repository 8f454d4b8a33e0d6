import { Component } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { union } from "es-toolkit";
import { changesTo } from "@/data/edits";
import type { AlertRule, RuleData } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { type Failure, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isWiderThanPhone } from "@/data/screen";
import { notifyUser } from "@/kit/feedback/notify-user";
import { FormActions } from "@/kit/forms/FormActions";
import { SelectionBar } from "@/kit/lists/SelectionBar";
import { addNewMainAlert, type Chain, deleteRule, isSaved, splitChain } from "../maintenance/chain";
import { MaintenanceRuleRow } from "../maintenance/MaintenanceRuleRow";
import { isAffected } from "../maintenance/saving";
import { resolvedData } from "../records/condition";
import { groupNameOf, type RuleTemplateItem } from "../records/rules";
import { TickedRows } from "../TickedRows";
import { type Done, resetRows, saveChain, saveValues, switchRow, switchRows } from "./changes";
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

interface State {
  /** As the platform has them. */
  rules?: AlertRule[];
  failure?: Failure;
  isLoading: boolean;
  work: Record<number, RowWork | undefined>;
  selected: number[];
  onlySelected: boolean;
  /** The maintenance chain while it differs from the saved one, and the groups that were touched. */
  edit?: { chain: Chain; groups: (string | undefined)[] };
  /** Counts the times that the inputs of the chain went back to the saved values. */
  discarded: number;
}

/** Loads one list of rules and runs its changes. Another thing gets another table. */
export class RuleTable extends Component<Props, State> {
  override state: State = { isLoading: false, work: {}, selected: [], onlySelected: false, discarded: 0 };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.getRules();
  }

  override componentDidUpdate({ revision }: Props) {
    if (revision !== this.props.revision) void this.getRules();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly getRules = async () => {
    const isCurrent = this.requests.claim("rules");
    this.setState({ isLoading: true, failure: undefined, selected: [], onlySelected: false });
    const outcome = await settled(this.props.scope.load());
    if (!isCurrent()) return;
    this.discardAffected();
    if (outcome.kind === "done") this.setState({ isLoading: false, rules: outcome.reply });
    else this.setState({ isLoading: false, rules: undefined, failure: outcome });
  };

  /** After a change without an answer. The steps that are being edited stay, unless the stored ones have changed. */
  private readonly lookAgain = async () => {
    if (!this.state.edit) return this.getRules();
    const isCurrent = this.requests.claim("rules");
    const outcome = await settled(this.props.scope.load());
    if (!isCurrent()) return;
    this.setState({ isLoading: false });
    if (outcome.kind !== "done") return;
    if (isAffected(this.savedChain(), splitChain(outcome.reply).chain)) this.discardAffected();
    this.setState({ rules: outcome.reply });
  };

  /** How it ended is told even when another thing is in view by then. */
  private async finish(change: Promise<Done>): Promise<boolean> {
    const outcome = await settled(change);
    if (outcome.kind !== "done") {
      notifyUser("error", outcome.message, "toast");
      return false;
    }
    const { apply, text } = outcome.reply;
    if (text) notifyUser("success", text, "toast");
    if (apply) this.setState(({ rules }) => ({ rules: rules?.map(apply) }));
    else await this.getRules();
    return true;
  }

  private async changeRow({ id }: AlertRule, kind: RowWork, change: Promise<Done>) {
    this.setState(({ work }) => ({ work: { ...work, [id]: kind } }));
    const isDone = await this.finish(change);
    this.setState(({ work }) => ({ work: { ...work, [id]: undefined } }));
    return isDone;
  }

  /** The list may be minutes old, and a save takes all values of a rule, a station's of two. */
  private async storedNow(row: RuleTemplateItem) {
    const rules = await this.props.scope.load();
    return { rules, now: foundAmong(rules, ({ id }) => id === row.id, "This rule") };
  }

  private async saveTyped(row: RuleTemplateItem, data: RuleData) {
    const { rules, now } = await this.storedNow(row);
    const typed = changesTo(resolvedData(row), data);
    return saveValues(this.props.scope, rules, now, { ...resolvedData(now), ...typed });
  }

  private async switch(row: RuleTemplateItem, isOn: boolean) {
    const { scope } = this.props;
    if (!scope.thing?.isStation) return switchRow(scope, this.state.rules ?? [], row, isOn);
    const { rules, now } = await this.storedNow(row);
    return switchRow(scope, rules, { ...row, ...now }, isOn);
  }

  private async toggleRuleTemplateState(row: RuleTemplateItem, isOn: boolean) {
    const { scope } = this.props;
    const isDone = await this.changeRow(row, "switch", this.switch(row, isOn));
    // A station's switch takes several requests, and may have stopped halfway.
    if (!isDone && scope.thing?.isStation) await this.getRules();
  }

  private async changeMany(change: Promise<Done>) {
    this.setState({ isLoading: true });
    await this.finish(change);
    this.setState({ isLoading: false });
  }

  private readonly savedChain = () => splitChain(this.state.rules ?? []).chain;
  private readonly workingChain = () => this.state.edit?.chain ?? this.savedChain();

  private readonly saveChain = (chain: Chain) => saveChain(this.props.scope, this.savedChain(), chain);

  private editChain(chain: Chain, member: AlertRule) {
    const groups = union(this.state.edit?.groups ?? [], [groupNameOf(member)]);
    this.setState({ edit: isAffected(this.savedChain(), chain) ? { chain, groups } : undefined });
  }

  private readonly discardAffected = () =>
    this.setState(({ discarded }) => ({ edit: undefined, discarded: discarded + 1 }));

  private readonly addStep = () => {
    const chain = addNewMainAlert(this.workingChain(), this.props.scope.thing!.id);
    this.editChain(chain, chain[chain.length - 1]!);
  };

  private readonly row = (row: RuleTemplateItem) => {
    const { scope, nameOf } = this.props;
    const { work, edit, discarded, isLoading } = this.state;
    // A station's change is made of two rules' values, so it waits for the change before it.
    const waits = scope.thing?.isStation && !work[row.id] && Object.values(work).some(Boolean);
    const isLocked = scope.isLocked(row) || Boolean(waits);
    const shared = {
      rule: row,
      work: work[row.id],
      onSwitch: (isOn: boolean) => void this.toggleRuleTemplateState(row, isOn),
    };
    if (!row.pre_rules) {
      return (
        <RuleTemplateRow
          {...shared}
          name={nameOf(row)}
          isPomoRule={scope.thing?.isStation}
          isLocked={isLocked}
          onSave={(data) => this.changeRow(row, "save", this.saveTyped(row, data))}
        />
      );
    }
    // It is saved at once, and would take the changes of other groups along.
    const mayDelete = !edit?.groups.some((group) => group !== groupNameOf(row));
    return (
      <MaintenanceRuleRow
        key={discarded}
        {...shared}
        isDisabled={isLocked || isLoading}
        isWide={window.innerWidth >= WIDE}
        onEdit={(step) => this.editChain(step(this.workingChain()), row)}
        onDelete={
          mayDelete
            ? () => this.changeRow(row, "delete", this.saveChain(deleteRule(this.workingChain(), row)))
            : undefined
        }
      />
    );
  };

  private title(count?: number) {
    const { scope, offersMaintenance } = this.props;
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
            disabled={count === undefined || this.state.edit !== undefined}
            onClick={this.addStep}
          >
            <PlusOutlined aria-hidden /> Add new maintenance rule
          </button>
        )}
      </>
    );
  }

  private selectionBar(rows: readonly RuleTemplateItem[]) {
    const { scope } = this.props;
    const { selected, onlySelected, isLoading } = this.state;
    const ticked = rows.filter(({ id }) => selected.includes(id));
    const action = (label: string, change: () => Promise<Done>) => ({
      label,
      allowed: scope.mayEdit && !isLoading,
      run: () => void this.changeMany(change()),
    });
    return (
      <SelectionBar
        count={ticked.length}
        text="Selected"
        onlySelected={onlySelected}
        onOnlySelected={(isOn) => this.setState({ onlySelected: isOn })}
        onDeselect={() => this.select([])}
        actions={[
          action("Make Active", () => switchRows(scope, ticked, true)),
          action("Make Inactive", () => switchRows(scope, ticked, false)),
          action("Reset to default", () => resetRows(scope, ticked)),
        ]}
      />
    );
  }

  private readonly select = (selected: number[]) =>
    this.setState(({ onlySelected }) => ({ selected, onlySelected: onlySelected && selected.length > 0 }));

  override render() {
    const { scope, nameOf, keeps } = this.props;
    const { rules, failure, isLoading, edit, selected, onlySelected } = this.state;
    const rows = rules && (scope.thing ? thingRows(rules, edit?.chain) : rules);
    // What is saved together never hides behind a filter.
    const shown = rows?.filter(
      (row) =>
        edit?.groups.includes(groupNameOf(row)) ||
        (keeps(row) && (!onlySelected || selected.includes(row.id))),
    );
    // A station's rules are changed in pairs, which a bulk change would tear apart. While maintenance
    // steps are edited, the ticked rules wait: a reset loads all rules anew.
    const canTick = scope.thing ? !scope.thing.isStation && window.innerWidth > WIDE : isWiderThanPhone();
    return (
      <>
        <TickedRows
          title={this.title(shown?.length)}
          rows={shown}
          failure={failure}
          onRetry={this.getRules}
          onLostAnswer={this.lookAgain}
          isLoading={isLoading}
          emptyText="No rule templates found"
          ticks={canTick ? { ids: selected, nameOf, offers: isSaved, onChange: this.select } : undefined}
        >
          {this.row}
        </TickedRows>
        {edit ? (
          <FormActions>
            <SaveButtons
              isSaving={isLoading}
              onDiscard={this.discardAffected}
              onSave={() => void this.changeMany(this.saveChain(edit.chain))}
            />
          </FormActions>
        ) : (
          canTick && rows && this.selectionBar(rows)
        )}
      </>
    );
  }
}
