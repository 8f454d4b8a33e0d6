import { Component, createRef } from "react";
import { addThings } from "@/data/endpoints/things";
import type { Fields } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { AntButton } from "@/kit/controls/AntButton";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { askFirst } from "@/kit/feedback/ask-first";
import { Asked } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { MayBeAdded } from "@/kit/feedback/MayBeAdded";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Sender, Sending } from "@/kit/feedback/Sending";
import { FormActions } from "@/kit/forms/FormActions";
import { type Problems, showFirstProblem } from "@/kit/forms/problems";
import { namedChoices } from "../systems/fields";
import { SettingFields } from "../systems/SettingFields";
import { type AssetDraft, draftOf, problemsOf, recordOf, withThingType } from "./asset-draft";
import { AssetFrame, goBackToList, listPathOf } from "./AssetFrame";
import { DeviceParameters, DevicePicker } from "./DeviceParameters";
import { loadOffer, loadStock, type Offer } from "./load";

interface Props {
  page: DevicePageProps;
  offer: Offer;
}

interface State {
  applicationName?: number;
  draft: AssetDraft;
  wasStopped?: boolean;
}

class NewAsset extends Component<Props, State> {
  override state: State = { draft: draftOf() };
  private readonly form = createRef<HTMLDivElement>();

  private get problems(): Problems {
    const { applicationName, draft } = this.state;
    return { applicationName: !applicationName && "Application Name is Required", ...problemsOf(draft) };
  }

  private readonly change = (changed: Partial<AssetDraft>) =>
    this.setState(({ draft }) => ({ draft: { ...draft, ...changed } }));

  private readonly discardChanges = () =>
    this.setState({ applicationName: undefined, draft: draftOf(), wasStopped: false });

  private chooseApplication(applicationName: number) {
    const apply = () =>
      this.setState(({ draft }) => ({
        applicationName,
        draft: { ...draftOf(), thingName: draft.thingName },
      }));
    if (!this.state.applicationName) return apply();
    askFirst({
      title: "Change Application Name",
      about: this.state.draft.thingName,
      content: `Are you sure you want to change Application to ${this.props.offer.nameOf(applicationName)} ?`,
      isDangerous: true,
      onOk: apply,
    });
  }

  private chooseType(type: number) {
    const { categories } = this.props.offer;
    const apply = () => this.setState(({ draft }) => ({ draft: withThingType(draft, type, categories) }));
    if (!this.state.draft.thingType) return apply();
    const name = categories.find(({ id }) => Number(id) === type)?.name;
    askFirst({
      title: "Change Thing Type",
      about: this.state.draft.thingName,
      content: `Are you sure you want to change Thing Type to ${name} ?`,
      isDangerous: true,
      onOk: apply,
    });
  }

  private readonly onParamsChange = (changed: Fields) => {
    if ("applicationName" in changed) this.chooseApplication(Number(changed["applicationName"]));
    else if ("thingType" in changed) this.chooseType(Number(changed["thingType"]));
    else this.change(changed);
  };

  private readonly askToDiscard = () =>
    askFirst({
      title: "Discard Changes",
      about: this.state.draft.thingName,
      content: "Are you sure you want to discard changes?",
      okText: "Discard",
      isDangerous: true,
      onOk: this.discardChanges,
    });

  private saveThingsData(send: Sender["send"], next: () => void) {
    const { applicationName, draft } = this.state;
    const problems = Object.values(this.problems).filter((problem) => problem !== false);
    for (const problem of problems) notifyUser("error", problem);
    if (problems.length > 0)
      return this.setState({ wasStopped: true }, () => showFirstProblem(this.form.current));
    const ids = { client_id: this.props.page.client_id, application_id: applicationName! };
    const add = () => outcomeOf(addThings(ids, { things: [recordOf(draft)] }, { rental: true }));
    void send(add, { doneText: "Thing added successfully", onDone: next });
  }

  private readonly page = ({ isBusy, isHeld, doubt, send }: Sender) => {
    const { page, offer } = this.props;
    const { applicationName, draft, wasStopped } = this.state;
    const fields = [
      {
        name: "applicationName",
        isRequired: true,
        label: "Application Name",
        placeholder: "Select Application Name",
        options: namedChoices(offer.applications),
      },
      { name: "thingName", label: "Thing Name", placeholder: "Type Thing Name", isRequired: true },
      {
        name: "thingType",
        label: "Thing Type",
        placeholder: "Select Thing Type",
        isRequired: true,
        options: namedChoices(offer.typesOf(applicationName)),
      },
    ];
    return (
      <Asking question={applicationName} waits={!applicationName} ask={() => loadStock(page.client_id)}>
        {({ data: options = [], failure, retry }) => (
          <>
            <div ref={this.form} className="klvr-card asset-form">
              <SettingFields
                edit_mode
                fields={fields}
                values={{ ...draft, applicationName }}
                problems={wasStopped ? this.problems : undefined}
                onChange={this.onParamsChange}
              />
              <DevicePicker choice={draft} options={options} onChange={this.change} />
              {failure && (
                <FailedNotice
                  isLine
                  message="The unassigned devices could not be loaded."
                  failure={failure}
                  onRetry={retry}
                />
              )}
            </div>
            <DeviceParameters choice={draft} options={options} onChange={this.change} />
            <MayBeAdded doubt={doubt} listPath={listPathOf(page)} />
            <FormActions>
              <AntButton onClick={this.askToDiscard}>Discard</AntButton>
              <AntButton disabled={isBusy} onClick={() => this.saveThingsData(send, this.discardChanges)}>
                {"Save & Add New"}
              </AntButton>
              <AntButton
                type="primary"
                disabled={isBusy}
                onClick={() => this.saveThingsData(send, () => goBackToList(page))}
              >
                Save
              </AntButton>
            </FormActions>
            {isHeld && <BusyCover visible />}
          </>
        )}
      </Asking>
    );
  };

  override render() {
    return <Sending showsDoubt>{this.page}</Sending>;
  }
}

/** Adds a rental asset for the signed-in client. */
export const AssetAdd = (page: DevicePageProps) => (
  <AssetFrame page={page} right="ThingManagement:Add" title="Things Addition" heading="Add Thing">
    <Asked ask={() => loadOffer(page.client_id)}>{(offer) => <NewAsset page={page} offer={offer} />}</Asked>
  </AssetFrame>
);
