import { Component } from "react";
import { isEqual } from "es-toolkit";
import { track } from "@/data/analytics";
import { getDeviceLinkStatus } from "@/data/endpoints/devices";
import { laidOver } from "@/data/laid-over";
import { onlyOf } from "@/data/only";
import type { ThingInfo, ThingRecord, ThingTemplateData } from "@/data/records";
import { remember } from "@/data/remember";
import { outcomeOf, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isPhone } from "@/data/screen";
import type { DevicePageProps } from "@/devices";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { MayBeAdded } from "@/kit/feedback/MayBeAdded";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
import { type Sender, Sending } from "@/kit/feedback/Sending";
import { WasStopped } from "@/kit/forms/CheckedField";
import { knownKeys } from "../shared/catalogue";
import { deviceIdsOf, systemRecordsOf } from "../shared/configurations";
import { getDeviceGpsStatus, thingFormOptions, vendorDefaultParams } from "../shared/form-options";
import { templateDataOf } from "../shared/machine-info";
import * as changes from "./draft/changes";
import { asFirst, type ConfigMode, draftOf, type FetchedTemplate, type ThingDraft } from "./draft/draft";
import { isGeneratorOnly, problemOf, recordOf } from "./draft/record";
import { EditorFrame } from "./EditorFrame";
import { type Choices, findDevice, noChoices, thingTypeOptions } from "./load";
import { type Opening, withCustomer, withPossibleMode } from "./opening";
import { checkPellmoraCustomer, listPathOf, partiesOf } from "./parties";
import { type EditorActions, Panels } from "./sections/Panels";
import { asksAboutSerialNo, ThingSaver } from "./ThingSaver";

interface Props {
  page: DevicePageProps;
  opening: Opening;
  /** It was opened to edit a thing that had been shown, in this view. */
  editing?: ConfigMode;
  /** Opens it anew, on the thing as it is stored by then. */
  onEdit(mode: ConfigMode): void;
}

interface State {
  draft: ThingDraft;
  choices: Choices;
  edit_mode: boolean;
  areChoicesLoading?: boolean;
  areTemplatesLoading?: boolean;
  /** How many files and picked places are on their way: a save would leave them behind. */
  uploads: number;
  resets: number;
  /** A save was stopped by what isn't filled in. */
  wasStopped?: boolean;
  /** The device that was found to feed another thing. */
  linked_device?: number;
}

const showFirstMissing = () =>
  document.querySelector('.thing-editor [class*="status-error"]')?.scrollIntoView({ block: "center" });

/** Adds a thing, or changes one. It keeps one draft, of which all sections draw their part. */
export class ThingEditor extends Component<Props, State> {
  override state: State = {
    draft: { ...this.props.opening.draft, mode: this.props.editing ?? this.props.opening.draft.mode },
    choices: this.props.opening.choices,
    edit_mode: Boolean(this.props.editing) || isPhone() || !this.props.opening.draft.stored,
    uploads: 0,
    resets: 0,
  };
  /** What "Reset" goes back to. */
  private loaded = this.props.opening.draft;
  private readonly requests = new RequestSlots();
  private readonly saver = new ThingSaver();
  private readonly typeOptions = remember(thingTypeOptions);

  override componentDidMount() {
    this.saver.open();
    this.followThingTypes();
  }

  override componentDidUpdate(_: Props, before: State) {
    const { page } = this.props;
    if (!isEqual(partiesOf(page, before.draft), partiesOf(page, this.state.draft))) {
      // A new thing's choices were those of somebody else.
      if (!this.state.draft.stored)
        this.setState(({ choices }) => ({ choices: { ...noChoices, allowed: choices.allowed } }));
      void this.getAPIData();
    }
    if (before.choices !== this.state.choices) this.followThingTypes();
  }

  override componentWillUnmount() {
    this.requests.close();
    this.saver.close();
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

  private getAPIData = async () => {
    const { page, opening } = this.props;
    const isCurrent = this.requests.claim("choices");
    this.setState({ areChoicesLoading: true });
    const choices = await opening.source.load(page, partiesOf(page, this.state.draft));
    if (!isCurrent()) return;
    this.setState({ choices, areChoicesLoading: false });
    this.change((draft) => {
      const isUnknown = !choices.assigned || !choices.unassigned;
      // A new thing's device may be the former customer's: it has to be offered.
      const isOffered = findDevice(choices, draft.device) || (draft.stored && isUnknown);
      const isKept = !draft.device || isOffered || draft.device === this.loaded.device;
      const next = isKept ? draft : { ...draft, device: this.loaded.device };
      return withPossibleMode(changes.withOfferedTemplates(next, choices), choices);
    });
  };

  private change = (change: changes.Change) => this.setState(({ draft }) => ({ draft: change(draft) }));

  /** Templates are applied all at once, or not at all. */
  private async apply(ids: string[], use: (draft: ThingDraft, fetched: FetchedTemplate[]) => ThingDraft) {
    const { page, opening } = this.props;
    const isCurrent = this.requests.claim("templates");
    this.setState({ areTemplatesLoading: true });
    const fetched = await settled(opening.templates.fetch(page, this.state.draft, ids));
    if (!isCurrent()) return;
    this.setState({ areTemplatesLoading: false });
    if (tellOutcome(fetched) && fetched.kind === "done") this.change((draft) => use(draft, fetched.reply));
  }

  private renderThingTemplate(thingTemplate: string, fillsGaps = false) {
    const { thingTemplates, machineTemplates, forms } = this.state.choices;
    const data = templateDataOf<ThingTemplateData>(
      thingTemplates?.find(({ id }) => String(id) === thingTemplate),
    );
    const ids = systemRecordsOf(data).flatMap(({ template_id }) => (template_id ? String(template_id) : []));
    return this.apply(ids, (draft, systems) =>
      changes.renderThingTemplate(changes.withFields(draft, { thingTemplate }), {
        data,
        systems,
        machineTemplates,
        forms,
        fillsGaps,
      }),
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
    if (thingTemplate !== "custom") void this.renderThingTemplate(thingTemplate, true);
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
      const { draft, choices } = this.state;
      const isFirst = thingTemplate === draft.first?.fields.thingTemplate;
      if (thingTemplate !== "custom" && !isFirst && draft.device)
        return void this.renderThingTemplate(thingTemplate);
      this.change((now) => changes.resetData(now, thingTemplate, choices.forms));
    },
    whileUploading: (upload) => {
      const count = (change: number) => this.setState(({ uploads }) => ({ uploads: uploads + change }));
      count(1);
      return upload.finally(() => count(-1));
    },
    onDevice: (id) => this.handleChangeDeviceForm(id),
    onSystemTemplates: async (ids) => {
      if (this.state.draft.device) await this.apply(ids, changes.withSystemTemplates);
      else notifyUser("error", "Please Select a Device");
    },
  };

  private categoryOf(category?: number) {
    return this.props.opening.basics.categories.find(({ id }) => id === category);
  }

  private goBackToList = () => this.props.page.history.returnTo(listPathOf(this.props.page));

  /** The draft of a stored thing. Whether its device tells the position, only the page knows. */
  private draftOf(stored: ThingInfo, { is_gps_available }: ThingDraft) {
    return { ...draftOf(stored, this.categoryOf(Number(stored.category))), is_gps_available };
  }

  private save(send: Sender["send"], isSure = false) {
    const { page, opening } = this.props;
    const { draft, choices } = this.state;
    const problem = problemOf(draft);
    if (problem) {
      // The platform's forms frame their fields a moment later.
      this.setState({ wasStopped: true }, () => requestAnimationFrame(showFirstMissing));
      return notifyUser("error", problem);
    }
    const question = {
      title: "Add thing",
      content:
        "A thing with same genset engine serial number is already added, Are you sure you want to add thing again.",
      onOk: () => this.save(send, true),
    };
    const job = async (endIfLeft: () => void) => {
      const thing = {
        page,
        draft,
        choices,
        basics: opening.basics,
        parties: partiesOf(page, draft),
        edited: recordOf(draft),
        untouched: (stored: ThingInfo) => recordOf(this.draftOf(stored, draft)),
      };
      if (!isSure && (await asksAboutSerialNo(thing, question, endIfLeft))) return undefined;
      const category = this.categoryOf(draft.fields.thingType);
      track(draft.stored ? "Asset Configured" : "Asset Added", { "Asset Type": category?.name });
      const sent = await this.saver.send(thing, endIfLeft);
      if (sent.kind !== "done") return sent;
      if (!isGeneratorOnly(draft)) this.saver.syncSettings(deviceIdsOf(sent.reply).map(String));
      if (draft.stored) this.follow(sent.reply, draft);
      return sent;
    };
    const doneText = draft.stored ? "Thing Configured successfully" : "Thing Added successfully";
    const onDone = draft.stored ? undefined : this.goBackToList;
    this.saver.keepFor(send(job, { doneText, onDone }));
  }

  /** Shows the thing as it is stored now, with what was entered since it was `sent`. */
  private follow(record: ThingRecord, sent: ThingDraft) {
    const saved = { ...record, customer_id: sent.stored!.customer_id } as ThingInfo;
    const stored = this.draftOf(saved, sent);
    const namesSensor = changes.sensorTemplateOf(stored, this.state.choices.systemTemplates);
    this.loaded = asFirst(
      sent.namedSensor && namesSensor ? changes.withSensorSystem(stored, sent.namedSensor) : stored,
    );
    this.setState(({ draft }) => ({
      draft: laidOver(this.loaded, sent, draft),
      edit_mode: isPhone() || draft !== sent,
    }));
  }

  private readonly page = ({ isBusy, isHeld, doubt, send }: Sender) => {
    const { page, opening, onEdit } = this.props;
    const { draft, choices, edit_mode, resets, linked_device } = this.state;
    return (
      <EditorFrame
        draft={draft}
        edit_mode={edit_mode}
        isLoading={!draft.stored && Boolean(this.state.areChoicesLoading)}
        isBusy={isBusy || this.state.uploads > 0}
        show_quick_switch={choices.systemTemplates?.length !== 0}
        onMode={(mode) => this.change((now) => ({ ...now, mode }))}
        onEdit={() => onEdit(draft.mode)}
        onBack={this.goBackToList}
        onReset={() => this.setState(({ resets }) => ({ draft: this.loaded, resets: resets + 1 }))}
        onSave={() => this.save(send)}
      >
        {choices.failure && (
          <FailedNotice
            isLine
            message="Some choices could not be loaded."
            failure={choices.failure}
            onRetry={this.getAPIData}
            onReturn={this.getAPIData}
          />
        )}
        <WasStopped value={Boolean(this.state.wasStopped)}>
          <Panels
            {...{ page, draft, choices, edit_mode, resets }}
            basics={opening.basics}
            source={opening.templates.sourceOf(page, draft)}
            thingTypes={this.thingTypes}
            isLoading={Boolean(this.state.areChoicesLoading)}
            isLinked={linked_device !== undefined && linked_device === draft.device}
            actions={this.actions}
          />
        </WasStopped>
        <MayBeAdded doubt={doubt} listPath={listPathOf(page)} />
        {(isHeld || this.state.areTemplatesLoading) && <BusyCover visible />}
      </EditorFrame>
    );
  };

  override render() {
    return <Sending showsDoubt>{this.page}</Sending>;
  }
}
