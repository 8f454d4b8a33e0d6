import { Component } from "react";
import { readQuery } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import { isPhone } from "@/data/screen";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { namedOrFirst } from "../address";
import { Choice } from "../settings/Choice";
import type { TabProps } from "../settings/page-props";
import { SettingsFrame } from "../settings/SettingsFrame";
import { type AlertThings, loadThings } from "../settings/things";
import { turnTo } from "../settings/turn-to";
import { AlertThingList, AlertThingSelect } from "./AlertThingList";
import { channelsOf } from "./entries";
import { QuickOptionsModal } from "./QuickOptionsModal";
import { thingChannels } from "./scopes";
import { UserRuleList } from "./UserRuleList";
import { loadUsers, type OfferedUsers, type UserOption } from "./users";

interface Props extends TabProps {
  /** The page is a partner's own, not that of one customer. */
  isOfPartner: boolean;
  /** The channels that the application has. */
  media: string[];
}

interface State {
  showQuickOptions: boolean;
  revision: number;
}

/** The channels of one user for the rules of one thing; the address says which. */
export class UserAlertSettings extends Component<Props, State> {
  override state: State = { showQuickOptions: false, revision: 0 };

  private readonly load = () => {
    const { page, of, isOfPartner } = this.props;
    return Promise.all([loadThings(of), loadUsers(page, of, isOfPartner)]);
  };

  private choose(changes: { thingId: number } | { userId: number }) {
    turnTo(this.props.page, changes);
  }

  private readonly openQuickOptions = () => this.setState({ showQuickOptions: true });

  private readonly closeQuickOptions = () =>
    this.setState(({ revision }) => ({ showQuickOptions: false, revision: revision + 1 }));

  private table(thing?: Thing, user?: UserOption) {
    if (!thing) return <NoDataComponent height="50vh" page_name="thing" text="No things with alert rules" />;
    if (!user)
      return <NoDataComponent height="50vh" page_name="customer" text="No users in this application" />;
    const scope = thingChannels(this.props, thing, user.id, this.props.media);
    return <UserRuleList scope={scope} revision={this.state.revision} />;
  }

  private readonly layOut = (answer: Answer<[AlertThings, OfferedUsers]>) => {
    const { page, of, choices, media } = this.props;
    if (!answer.data) return <SettingsFrame page={page} choices={choices} answer={answer} />;
    const [things, { users, entries, failure }] = answer.data;
    const query = readQuery(page.location.search);
    const named = query["userId"];
    // Nobody else's switches take the place of a user whose list didn't come.
    const isMissing = failure && named && !users.some(({ id }) => String(id) === named);
    const user = isMissing ? undefined : namedOrFirst(users, named);
    const thing = namedOrFirst(things.things, query["thingId"]);
    const thingChoice = {
      ...things,
      chosen: thing,
      onChoose: (thingId: number) => this.choose({ thingId }),
    };
    return (
      <SettingsFrame
        page={page}
        onQuickOptions={thing && this.openQuickOptions}
        choices={
          <>
            {choices}
            <Choice
              label="Users :"
              entries={entries}
              chosen={user}
              onChoose={(userId) => this.choose({ userId })}
            />
            {isPhone() && <AlertThingSelect {...thingChoice} />}
          </>
        }
      >
        {failure && (
          <FailedNotice
            isLine
            message="Some users could not be loaded."
            failure={failure}
            onRetry={answer.retry}
            onReturn={answer.renew}
          />
        )}
        <div id="user_settings">
          {thing && !isPhone() && <AlertThingList {...thingChoice} />}
          {!isMissing && this.table(thing, user)}
        </div>
        {this.state.showQuickOptions && (
          <QuickOptionsModal
            of={of}
            things={things.things}
            channels={channelsOf(media)}
            onClose={this.closeQuickOptions}
          />
        )}
      </SettingsFrame>
    );
  };

  override render() {
    return (
      <Asking question={this.props.of} ask={this.load}>
        {this.layOut}
      </Asking>
    );
  }
}
