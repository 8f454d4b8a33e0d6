import { Component } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { isEmptyObject, union } from "es-toolkit";
import type { AlertRule, RuleData } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { awaitedAnew, type Outcome, replyIn, settled, shareOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isWiderThanPhone } from "@/data/screen";
import { notifyUser } from "@/kit/feedback/notify-user";
import { FormActions } from "@/kit/forms/FormActions";
import { SelectionBar } from "@/kit/lists/SelectionBar";
import { askIfHidden } from "@/kit/lists/ticked";
import { addNewMainAlert, type Chain, deleteRule, isSaved, splitChain } from "../maintenance/chain";
import { MaintenanceRuleRow } from "../maintenance/MaintenanceRuleRow";
import { isAffected } from "../maintenance/saving";
import { typedChanges, typedOver, type TypedValues } from "../records/condition";
import { groupNameOf, type RuleTemplateItem } from "../records/rules";
import { partnerOf } from "../records/thresholds";
import { guardTyped } from "../settings/turn-to";
import { TickedRows } from "../TickedRows";
import { type Done, resetRows, saveChain, saveTyped, switchRows } from "./changes";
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
  rules?: Outcome<AlertRule[]>;
  isLoading: boolean;
  work: Record<number, RowWork | undefined>;
  selected: number[];
  onlySelected: boolean;
  /** By rule. It stays while its row is out of sight. */
  typed: Record<number, TypedValues | undefined>;
  /** The maintenance chain while it differs from the saved one, and the groups that were touched. */
  edit?: { chain: Chain; groups: (string | undefined)[] };
  /** Counts the times that the inputs of the chain went back to the saved values. */
  discarded: number;
}

const storedOf = (rules: readonly AlertRule[], row: AlertRule) =>
  foundAmong(rules, ({ id }) => id === row.id, "This rule");

/** Loads one list of rules and runs its changes. Another thing gets another table. */
export class RuleTable extends Component<Props, State> {
  override state: State = {
    isLoading: false,
    work: {},
    selected: [],
    onlySelected: false,
    typed: {},
    discarded: 0,
  };
  private readonly requests = new RequestSlots();
  private endGuard?: () => void;

  override componentDidMount() {
    void this.getRules();
    this.endGuard = guardTyped(() => Boolean(this.state.edit) || this.rules.some(this.holdsTyped));
  }

  override componentDidUpdate({ revision }: Props) {
    if (revision !== this.props.revision) void this.lookAgain();
  }

  override componentWillUnmount() {
    this.endGuard?.();
    this.requests.close();
  }

  private get rules(): readonly AlertRule[] {
    return replyIn(this.state.rules) ?? [];
  }

  private readonly holdsTyped = (rule: AlertRule) =>
    !isEmptyObject(typedChanges(rule, this.state.typed[rule.id]));

  private readonly getRules = async () => {
    const isCurrent = this.requests.claim("rules");
    this.setState(({ rules }) => ({
      isLoading: true,
      rules: awaitedAnew(rules),
      selected: [],
      onlySelected: false,
    }));
    const rules = await settled(this.props.scope.load());
    if (!isCurrent()) return;
    this.discardAffected();
    this.setState({ isLoading: false });
    this.keep(rules);
  };

  private readonly keep = (rules: Outcome<AlertRule[]>) =>
    this.setState(({ typed }) => ({
      rules,
      typed: {
        ...typed,
        ...Object.fromEntries(
          replyIn(rules)?.map((rule) => [rule.id, typedOver(rule, typed[rule.id])]) ?? [],
        ),
      },
    }));

  /** After changes of other rules. The steps that are being edited stay, unless the stored ones have changed. */
  private readonly lookAgain = async () => {
    if (!this.state.edit) return this.getRules();
    const isCurrent = this.requests.claim("rules");
    const rules = await settled(this.props.scope.load());
    if (!isCurrent()) return;
    this.setState({ isLoading: false });
    if (rules.kind !== "done") return notifyUser("error", rules.message, "toast");
    if (isAffected(this.savedChain(), splitChain(rules.reply).chain)) this.discardAffected();
    this.keep(rules);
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
    if (apply) this.setState(({ rules }) => ({ rules: shareOf(rules, (list) => list.map(apply)) }));
    else await reload();
    return true;
  }

  private async changeRows(rows: readonly AlertRule[], kind: RowWork, change: Promise<Done>) {
    const mark = (now?: RowWork) =>
      this.setState(({ work }) => ({
        work: { ...work, ...Object.fromEntries(rows.map(({ id }) => [id, now])) },
      }));
    mark(kind);
    const isDone = await this.finish(change, kind === "delete" ? this.getRules : this.lookAgain);
    mark();
    return isDone;
  }

  /** The list may be minutes old, and a save takes all values of a rule, or of a pair. */
  private async saveTyped(rows: readonly AlertRule[]) {
    const { typed } = this.state;
    const { scope } = this.props;
    const stored = await scope.load();
    const changes = new Map<number, Partial<RuleData>>();
    for (const row of rows) changes.set(storedOf(stored, row).id, typedChanges(row, typed[row.id]));
    return saveTyped(scope, stored, changes);
  }

  private readonly type = ({ id }: AlertRule, values?: TypedValues) =>
    this.setState(({ typed }) => ({ typed: { ...typed, [id]: values } }));

  /** "Warning" or "Danger" of the same parameter, where the two are saved together. */
  private partnerOf(row: AlertRule) {
    return this.props.scope.thing && partnerOf(this.rules, row);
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
    if (!rows.some((row) => partnerOf(this.rules, row))) return switchRows(scope, this.rules, rows, isOn);
    const switchStored = async () => {
      const stored = await scope.load();
      const rowsNow = rows.map((row) => ({ ...row, ...storedOf(stored, row) }));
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

  private async changeMany(change: Promise<Done>) {
    this.setState({ isLoading: true });
    await this.finish(change, this.getRules);
    this.setState({ isLoading: false });
  }

  private readonly savedChain = () => splitChain(this.rules).chain;
  private readonly workingChain = () => this.state.edit?.chain ?? this.savedChain();

  /** The bar speaks for the whole list, where what was typed into other rules may be out of sight. */
  private saveAll(chain: Chain): Promise<Done> {
    const typed = this.rules.filter(this.holdsTyped);
    if (typed.length === 0) return this.saveChain(chain);
    const saveBoth = async () => {
      await this.saveTyped(typed);
      return this.saveChain(chain);
    };
    return this.orLookAgain(saveBoth());
  }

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
    const { work, typed, edit, discarded, isLoading } = this.state;
    const isPaired = this.partnerOf(row) !== undefined;
    // Such a change is made of two rules' values, so it waits for the change before it.
    const waits = isPaired && !work[row.id] && Object.values(work).some(Boolean);
    const isLocked = scope.isLocked(row) || waits;
    const shared = {
      rule: row,
      work: work[row.id],
      onSwitch: (isOn: boolean) => void this.changeRows([row], "switch", this.switch([row], isOn)),
    };
    if (!row.pre_rules) {
      return (
        <RuleTemplateRow
          {...shared}
          name={nameOf(row)}
          parameters={scope.thing?.parameters}
          isPomoRule={scope.thing?.isStation}
          isPaired={isPaired}
          isLocked={isLocked}
          typed={typed[row.id]}
          onType={(values) => this.type(row, values)}
          onSave={() => void this.save(row)}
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
            ? () => this.changeRows([row], "delete", this.saveChain(deleteRule(this.workingChain(), row)))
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

  private selectionBar(rows: readonly RuleTemplateItem[], shown: readonly RuleTemplateItem[]) {
    const { scope } = this.props;
    const { selected, onlySelected, isLoading } = this.state;
    const ticked = rows.filter(({ id }) => selected.includes(id));
    const action = (label: string, change: () => Promise<Done>) => ({
      label,
      allowed: scope.mayEdit && !isLoading,
      run: () => askIfHidden(label, ticked, shown, () => void this.changeMany(change())),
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
          action("Reset to default", () => this.orLookAgain(resetRows(scope, this.rules, ticked))),
        ]}
      />
    );
  }

  private readonly select = (selected: number[]) =>
    this.setState(({ onlySelected }) => ({ selected, onlySelected: onlySelected && selected.length > 0 }));

  override render() {
    const { scope, nameOf, keeps } = this.props;
    const { rules, isLoading, edit, selected, onlySelected } = this.state;
    const rows = shareOf(rules, (list) => (scope.thing ? thingRows(list, edit?.chain) : list));
    // What waits to be saved never hides behind a filter.
    const shown = shareOf(rows, (list) =>
      list.filter(
        (row) =>
          edit?.groups.includes(groupNameOf(row)) ||
          this.holdsTyped(row) ||
          (keeps(row) && (!onlySelected || selected.includes(row.id))),
      ),
    );
    // While maintenance steps are edited, the ticked rules wait: a reset loads all rules anew.
    const canTick = scope.thing ? !scope.thing.isStation && window.innerWidth > WIDE : isWiderThanPhone();
    return (
      <>
        <TickedRows
          title={this.title(replyIn(shown)?.length)}
          rows={shown}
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
              onSave={() => void this.changeMany(this.saveAll(edit.chain))}
            />
          </FormActions>
        ) : (
          canTick && rows?.kind === "done" && this.selectionBar(rows.reply, replyIn(shown) ?? [])
        )}
      </>
    );
  }
}
