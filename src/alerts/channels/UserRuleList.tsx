import { Component, useState } from "react";
import { claimSave } from "@/data/claim-save";
import type { UserAlertRule } from "@/data/records";
import { settled } from "@/data/requests/outcome";
import { readToSave } from "@/data/save-over";
import { isWiderThanPhone } from "@/data/screen";
import { matches } from "@/data/searching";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { notifyUser } from "@/kit/feedback/notify-user";
import { SelectionBar } from "@/kit/lists/SelectionBar";
import { askIfHidden } from "@/kit/lists/ticked";
import type { RuleTemplateItem } from "../records/rules";
import { TickedRows } from "../TickedRows";
import { type Channel, entriesFor, isFixed, recordOf, withEntries } from "./entries";
import { RuleChannelRow } from "./RuleChannelRow";
import type { ChannelScope } from "./scopes";
import { SearchableTitle } from "./SearchableTitle";
import "./channels.css";

interface Props {
  scope: ChannelScope;
  /** Whenever this is another number, the user's records are asked for again. */
  revision?: number;
}

/** The active rules, with the records of the user that they were loaded for. */
interface Loaded {
  user_id: number;
  rules: RuleTemplateItem[];
  records: UserAlertRule[];
}

interface State {
  /** A change of many rules is under way. */
  isChanging: boolean;
  /** By user and rule. */
  busy: Record<string, Channel["key"] | undefined>;
  selectedUserRules: number[];
  onlySelected: boolean;
}

async function load({ user_id, loadRules, loadRecords }: ChannelScope): Promise<Loaded> {
  const [rules, records] = await Promise.all([loadRules(), loadRecords()]);
  return { user_id, rules: rules.filter(({ is_active }) => is_active), records };
}

interface TableProps extends Props {
  answer: Answer<Loaded>;
  search?: string;
  onSearch(search?: string): void;
}

class ChannelTable extends Component<TableProps, State> {
  override state: State = {
    isChanging: false,
    busy: {},
    selectedUserRules: [],
    onlySelected: false,
  };

  private readonly busyKey = ({ id }: RuleTemplateItem) => `${this.props.scope.user_id} ${id}`;

  /** The platform takes all channels of a rule at once: the others go back as they are stored now. */
  private async saveChannel(
    scope: ChannelScope,
    rules: readonly RuleTemplateItem[],
    key: Channel["key"],
    value: boolean,
  ) {
    const endIfLeft = claimSave(
      scope.key,
      rules.map(({ id }) => id),
    );
    const records = await readToSave(scope.loadRecords());
    const isBarred = (rule: RuleTemplateItem, record?: UserAlertRule) =>
      isFixed(record, key) || scope.hides(rule, record, key);
    const entries = entriesFor(rules, records, key, value, isBarred);
    endIfLeft();
    await scope.save(entries);
    return { entries, barred: rules.filter((rule) => isBarred(rule, recordOf(records, rule))).length };
  }

  private async toggleAlertStatus(rule: RuleTemplateItem, { key }: Channel, value: boolean) {
    const { scope } = this.props;
    const row = this.busyKey(rule);
    this.setState(({ busy }) => ({ busy: { ...busy, [row]: key } }));
    const outcome = await settled(this.saveChannel(scope, [rule], key, value));
    if (outcome.kind !== "done") notifyUser("error", outcome.message, "toast");
    else {
      const { entries } = outcome.reply;
      this.props.answer.change((list) =>
        list.user_id === scope.user_id ? { ...list, records: withEntries(list.records, entries) } : list,
      );
    }
    this.setState(({ busy }) => ({ busy: { ...busy, [row]: undefined } }));
  }

  private async toggleMultipleAlertStatus(
    rules: RuleTemplateItem[],
    { key, label }: Channel,
    value: boolean,
  ) {
    const { scope } = this.props;
    this.setState({ isChanging: true });
    const outcome = await settled(this.saveChannel(scope, rules, key, value));
    if (outcome.kind !== "done") notifyUser("error", outcome.message, "toast");
    else if (outcome.reply.barred > 0)
      notifyUser(
        "warning",
        `${label} can't be changed for ${outcome.reply.barred} of the selected rules.`,
        "toast",
      );
    else notifyUser("success", `${label} alerts updated!`, "toast");
    await this.props.answer.retry();
    this.setState({ isChanging: false });
  }

  private readonly onSelectedUserRulesChange = (selectedUserRules: number[]) =>
    this.setState(({ onlySelected }) => ({
      selectedUserRules,
      onlySelected: onlySelected && selectedUserRules.length > 0,
    }));

  private selectionBar(ticked: RuleTemplateItem[], shown: readonly RuleTemplateItem[]) {
    const { scope } = this.props;
    const { onlySelected, busy } = this.state;
    const menu = (label: string, value: boolean) => ({
      label,
      shown: ticked.length >= scope.bulkFrom,
      // The records that are loaded afterwards must hold every switch, also those of other rows.
      allowed: scope.mayEdit && !this.isLoading && !Object.values(busy).some(Boolean),
      choices: scope.channels.map((channel) => ({
        label: channel.label,
        run: () =>
          askIfHidden(`${label} ${channel.label} for ${scope.name}`, ticked, shown, scope.nameOf, () => {
            void this.toggleMultipleAlertStatus(ticked, channel, value);
          }),
      })),
    });
    return (
      <SelectionBar
        count={ticked.length}
        text="Selected"
        onlySelected={onlySelected}
        onOnlySelected={(isOn) => this.setState({ onlySelected: isOn })}
        onDeselect={() => this.onSelectedUserRulesChange([])}
        actions={[menu("Activate", true), menu("Deactivate", false)]}
      />
    );
  }

  private get isLoading() {
    return this.props.answer.isLoading || this.state.isChanging;
  }

  override render() {
    const { scope, answer, search, onSearch } = this.props;
    const { busy, selectedUserRules: ids } = this.state;
    const { isLoading } = this;
    // Nothing of a former user is ever shown, or sent.
    const loaded = answer.data?.user_id === scope.user_id ? answer.data : undefined;
    const { rules = [], records = [] } = loaded ?? {};
    const ticked = rules.filter(({ id }) => ids.includes(id));
    const canTick = isWiderThanPhone();
    const onlySelected = canTick && this.state.onlySelected;
    const shown = (onlySelected ? ticked : rules).filter((rule) => matches(scope.nameOf(rule), search ?? ""));
    return (
      <div className="channel-table">
        <TickedRows
          title={
            <SearchableTitle
              text="Rule Templates for "
              highlighted={scope.name}
              label="Search the rules"
              search={search}
              onSearch={onSearch}
            />
          }
          rows={loaded && shown}
          failure={answer.failure}
          onRetry={answer.retry}
          isLoading={isLoading}
          emptyText="No active rule templates found"
          ticks={
            canTick ? { ids, nameOf: scope.nameOf, onChange: this.onSelectedUserRulesChange } : undefined
          }
        >
          {(rule) => (
            <RuleChannelRow
              scope={scope}
              rule={rule}
              record={recordOf(records, rule)}
              busy={busy[this.busyKey(rule)]}
              waits={isLoading}
              onSwitch={(channel, value) => void this.toggleAlertStatus(rule, channel, value)}
            />
          )}
        </TickedRows>
        {canTick && this.selectionBar(ticked, shown)}
      </div>
    );
  }
}

/** By which channels one user hears of each rule. Another thing gets another table, with the same search. */
export function UserRuleList(props: Props) {
  const { scope, revision } = props;
  const [search, setSearch] = useState<string>();
  return (
    <Asking key={scope.id} question={[scope.user_id, revision]} keepsAnswer ask={() => load(scope)}>
      {(answer) => <ChannelTable {...props} answer={answer} search={search} onSearch={setSearch} />}
    </Asking>
  );
}
