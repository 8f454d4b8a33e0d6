import { Component } from "react";
import type { UserAlertRule } from "@/data/records";
import { awaitedAnew, type Outcome, replyIn, settled, shareOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isWiderThanPhone } from "@/data/screen";
import { matches } from "@/data/searching";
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
  loaded?: Outcome<Loaded>;
  isLoading: boolean;
  /** By user and rule. */
  busy: Record<string, Channel["key"] | undefined>;
  search: string;
  selectedUserRules: number[];
  onlySelected: boolean;
}

/** By which channels one user hears of each rule. Another thing gets another table. */
export class UserRuleList extends Component<Props, State> {
  override state: State = {
    isLoading: false,
    busy: {},
    search: "",
    selectedUserRules: [],
    onlySelected: false,
  };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.getRulesForUser();
  }

  override componentDidUpdate({ scope, revision }: Props) {
    if (scope.user_id !== this.props.scope.user_id || revision !== this.props.revision)
      void this.getRulesForUser();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  /** Nothing of a former user is ever shown, or sent. */
  private get loaded() {
    const { loaded } = this.state;
    const isOfOther = loaded?.kind === "done" && loaded.reply.user_id !== this.props.scope.user_id;
    return isOfOther ? undefined : loaded;
  }

  private readonly getRulesForUser = async () => {
    const { scope } = this.props;
    const isCurrent = this.requests.claim("records");
    this.setState(({ loaded }) => ({ isLoading: true, loaded: awaitedAnew(loaded) }));
    const outcome = await settled(Promise.all([scope.loadRules(), scope.loadRecords()]));
    if (!isCurrent()) return;
    const loaded = shareOf(outcome, ([rules, records]) => ({
      user_id: scope.user_id,
      rules: rules.filter(({ is_active }) => is_active),
      records,
    }));
    this.setState({ isLoading: false, loaded });
  };

  private readonly busyKey = ({ id }: RuleTemplateItem) => `${this.props.scope.user_id} ${id}`;

  /** The platform takes all channels of a rule at once: the others go back as they are stored now. */
  private async saveChannel(
    scope: ChannelScope,
    rules: readonly RuleTemplateItem[],
    key: Channel["key"],
    value: boolean,
  ) {
    const records = await scope.loadRecords();
    const isBarred = (rule: RuleTemplateItem, record?: UserAlertRule) =>
      isFixed(record, key) || scope.hides(rule, record, key);
    const entries = entriesFor(rules, records, key, value, isBarred);
    await scope.save(entries);
    return { entries, barred: rules.filter((rule) => isBarred(rule, recordOf(records, rule))).length };
  }

  private async toggleAlertStatus(rule: RuleTemplateItem, { key }: Channel, value: boolean) {
    const { scope } = this.props;
    const row = this.busyKey(rule);
    this.setState(({ busy }) => ({ busy: { ...busy, [row]: key } }));
    const outcome = await settled(this.saveChannel(scope, [rule], key, value));
    if (outcome.kind !== "done") notifyUser("error", outcome.message, "toast");
    this.setState(({ busy, loaded }) => ({
      busy: { ...busy, [row]: undefined },
      loaded: shareOf(loaded, (list) =>
        outcome.kind === "done" && list.user_id === scope.user_id
          ? { ...list, records: withEntries(list.records, outcome.reply.entries) }
          : list,
      ),
    }));
  }

  private async toggleMultipleAlertStatus(
    rules: RuleTemplateItem[],
    { key, label }: Channel,
    value: boolean,
  ) {
    const { scope } = this.props;
    this.setState({ isLoading: true });
    const outcome = await settled(this.saveChannel(scope, rules, key, value));
    if (outcome.kind !== "done") notifyUser("error", outcome.message, "toast");
    else if (outcome.reply.barred > 0)
      notifyUser(
        "warning",
        `${label} can't be changed for ${outcome.reply.barred} of the selected rules.`,
        "toast",
      );
    await this.getRulesForUser();
  }

  private readonly onSelectedUserRulesChange = (selectedUserRules: number[]) =>
    this.setState(({ onlySelected }) => ({
      selectedUserRules,
      onlySelected: onlySelected && selectedUserRules.length > 0,
    }));

  private selectionBar(ticked: RuleTemplateItem[], shown: readonly RuleTemplateItem[]) {
    const { scope } = this.props;
    const { onlySelected, isLoading, busy } = this.state;
    const menu = (label: string, value: boolean) => ({
      label,
      shown: ticked.length >= scope.bulkFrom,
      // The records that are loaded afterwards must hold every switch, also those of other rows.
      allowed: scope.mayEdit && !isLoading && !Object.values(busy).some(Boolean),
      choices: scope.channels.map((channel) => ({
        label: channel.label,
        run: () =>
          askIfHidden(`${label} ${channel.label}`, ticked, shown, () => {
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

  override render() {
    const { scope } = this.props;
    const { isLoading, busy, search, selectedUserRules: ids, onlySelected } = this.state;
    const { rules = [], records = [] } = replyIn(this.loaded) ?? {};
    const ticked = rules.filter(({ id }) => ids.includes(id));
    const shown = (onlySelected ? ticked : rules).filter((rule) => matches(scope.nameOf(rule), search));
    const canTick = isWiderThanPhone();
    return (
      <div className="channel-table">
        <TickedRows
          title={
            <SearchableTitle
              text="Rule Templates for "
              highlighted={scope.name}
              label="Search the rules"
              search={search}
              onSearch={(text) => this.setState({ search: text })}
            />
          }
          rows={shareOf(this.loaded, () => shown)}
          onRetry={this.getRulesForUser}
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
