import { Component } from "react";
import { isEqual } from "es-toolkit";
import { laidOver } from "@/data/laid-over";
import { listOf } from "@/data/lenient";
import type { Fields, Named, ThingAttributes, ThingInfo, ThingRecord } from "@/data/records";
import { remember } from "@/data/remember";
import type { Failure } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTabs } from "@/kit/controls/AntTabs";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { askFirst } from "@/kit/feedback/ask-first";
import { confirmDiscard, confirmTabChange } from "@/kit/feedback/confirm-discard";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { MayBeAdded } from "@/kit/feedback/MayBeAdded";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Sender, Sending } from "@/kit/feedback/Sending";
import { FormActions } from "@/kit/forms/FormActions";
import { HoldsEntries } from "@/kit/forms/HoldsEntries";
import { firstProblem } from "@/kit/forms/problems";
import { deviceIdsOf } from "../shared/configurations";
import { saveThing } from "../shared/save-thing";
import type { EditedSystems } from "../systems/ConfigTemplateForm";
import { DeviceConfigSyncForm } from "../systems/DeviceConfigSyncForm";
import { namedChoices, type SettingField } from "../systems/fields";
import { SettingFields } from "../systems/SettingFields";
import {
  type AssetDraft,
  draftOf,
  isChanged,
  problemsOf,
  recordOf,
  withSystemEntries,
  withThingType,
} from "./asset-draft";
import { listPathOf } from "./AssetFrame";
import { DeviceParameters, DevicePicker, getTabName } from "./DeviceParameters";
import type { TypeOffer } from "./load";
import { ThingInfoForm } from "./ThingInfoForm";

export type AssetIds = Record<"customer_id" | "application_id" | "thing_id", string>;

const tabs = [
  { key: "general", label: "General" },
  { key: "device-config", label: "Device Config" },
  { key: "machine-info", label: "Machine Info" },
];

const NO_DEVICE = "Please add at least one device first";
const NO_PARAMETER = "Please select at least one parameter first";

interface Props {
  page: DevicePageProps;
  ids: AssetIds;
  thing: ThingInfo;
  /** When the thing was asked for: a save that has ended since knows better. */
  askedAt: number;
  offer: TypeOffer;
  devices_options: Named[];
  stockFailure?: Failure;
  onRetry(): void;
}

interface State {
  /** As loaded, then as last saved. */
  saved: ThingInfo;
  draft: AssetDraft;
  systems: EditedSystems;
  isInfoEdited: boolean;
}

export class AssetTabs extends Component<Props, State> {
  override state: State = this.processData(this.props.thing);
  private savedAt = 0;
  private readonly draftOf = remember(draftOf);

  private processData(saved: ThingInfo) {
    return {
      saved,
      draft: draftOf(saved, this.props.offer.categories),
      systems: {},
      isInfoEdited: false,
    };
  }

  /** What the form began with. */
  private get first() {
    return this.draftOf(this.state.saved, this.props.offer.categories);
  }

  override componentDidUpdate({ thing: former }: Props) {
    const { thing, askedAt } = this.props;
    if (former !== thing && askedAt > this.savedAt && !this.isEdited()) this.follow(thing);
  }

  /**
   * What was changed since it was sent stays, and so does what was in the other tabs: a place alone is left there
   * without a question.
   */
  private follow(saved: ThingInfo, sent = this.first) {
    const next = this.processData(saved);
    this.setState(({ draft }) => ({ ...next, draft: laidOver(next.draft, sent, draft) }));
  }

  private isEdited() {
    const { saved, draft, systems, isInfoEdited } = this.state;
    const configurations = listOf(saved.configurations);
    // A template that was chosen and taken back is no change.
    const configured = withSystemEntries({ configurations }, systems, this.props.ids.application_id);
    return (
      isInfoEdited || !isEqual(configured.configurations, configurations) || isChanged(this.first, draft)
    );
  }

  private get tab() {
    return (tabs.find(({ key }) => key === this.props.page.match.params["section"]) ?? tabs[0]!).key;
  }

  private readonly discard = () => this.setState(({ saved }) => this.processData(saved));

  private readonly change = (changed: Partial<AssetDraft>) =>
    this.setState(({ draft }) => ({ draft: { ...draft, ...changed } }));

  private readonly onParamsChange = (changed: Fields) => {
    if (!("thingType" in changed)) return this.change(changed);
    const { categories } = this.props.offer;
    const type = Number(changed["thingType"]);
    const name = categories.find(({ id }) => Number(id) === type)?.name;
    const { saved } = this.state;
    const loses = type !== Number(saved.category) && deviceIdsOf(saved).length > 0;
    const loss = loses ? " The system templates of its devices go with the former type." : "";
    askFirst({
      title: "Change Thing Type",
      about: saved.name,
      content: `Are you sure you want to change Thing Type to ${name}?${loss}`,
      isDangerous: true,
      onOk: () =>
        this.setState(({ draft }) => ({ draft: withThingType(draft, type, categories, this.first) })),
    });
  };

  private readonly onParentTabsChange = (key: string) => {
    const { history, location } = this.props.page;
    const { draft } = this.state;
    if (key === "device-config" && Object.keys(draft.ticks).length === 0)
      return notifyUser("error", draft.devices.length > 0 ? NO_PARAMETER : NO_DEVICE);
    const open = () => history.replace(location.pathname.replace(/[^/]+\/?$/, key));
    if (!this.isEdited()) return open();
    confirmTabChange(() => {
      this.discard();
      open();
    });
  };

  private readonly untouched = (thing: ThingInfo) =>
    recordOf(this.processData(thing).draft, thing, this.props.offer.categories);

  private save(
    send: Sender["send"],
    doneText: string,
    edited: ThingRecord,
    { untouched = this.untouched, sent }: { untouched?(thing: ThingInfo): ThingRecord; sent?: AssetDraft },
  ) {
    const { customer_id, application_id, thing_id } = this.props.ids;
    const ids = { client_id: customer_id, application_id, thing_id };
    const edit = { read: this.state.saved, edited, untouched };
    const job = async (endIfLeft: () => void) => {
      const outcome = await saveThing(ids, edit, endIfLeft, { rental: true });
      if (outcome.kind === "done") {
        this.savedAt = performance.now();
        this.follow(outcome.reply, sent);
      }
      return outcome;
    };
    void send(job, { doneText });
  }

  private saveThingsData(send: Sender["send"]) {
    const { ids, offer } = this.props;
    const { draft, systems, saved } = this.state;
    const problem = firstProblem(problemsOf(draft, this.first));
    if (problem) return notifyUser("error", problem);
    const record = withSystemEntries(recordOf(draft, saved, offer.categories), systems, ids.application_id);
    this.save(send, "Thing configured successfully", record, { sent: draft });
  }

  private saveMachineInfo(send: Sender["send"], thing_details: ThingAttributes) {
    const untouched = (thing: ThingInfo) => ({
      ...this.untouched(thing),
      configurations: thing.configurations,
    });
    const edited = { ...untouched(this.state.saved), thing_details };
    this.save(send, "Thing Configured successfully", edited, { untouched });
  }

  private general() {
    const { ids, offer, devices_options, stockFailure, onRetry } = this.props;
    const { draft } = this.state;
    const fields: SettingField[] = [
      { name: "thingId", label: "Thing ID", isLocked: true },
      { name: "thingName", label: "Thing Name", placeholder: "Type Thing Name", isRequired: true },
      {
        name: "thingType",
        label: "Thing Type",
        placeholder: "Select Thing Type",
        isRequired: true,
        options: namedChoices(offer.typesOf(ids.application_id)),
      },
      { name: "applicationName", label: "Application", isLocked: true },
      { name: "latitude", label: "Latitude", kind: "latitude" },
      { name: "longitude", label: "Longitude", kind: "longitude" },
      { name: "address", label: "Address" },
    ];
    const values = { ...draft, thingId: ids.thing_id, applicationName: offer.nameOf(ids.application_id) };
    return (
      <>
        <div className="klvr-card asset-form">
          <SettingFields edit_mode fields={fields} values={values} onChange={this.onParamsChange} />
          <DevicePicker
            choice={draft}
            stored={this.first.thingType === draft.thingType ? this.first : undefined}
            options={devices_options}
            onChange={this.change}
          />
          {stockFailure && (
            <FailedNotice
              isLine
              message="The unassigned devices could not be loaded."
              failure={stockFailure}
              onRetry={onRetry}
            />
          )}
        </div>
        <DeviceParameters withEmpty choice={draft} options={devices_options} onChange={this.change} />
      </>
    );
  }

  private deviceConfig() {
    const { page, ids, devices_options } = this.props;
    const { saved, draft, systems } = this.state;
    const devices = deviceIdsOf(saved).map((id) => ({ id, name: getTabName(devices_options, id) }));
    if (devices.length === 0) return <p className="klvr-card thing-hint">{NO_DEVICE}</p>;
    return (
      <div className="klvr-card">
        <DeviceConfigSyncForm
          page={page}
          owner={{ client_id: ids.customer_id, application_id: ids.application_id, rental: true }}
          category={Number(saved.category)}
          catalogue={draft.catalogue}
          thing={saved}
          devices={devices}
          edited={systems}
          onChange={(change) => this.setState((now) => ({ systems: change(now.systems) }))}
        />
      </div>
    );
  }

  private readonly page = ({ isBusy, isHeld, doubt, send }: Sender) => {
    const { page, ids } = this.props;
    const { saved, draft } = this.state;
    const { tab } = this;
    return (
      <>
        <HoldsEntries when={() => this.isEdited() || !isEqual(this.first, draft)} />
        <AntTabs activeKey={tab} items={tabs} onChange={this.onParentTabsChange} />
        {tab === "general" && this.general()}
        {tab === "device-config" && this.deviceConfig()}
        {tab === "machine-info" && (
          <ThingInfoForm
            client_id={ids.customer_id}
            application_id={ids.application_id}
            category_id={Number(saved.category)}
            stored={saved.thing_details}
            isBusy={isBusy}
            onEdited={(isInfoEdited) => this.setState({ isInfoEdited })}
            saveThingsData={(attributes) => this.saveMachineInfo(send, attributes)}
          />
        )}
        <MayBeAdded doubt={doubt} listPath={listPathOf(page)} />
        {tab !== "machine-info" && (
          <FormActions>
            <AntButton onClick={() => confirmDiscard(this.discard)}>Discard Changes</AntButton>
            <AntButton disabled>Save as Template</AntButton>
            <AntButton type="primary" disabled={isBusy} onClick={() => this.saveThingsData(send)}>
              Configure
            </AntButton>
          </FormActions>
        )}
        {isHeld && <BusyCover visible />}
      </>
    );
  };

  override render() {
    return <Sending showsDoubt>{this.page}</Sending>;
  }
}
