import { Component, type ReactNode } from "react";
import { union } from "es-toolkit";
import { claimSave } from "@/data/claim-save";
import type { AlertRule } from "@/data/records";
import { groupNameOf, type RuleTemplateItem } from "../records/rules";
import { type Done, saveChain } from "../rules/changes";
import { WIDE } from "../rules/rows";
import type { RowWork } from "../rules/RuleTemplateRow";
import type { RuleScope } from "../rules/scopes";
import { addNewMainAlert, type Chain, deleteRule, splitChain } from "./chain";
import { MaintenanceRuleRow } from "./MaintenanceRuleRow";
import { isAffected } from "./saving";

interface Props {
  scope: RuleScope;
  /** As they are stored. */
  rules: readonly AlertRule[];
  children(editor: ChainEditor): ReactNode;
}

interface State {
  rules: readonly AlertRule[];
  /** The steps while they differ from the stored ones, and the groups that were touched. */
  edit?: { chain: Chain; groups: (string | undefined)[] };
  /** Counts the times that the inputs went back to the stored values. */
  discarded: number;
}

interface RowProps {
  work?: RowWork;
  isDisabled: boolean;
  onSwitch(isOn: boolean): void;
  /** Runs the change that deletes the group. */
  onDelete(change: Promise<Done>): Promise<unknown>;
}

/**
 * The maintenance steps of a thing, which are edited and saved together. What was edited stays when the rules are
 * loaded anew, unless the stored steps have changed. The list of rules draws its rows.
 */
export class ChainEditor extends Component<Props, State> {
  override state: State = { rules: [], discarded: 0 };

  static getDerivedStateFromProps({ rules }: Props, { rules: former, discarded }: State) {
    if (rules === former) return null;
    const isOutdated = isAffected(splitChain(former).chain, splitChain(rules).chain);
    return { rules, ...(isOutdated && { edit: undefined, discarded: discarded + 1 }) };
  }

  private get saved() {
    return splitChain(this.props.rules).chain;
  }

  private get working() {
    return this.state.edit?.chain ?? this.saved;
  }

  get edited(): Chain | undefined {
    return this.state.edit?.chain;
  }

  holds(rule: AlertRule) {
    return Boolean(this.state.edit?.groups.includes(groupNameOf(rule)));
  }

  private edit(chain: Chain, member: AlertRule) {
    const groups = union(this.state.edit?.groups ?? [], [groupNameOf(member)]);
    this.setState({ edit: isAffected(this.saved, chain) ? { chain, groups } : undefined });
  }

  readonly discard = () => this.setState(({ discarded }) => ({ edit: undefined, discarded: discarded + 1 }));

  readonly addStep = () => {
    const chain = addNewMainAlert(this.working, this.props.scope.thing!.id);
    this.edit(chain, chain[chain.length - 1]!);
  };

  save(chain = this.working, endIfLeft?: () => void) {
    const { scope } = this.props;
    const endIfOvertaken = claimSave(scope.key, ["steps"]);
    return saveChain(scope, this.saved, chain, () => {
      endIfLeft?.();
      endIfOvertaken();
    });
  }

  row(rule: RuleTemplateItem, { onDelete, ...row }: RowProps) {
    const { edit, discarded } = this.state;
    // It is saved at once, and would take the changes of other groups along.
    const mayDelete = !edit?.groups.some((group) => group !== groupNameOf(rule));
    return (
      <MaintenanceRuleRow
        key={discarded}
        {...row}
        rule={rule}
        thing_name={this.props.scope.thing!.name}
        isWide={window.innerWidth >= WIDE}
        onEdit={(step) => this.edit(step(this.working), rule)}
        onDelete={
          mayDelete
            ? (endIfLeft) => onDelete(this.save(deleteRule(this.working, rule), endIfLeft))
            : undefined
        }
      />
    );
  }

  override render() {
    return this.props.children(this);
  }
}
