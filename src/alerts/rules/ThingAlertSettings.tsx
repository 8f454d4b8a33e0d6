import { Component } from "react";
import { readQuery } from "@/data/page-paths";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { namedOrFirst } from "../address";
import { isStation } from "../records/rules";
import { Choice } from "../settings/Choice";
import type { TabProps } from "../settings/page-props";
import { SettingsFrame } from "../settings/SettingsFrame";
import { type AlertThings, loadThings } from "../settings/things";
import { turnTo } from "../settings/turn-to";
import { quickOptionsFor } from "./quick-options";
import { RuleQuickOptionsModal } from "./RuleQuickOptionsModal";
import { RuleTemplateList } from "./RuleTemplateList";
import { thingScope } from "./scopes";

interface State {
  showQuickOptions: boolean;
  revision: number;
}

/** The rules of one thing at a time; the address says which. */
export class ThingAlertSettings extends Component<TabProps, State> {
  override state: State = { showQuickOptions: false, revision: 0 };

  private readonly chooseThing = (thingId: number) => turnTo(this.props.page, { thingId });

  private readonly openQuickOptions = () => this.setState({ showQuickOptions: true });

  private readonly closeQuickOptions = () =>
    this.setState(({ revision }) => ({ showQuickOptions: false, revision: revision + 1 }));

  private readonly layOut = (answer: Answer<AlertThings>) => {
    const { page, of, choices } = this.props;
    const { showQuickOptions, revision } = this.state;
    const things = answer.data?.things;
    const thing = things && namedOrFirst(things, readQuery(page.location.search)["thingId"]);
    return (
      <SettingsFrame
        page={page}
        answer={answer}
        onQuickOptions={thing && !isStation(thing.category) ? this.openQuickOptions : undefined}
        choices={
          <>
            {choices}
            {things && (
              <Choice
                label="Things :"
                placeholder="Select a Thing"
                entries={things}
                chosen={thing}
                onChoose={this.chooseThing}
              />
            )}
          </>
        }
      >
        {thing ? (
          <RuleTemplateList scope={thingScope(page, of, thing)} revision={revision} />
        ) : (
          <NoDataComponent height="50vh" page_name="thing" text="No things with alert rules" />
        )}
        {showQuickOptions && things && (
          <RuleQuickOptionsModal
            things={things}
            options={quickOptionsFor(page, of, things)}
            onClose={this.closeQuickOptions}
          />
        )}
      </SettingsFrame>
    );
  };

  override render() {
    return (
      <Asking question={this.props.of} ask={() => loadThings(this.props.of)}>
        {this.layOut}
      </Asking>
    );
  }
}
