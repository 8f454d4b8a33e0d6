import { Component } from "react";
import { isEqual } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { Fields, Named, ThingAttributes, ThingInfo, ThingRecord } from "@/data/records";
import { type Failure, settled } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTabs } from "@/kit/controls/AntTabs";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { confirmDiscard, confirmTabChange } from "@/kit/feedback/confirm-discard";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
import { FormActions } from "@/kit/forms/FormActions";
import { deviceIdsOf } from "../shared/configurations";
import { laidOver } from "../shared/laid-over";
import { replaceThing } from "../shared/replace-thing";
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
import { DeviceParameters, DevicePicker, getTabName } from "./DeviceParameters";
import type { Offer } from "./load";
import { askFirst } from "./questions";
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
  offer: Offer;
  devices_options: Named[];
  stockFailure?: Failure;
  /** Gets what tells whether something would be lost, for the way back. */
  unsaved: { current?: () => boolean };
}

interface State {
  /** As loaded, then as last saved. */
  saved: ThingInfo;
  draft: AssetDraft;
  systems: EditedSystems;
  isInfoEdited: boolean;
  form_submission_in_process: boolean;
}

export class AssetTabs extends Component<Props, State> {
  override state: State = { ...this.processData(this.props.thing), form_submission_in_process: false };
  private savedAt = 0;

  private processData(saved: ThingInfo) {
    return {
      saved,
      draft: draftOf(saved, this.props.offer.categories),
      systems: {},
      isInfoEdited: false,
    };
  }

  override componentDidMount() {
    this.props.unsaved.current = () => this.isEdited();
  }

  override componentDidUpdate({ thing: former }: Props) {
    const { thing, askedAt } = this.props;
    if (former !== thing && askedAt > this.savedAt && !this.isEdited()) this.follow(thing);
  }

  override componentWillUnmount() {
    this.props.unsaved.current = undefined;
  }

  /** What was changed in the other tabs stays: a place alone is left there without a question. */
  private follow(saved: ThingInfo) {
    this.setState((before) => {
      const next = this.processData(saved);
      return { ...next, draft: laidOver(next.draft, this.processData(before.saved).draft, before.draft) };
    });
  }

  private isEdited() {
    const { saved, draft, systems, isInfoEdited } = this.state;
    const configurations = listOf(saved.configurations);
    // A template that was chosen and taken back is no change.
    const configured = withSystemEntries({ configurations }, systems, this.props.ids.application_id);
    return (
      isInfoEdited ||
      !isEqual(configured.configurations, configurations) ||
      isChanged(this.processData(saved).draft, draft)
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
    askFirst("Change Thing Type", `Are you sure you want to change Thing Type to ${name}?${loss}`, () =>
      this.setState(({ draft }) => ({ draft: withThingType(draft, type, categories) })),
    );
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

  /** Gives the record as it is stored now, or nothing when it was not taken. */
  private async send(edited: ThingRecord, doneText: string, untouched = this.untouched) {
    if (this.state.form_submission_in_process) return undefined;
    const { customer_id, application_id, thing_id } = this.props.ids;
    this.setState({ form_submission_in_process: true });
    const edit = { read: this.state.saved, edited, untouched };
    const outcome = await settled(
      replaceThing({ client_id: customer_id, application_id, thing_id }, edit, { rental: true }),
    );
    this.setState({ form_submission_in_process: false });
    tellOutcome(outcome, doneText);
    if (outcome.kind !== "done") return undefined;
    this.savedAt = performance.now();
    return outcome.reply;
  }

  private readonly saveThingsData = async () => {
    const { ids, offer } = this.props;
    const { draft, systems } = this.state;
    const [problem] = problemsOf(draft, this.processData(this.state.saved).draft);
    if (problem) return notifyUser("error", problem);
    const record = withSystemEntries(
      recordOf(draft, this.state.saved, offer.categories),
      systems,
      ids.application_id,
    );
    const saved = await this.send(record, "Thing configured successfully");
    if (saved) this.setState(this.processData(saved));
  };

  private readonly saveMachineInfo = async (thing_details: ThingAttributes) => {
    const untouched = (thing: ThingInfo) => ({
      ...this.untouched(thing),
      configurations: thing.configurations,
    });
    const edited = { ...untouched(this.state.saved), thing_details };
    const saved = await this.send(edited, "Thing Configured successfully", untouched);
    if (saved) this.follow(saved);
  };

  private general() {
    const { ids, offer, devices_options, stockFailure } = this.props;
    const { draft } = this.state;
    const fields: SettingField[] = [
      { name: "thingId", label: "Thing ID", isLocked: true },
      { name: "thingName", label: "Thing Name", placeholder: "Type Thing Name" },
      {
        name: "thingType",
        label: "Thing Type",
        placeholder: "Select Thing Type",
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
            stored={this.processData(this.state.saved).draft}
            options={devices_options}
            onChange={this.change}
          />
          {stockFailure && (
            <FailedNotice
              isLine
              message="The unassigned devices could not be loaded."
              failure={stockFailure}
            />
          )}
        </div>
        <DeviceParameters choice={draft} options={devices_options} onChange={this.change} />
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

  override render() {
    const { ids } = this.props;
    const { saved, form_submission_in_process } = this.state;
    const { tab } = this;
    return (
      <>
        <AntTabs activeKey={tab} items={tabs} onChange={this.onParentTabsChange} />
        {tab === "machine-info" ? (
          <ThingInfoForm
            client_id={ids.customer_id}
            application_id={ids.application_id}
            category_id={Number(saved.category)}
            stored={saved.thing_details}
            form_submission_in_process={form_submission_in_process}
            onEdited={(isInfoEdited) => this.setState({ isInfoEdited })}
            saveThingsData={this.saveMachineInfo}
          />
        ) : (
          <>
            {tab === "general" ? this.general() : this.deviceConfig()}
            <FormActions>
              <AntButton onClick={() => confirmDiscard(this.discard)}>Discard Changes</AntButton>
              <AntButton disabled>Save as Template</AntButton>
              <AntButton type="primary" onClick={this.saveThingsData}>
                Configure
              </AntButton>
            </FormActions>
          </>
        )}
        {form_submission_in_process && <BusyCover visible />}
      </>
    );
  }
}
