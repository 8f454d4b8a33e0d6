import { Component, type ReactNode } from "react";
import { isNil, omitBy, pick } from "es-toolkit";
import type { TextLookup, UserPreferences } from "@/data/access";
import type { Id } from "@/data/requests/endpoint";
import { updateUserPreferences } from "@/data/endpoints/session";
import { clockOptions, timeZoneOptions } from "@/data/preference-choices";
import { changesTo, holdsEdits } from "@/data/edits";
import { userZone } from "@/data/time";
import { outcomeOf } from "@/data/requests/outcome";
import { AntModal } from "@/kit/controls/AntModal";
import { AntSelect, type AntSelectProps } from "@/kit/controls/AntSelect";
import { searchByLabelOrValue } from "@/kit/controls/options";
import { HeldFields } from "@/kit/feedback/HeldFields";
import { Sending } from "@/kit/feedback/Sending";

interface Props {
  t: TextLookup;
  user_id: Id;
  client_id: Id;
  application_id: Id;
  user_preferences: UserPreferences;
  onSaved(preferences: UserPreferences): void;
  closePreferenceModal(): void;
}

type Choices = Pick<UserPreferences, "timezone" | "time_format" | "unit" | "language">;

interface State {
  choices: Choices;
}

const units = [
  { value: "°C", label: "Degree Celsius (°C)" },
  { value: "°F", label: "Degree Fahrenheit (°F)" },
  { value: "K", label: "Kelvin (K)" },
];
const languages = [
  { value: "en", label: "English" },
  { value: "it", label: "Italian" },
];

export default class PreferencesModal extends Component<Props, State> {
  override state: State = {
    choices: {
      timezone: userZone(),
      time_format: "24_hr",
      unit: "K",
      language: "en",
      ...omitBy(pick(this.props.user_preferences, ["timezone", "time_format", "unit", "language"]), isNil),
    },
  };

  /** What the dialog shows in place of a preference that nobody has set is no choice of the user. */
  private readonly shown = this.state.choices;
  private readonly zones = timeZoneOptions(this.state.choices.timezone);

  private readonly changePreference = async () => {
    const { user_id, client_id, application_id, onSaved } = this.props;
    const { choices } = this.state;
    // The others may have been changed in another window since this one began.
    const changes = changesTo<Choices>(this.shown, choices);
    const outcome = await outcomeOf(updateUserPreferences({ user_id, client_id, application_id }, changes));
    if (outcome.kind === "done") onSaved(choices);
    return outcome;
  };

  private renderChoice<Name extends keyof Choices>(
    name: Name,
    label: ReactNode,
    options: { value: string; label: string }[],
    showSearch: AntSelectProps["showSearch"] = false,
  ) {
    const id = `preference-${name}`;
    return (
      <>
        <label htmlFor={id}>{label} :</label>
        <AntSelect
          id={id}
          value={this.state.choices[name]}
          options={options}
          showSearch={showSearch}
          onChange={(value: Choices[Name]) =>
            this.setState(({ choices }) => ({ choices: { ...choices, [name]: value } }))
          }
        />
      </>
    );
  }

  override render() {
    const { t, closePreferenceModal } = this.props;
    const ends = { doneText: "Preferences changed", onDone: closePreferenceModal };
    // Saved preferences begin the page anew, and what is typed there is gone.
    const isUnchanged = holdsEdits(this.shown, this.state.choices);
    return (
      <Sending>
        {({ isBusy, isHeld, send }) => (
          <AntModal
            visible
            className="preference-modal"
            title={t("change_preferences")}
            width={480}
            centered
            closable={false}
            maskClosable={false}
            keyboard={false}
            okText={t("ok")}
            cancelText={t("cancel")}
            // The kit hears no "Cancel" meanwhile: who has waited long enough may leave.
            confirmLoading={isHeld}
            okButtonProps={{ loading: isBusy }}
            onOk={isUnchanged ? closePreferenceModal : () => send(this.changePreference, ends)}
            onCancel={closePreferenceModal}
          >
            <HeldFields isHeld={isHeld}>
              <div className="preference-rows">
                {this.renderChoice("timezone", "Time Zone", this.zones, searchByLabelOrValue)}
                {this.renderChoice("time_format", "Time Format", clockOptions)}
                {this.renderChoice("unit", t("temp_unit"), units)}
                {this.renderChoice("language", t("language"), languages)}
              </div>
            </HeldFields>
          </AntModal>
        )}
      </Sending>
    );
  }
}
