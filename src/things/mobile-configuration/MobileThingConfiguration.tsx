import { Component } from "react";
import { CustomerType } from "@/data/access";
import type { ThingInfo } from "@/data/records";
import type { DevicePageProps } from "@/devices";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTabs } from "@/kit/controls/AntTabs";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { Asked } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { MayBeAdded } from "@/kit/feedback/MayBeAdded";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Sender, Sending } from "@/kit/feedback/Sending";
import { FormActions } from "@/kit/forms/FormActions";
import { AssetFrame } from "../assets/AssetFrame";
import { withFields } from "../editor/draft/changes";
import { type Choices, ChoicesSource, findDevice, noChoices } from "../editor/load";
import { checkUserisEndCustomer, listPathOf, partiesOf, routeIdsOf } from "../editor/parties";
import { asksAboutSerialNo, ThingSaver } from "../editor/ThingSaver";
import { deviceName, isRentalPartner } from "../shared/owners";
import { DeviceDetailsSection } from "./DeviceDetailsSection";
import { GeneralSection, withOwner } from "./GeneralSection";
import { type CustomerData, getCustomerData, linkedAmong } from "./load";
import { MachineInfoSection } from "./MachineInfoSection";
import { type MobileDraft, problemOf, processData, recordOf } from "./mobile-draft";

const sections = [
  { key: "general", label: "General" },
  { key: "device", label: "Device" },
  { key: "machine", label: "Machine Info" },
];

interface Props {
  page: DevicePageProps;
  data: CustomerData;
}

interface State {
  draft: MobileDraft;
  view_section: string;
}

const holdsItself = (page: DevicePageProps) => isRentalPartner(page) || checkUserisEndCustomer(page);

const storedDraft = (thing: ThingInfo | undefined, { categories }: CustomerData) =>
  processData(
    thing,
    categories.find(({ id }) => Number(id) === Number(thing?.category)),
  );

function firstDraft({ page, data }: Props): MobileDraft {
  const draft = storedDraft(data.thing, data);
  if (data.thing || !holdsItself(page)) return draft;
  const is_rental = isRentalPartner(page);
  const is_iot_enabled = !is_rental || Boolean(page.customer_type?.includes(CustomerType.oem));
  return withOwner(
    { ...draft, thing: { ...withFields(draft.thing, { is_iot_enabled }), is_rental } },
    data,
    Number(page.client_id),
  );
}

class ThingSections extends Component<Props, State> {
  override state: State = { draft: firstDraft(this.props), view_section: "general" };
  private readonly saver = new ThingSaver();
  private readonly source = new ChoicesSource();

  override componentDidMount() {
    this.saver.open();
  }

  override componentWillUnmount() {
    this.saver.close();
  }

  /** As in the editor, but a new thing goes to its type's application, and all hand devices over under their own name. */
  private get parties() {
    const { thing } = this.state.draft;
    const parties = partiesOf(this.props.page, thing);
    const type = thing.stored
      ? undefined
      : this.props.data.typesOf(thing.fields.customerName).find(({ id }) => id === parties.category);
    const application = type?.application ?? parties.application;
    return { ...parties, application, assigner: Number(this.props.page.client_id) };
  }

  private readonly change = (change: (draft: MobileDraft) => MobileDraft) =>
    this.setState(({ draft }) => ({ draft: change(draft) }));

  private readonly onChangeViewSection = (view_section: string) => {
    const { thing, choice } = this.state.draft;
    if (!thing.fields.thingType) notifyUser("error", "Please Select Thing Type");
    else if (view_section === "device" && choice.devices.length === 0)
      notifyUser("error", "Please Select a Device");
    else this.setState({ view_section });
  };

  private savethingsData(send: Sender["send"], choices: Choices, isSure = false) {
    const { page, data } = this.props;
    const { draft } = this.state;
    const problem = problemOf(draft);
    if (problem) return notifyUser("error", problem);
    const question = {
      title: "Add Thing",
      content:
        "A thing with same genset / engine serial number is already added, Are you sure you want to add thing again?",
      onOk: () => this.savethingsData(send, choices, true),
    };
    const job = async (endIfLeft: () => void) => {
      const thing = {
        page,
        draft: draft.thing,
        choices,
        basics: data,
        parties: this.parties,
        edited: recordOf(draft),
        untouched: (stored: ThingInfo) => recordOf(storedDraft(stored, data)),
      };
      if (!isSure && (await asksAboutSerialNo(thing, question, endIfLeft))) return undefined;
      const sent = await this.saver.send(thing, endIfLeft);
      if (sent.kind === "done") this.saver.syncSettings(draft.choice.devices);
      return sent;
    };
    const doneText = draft.thing.stored ? "Thing configured successfully" : "Thing Added successfully";
    const onDone = () => page.history.returnTo(listPathOf(page));
    this.saver.keepFor(send(job, { doneText, onDone }));
  }

  private section(choices: Choices) {
    const { page, data } = this.props;
    const { draft, view_section } = this.state;
    const { holder, application } = this.parties;
    const { devices } = draft.choice;
    if (view_section === "general")
      return (
        <GeneralSection
          draft={draft}
          data={data}
          choices={choices}
          isOwn={holdsItself(page)}
          change={this.change}
        />
      );
    if (view_section === "machine") {
      return (
        <MachineInfoSection
          thing={draft.thing}
          choices={choices}
          change={(edit) => this.change((now) => ({ ...now, thing: edit(now.thing) }))}
        />
      );
    }
    const getTabName = (id: number) => {
      const device = findDevice(choices, id);
      return device ? deviceName(device) : String(id);
    };
    return (
      <Asking question={devices} ask={() => linkedAmong(holder, devices)}>
        {({ data: linked = [] }) => (
          <DeviceDetailsSection
            page={page}
            owner={{ client_id: holder, application_id: application }}
            draft={draft}
            devices={devices.map((id) => ({
              id,
              name: `${getTabName(id)}${linked.includes(id) ? "*" : ""}`,
            }))}
            change={this.change}
          />
        )}
      </Asking>
    );
  }

  private readonly page = ({ isBusy, isHeld, doubt, send }: Sender) => {
    const { page } = this.props;
    const { view_section } = this.state;
    const { parties } = this;
    return (
      <Asking question={parties} ask={() => this.source.load(page, parties)}>
        {({ data: choices = noChoices, hasCome, retry, renew }) => (
          <>
            <AntTabs activeKey={view_section} items={sections} onChange={this.onChangeViewSection} />
            {choices.failure && (
              <FailedNotice
                isLine
                message="Some choices could not be loaded."
                failure={choices.failure}
                onRetry={retry}
                onReturn={renew}
              />
            )}
            <div className="klvr-card asset-form">{this.section(choices)}</div>
            <MayBeAdded doubt={doubt} listPath={listPathOf(page)} />
            <FormActions>
              <AntButton
                type="primary"
                disabled={!hasCome}
                loading={isBusy}
                onClick={() => this.savethingsData(send, choices)}
              >
                Save Configuration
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

/** A short form for a thing with several devices. With a `thing_id` in the route it edits that thing. */
export function MobileThingConfiguration(page: DevicePageProps) {
  const { thing_id } = routeIdsOf(page);
  const heading = thing_id ? "Configure Thing" : "Add Thing";
  return (
    <AssetFrame
      page={page}
      right={thing_id ? "ThingManagement:Edit" : "ThingManagement:Add"}
      title={heading}
      heading={heading}
      onBack={() => page.history.returnTo(listPathOf(page))}
    >
      <Asked question={thing_id} ask={() => getCustomerData(page)}>
        {(data) => <ThingSections page={page} data={data} />}
      </Asked>
    </AssetFrame>
  );
}
