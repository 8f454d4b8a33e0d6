import { Component } from "react";
import WarningOutlined from "@ant-design/icons/WarningOutlined";
import { isEqual } from "es-toolkit";
import { track } from "@/data/analytics";
import { getDeviceLinkStatus } from "@/data/endpoints/devices";
import { onlyOf } from "@/data/only";
import type { ThingInfo, ThingTemplateData } from "@/data/records";
import { remember } from "@/data/remember";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { type Failure, failureIn, outcomeOf, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isPhone } from "@/data/screen";
import type { DevicePageProps } from "@/devices";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { CommonModal } from "@/kit/dialogs/CommonModal";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { MayBeAdded } from "@/kit/feedback/MayBeAdded";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
import { knownKeys } from "../shared/catalogue";
import { deviceIdsOf, systemRecordsOf } from "../shared/configurations";
import { getDeviceGpsStatus, thingFormOptions, vendorDefaultParams } from "../shared/form-options";
import { templateDataOf } from "../shared/machine-info";
import { StockAssignments } from "../shared/owners";
import { SettingsSync } from "../shared/SettingsSync";
import * as changes from "./draft/changes";
import { draftOf, type FetchedTemplate, type ThingDraft } from "./draft/draft";
import { isGeneratorOnly, problemOf } from "./draft/record";
import { EditorFrame } from "./EditorFrame";
import { type Choices, findDevice, loadChoices, noChoices, thingTypeOptions } from "./load";
import { type Opening, withCustomer, withPossibleMode } from "./opening";
import { checkPellmoraCustomer, listPathOf, partiesOf } from "./parties";
import { checkSerialNo, sendThing } from "./save";
import { type EditorActions, Panels } from "./sections/Panels";

interface Props {
  page: DevicePageProps;
  opening: Opening;
  /** It was opened to edit a thing that had been shown. */
  isEditing: boolean;
  /** Opens it anew, on the thing as it is stored by then. */
  onEdit(): void;
}

interface State {
  draft: ThingDraft;
  choices: Choices;
  edit_mode: boolean;
  areChoicesLoading?: boolean;
  isBusy?: boolean;
  /** How many files are on their way: a save would leave them behind. */
  uploads: number;
  /** The device that was found to feed another thing. */
  linked_device?: number;
  linked_sl_no?: boolean;
  /** Of the last attempt to add the thing. */
  addFailure?: Failure;
}

/** Adds a thing, or changes one. It keeps one draft, of which all sections draw their part. */
export class ThingEditor extends Component<Props, State> {
  override state: State = {
    draft: this.props.opening.draft,
    choices: this.props.opening.choices,
    edit_mode: this.props.isEditing || isPhone() || !this.props.opening.draft.stored,
    uploads: 0,
  };
  /** What "Reset" goes back to. */
  private loaded = this.props.opening.draft;
  private savedAt = 0;
  private sync?: SettingsSync;
  private readonly requests = new RequestSlots();
  private readonly assignments = new StockAssignments();
  private readonly typeOptions = remember(thingTypeOptions);

  override componentDidMount() {
    this.sync = new SettingsSync();
    this.followThingTypes();
  }

  override componentDidUpdate({ opening: former }: Props, before: State) {
    const { page, opening } = this.props;
    // A phone keeps the page open for hours: until something is changed, it shows what others save.
    const isNews = former !== opening && opening.askedAt > this.savedAt;
    if (isNews && this.state.draft === this.loaded) {
      this.loaded = opening.draft;
      this.setState({ draft: opening.draft, choices: opening.choices });
    }
    if (!isEqual(partiesOf(page, before.draft), partiesOf(page, this.state.draft))) void this.getAPIData();
    if (before.choices !== this.state.choices) this.followThingTypes();
  }

  override componentWillUnmount() {
    this.requests.close();
    this.sync?.close();
  }

  private get thingTypes() {
    const { page, opening } = this.props;
    const { choices, draft } = this.state;
    return this.typeOptions(opening.basics, choices.allowed, draft.is_rental, checkPellmoraCustomer(page));
  }

  /** A type that is no longer offered goes, and the only one is chosen at once. */
  private followThingTypes() {
    const { stored, fields } = this.state.draft;
    const types = this.thingTypes;
    if (stored || types.some(({ id }) => id === fields.thingType)) return;
    const only = onlyOf(types)?.id;
    if (only !== fields.thingType) this.actions.onThingType(only);
  }

  private async getAPIData(isRetry = false) {
    const { page } = this.props;
    const isCurrent = this.requests.claim("choices");
    this.setState(({ draft, choices }) => ({
      areChoicesLoading: true,
      choices: draft.stored ? choices : { ...noChoices, allowed: choices.allowed },
    }));
    const choices = await loadChoices(page, partiesOf(page, this.state.draft));
    if (!isCurrent()) return;
    this.setState({ choices, areChoicesLoading: false });
    // Another failure is no reason to take back what was chosen.
    if (isRetry && choices.failure) return;
    this.change((draft) => {
      const { device } = draft;
      const isOffered = device === this.loaded.device || findDevice(choices, device);
      const next = { ...draft, device: isOffered ? device : this.loaded.device };
      return withPossibleMode(changes.withOfferedTemplates(next, choices), choices);
    });
  }

  private change = (change: changes.Change) => this.setState(({ draft }) => ({ draft: change(draft) }));

  /** Templates are applied all at once, or not at all. */
  private async apply(ids: string[], use: (draft: ThingDraft, fetched: FetchedTemplate[]) => ThingDraft) {
    const { page, opening } = this.props;
    const isCurrent = this.requests.claim("templates");
    this.setState({ isBusy: true });
    const fetched = await settled(opening.templates.fetch(page, this.state.draft, ids));
    if (!isCurrent()) return;
    this.setState({ isBusy: false });
    if (tellOutcome(fetched) && fetched.kind === "done") this.change((draft) => use(draft, fetched.reply));
  }

  private renderThingTemplate(thingTemplate: string) {
    const { thingTemplates, machineTemplates } = this.state.choices;
    const data = templateDataOf<ThingTemplateData>(
      thingTemplates.find(({ id }) => String(id) === thingTemplate),
    );
    const ids = systemRecordsOf(data).flatMap(({ template_id }) => (template_id ? String(template_id) : []));
    return this.apply(ids, (draft, systems) =>
      changes.withThingTemplate(draft, thingTemplate, (now) =>
        changes.renderThingTemplate(now, { data, systems, machineTemplates }),
      ),
    );
  }

  /** What is set up moves to another device; the first one gets what its thing usually has. */
  private handleChangeDeviceForm(device: number | undefined) {
    const { draft, choices } = this.state;
    const { thingTemplate, thingType = 0, vendorName } = draft.fields;
    const is_gps_available = getDeviceGpsStatus(findDevice(choices, device));
    this.change((now) => ({ ...now, device, is_gps_available }));
    if (!device) return;
    void this.askLinkStatus(device);
    if (Object.keys(draft.systems).length > 0) return;
    const usual = thingFormOptions.default_system_template[thingType];
    if (thingTemplate !== "custom") void this.renderThingTemplate(thingTemplate);
    else if (usual) void this.apply([String(usual)], changes.withSystemTemplates);
    else if (vendorName === vendorDefaultParams.vendor_id) {
      this.change((now) => ({
        ...now,
        selection: knownKeys(now.catalogue, (group) => vendorDefaultParams[group]),
      }));
    }
  }

  private async askLinkStatus(device: number) {
    if (device === this.loaded.device) return;
    const isCurrent = this.requests.claim("link");
    const { customer: client_id } = partiesOf(this.props.page, this.state.draft);
    const outcome = await outcomeOf(getDeviceLinkStatus({ client_id, device_id: device }));
    if (isCurrent() && outcome.kind === "done" && outcome.reply.is_linked)
      this.setState({ linked_device: device });
  }

  private readonly actions: EditorActions = {
    change: this.change,
    onCustomer: (id) =>
      this.change((draft) => withCustomer(this.props.page, this.props.opening.basics, draft, id)),
    onThingType: (id) => this.change((draft) => changes.withThingType(draft, this.categoryOf(id))),
    onThingTemplate: (thingTemplate) => {
      if (thingTemplate !== "custom" && this.state.draft.device)
        return void this.renderThingTemplate(thingTemplate);
      this.change((draft) => changes.resetData(draft, thingTemplate));
    },
    whileUploading: (upload) => {
      const count = (change: number) => this.setState(({ uploads }) => ({ uploads: uploads + change }));
      count(1);
      return upload.finally(() => count(-1));
    },
    onDevice: (id) => this.handleChangeDeviceForm(id),
    onSystemTemplates: (ids) => {
      if (this.state.draft.device) void this.apply(ids, changes.withSystemTemplates);
      else notifyUser("error", "Please Select a Device");
    },
  };

  private categoryOf(category?: number) {
    return this.props.opening.basics.categories.find(({ id }) => id === category);
  }

  private goBackToList = () => this.props.page.history.returnTo(listPathOf(this.props.page));

  private save(checksSerial: boolean) {
    if (this.state.isBusy) return;
    const problem = problemOf(this.state.draft);
    if (problem) notifyUser("error", problem);
    else void this.sync?.keepFor(this.saveThingsData(checksSerial));
  }

  private async saveThingsData(checksSerial: boolean) {
    const { page, opening } = this.props;
    const { draft, choices } = this.state;
    const isCurrent = this.requests.claim("save");
    this.setState({ isBusy: true, linked_sl_no: false, addFailure: undefined });
    if (checksSerial && (await checkSerialNo(partiesOf(page, draft), draft)))
      return this.setState({ isBusy: false, linked_sl_no: true });

    const category = this.categoryOf(draft.fields.thingType);
    track(draft.stored ? "Asset Configured" : "Asset Added", { "Asset Type": category?.name });
    const sent = await settled(sendThing(page, draft, choices, opening.basics, this.assignments));
    tellOutcome(sent, draft.stored ? "Thing Configured successfully" : "Thing Added successfully");
    if (sent.kind === "done" && !isGeneratorOnly(draft))
      this.sync?.start(deviceIdsOf(sent.reply).map(String));
    if (sent.kind === "done" && !isCurrent()) tellLostAnswer();
    if (!isCurrent()) return;
    this.setState({ isBusy: false, addFailure: draft.stored ? undefined : failureIn(sent) });
    if (sent.kind !== "done") return;
    if (!draft.stored) return this.goBackToList();
    this.savedAt = performance.now();
    const saved = { ...sent.reply, customer_id: draft.stored.customer_id } as ThingInfo;
    this.loaded = {
      ...draftOf(saved, this.categoryOf(Number(saved.category))),
      is_gps_available: draft.is_gps_available,
    };
    if (draft.namedSensor && changes.sensorTemplateOf(this.loaded, choices.systemTemplates))
      this.loaded = changes.withSensorSystem(this.loaded, draft.namedSensor.template);
    this.setState({ draft: this.loaded, edit_mode: isPhone() });
  }

  override render() {
    const { page, opening, onEdit } = this.props;
    const { draft, choices, edit_mode, isBusy, linked_device } = this.state;
    return (
      <EditorFrame
        draft={draft}
        edit_mode={edit_mode}
        isLoading={!draft.stored && Boolean(this.state.areChoicesLoading)}
        isUploading={this.state.uploads > 0}
        show_quick_switch={choices.systemTemplates?.length !== 0}
        onMode={(mode) => this.change((now) => ({ ...now, mode }))}
        onEdit={onEdit}
        onBack={this.goBackToList}
        onReset={() => this.setState({ draft: this.loaded })}
        onSave={() => this.save(true)}
      >
        {choices.failure && (
          <FailedNotice
            isLine
            message="Some choices could not be loaded."
            failure={choices.failure}
            onRetry={() => void this.getAPIData(true)}
          />
        )}
        <Panels
          {...{ page, draft, choices, edit_mode }}
          basics={opening.basics}
          thingTypes={this.thingTypes}
          isLoading={Boolean(this.state.areChoicesLoading)}
          isLinked={linked_device !== undefined && linked_device === draft.device}
          actions={this.actions}
        />
        <MayBeAdded failure={this.state.addFailure} listPath={listPathOf(page)} />
        {isBusy && <BusyCover visible />}
        {this.state.linked_sl_no && (
          <CommonModal
            isVisible
            icon={<WarningOutlined />}
            modalTitle="Add thing"
            customBody={
              <p>
                A thing with same genset engine serial number is already added, Are you sure you want to add
                thing again.
              </p>
            }
            okTitle="Add"
            onOk={() => this.save(false)}
            onCancel={() => this.setState({ linked_sl_no: false })}
          />
        )}
      </EditorFrame>
    );
  }
}
