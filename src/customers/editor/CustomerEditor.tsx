import { Component, useEffect } from "react";
import { isEqual, noop, xor } from "es-toolkit";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { editCustomer } from "@/data/endpoints/customers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { AntButton } from "@/kit/controls/AntButton";
import { BackCloses } from "@/kit/controls/BackCloses";
import { AntInfoModal } from "@/kit/feedback/AntInfoModal";
import { notifyUser } from "@/kit/feedback/notify-user";
import { AccessDenied, AnsweredOrRefused } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { HeldFields } from "@/kit/feedback/HeldFields";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { type Edited, Editing } from "@/kit/forms/Editing";
import type { StoredCustomer } from "../details/load";
import { customersViewerOf } from "../viewer";
import { type ApplicationDraft, withOtherTypes } from "./applications";
import { detailsProblem, formatAssignApplication, overfilledOf } from "./checks";
import { CustomerEditForm } from "./CustomerEditForm";
import { DocumentsDialog } from "./DocumentsDialog";
import { type CustomerDetails, type CustomerDraft, draftOf, recordOf } from "./draft";
import { EditDialog } from "./EditDialog";
import { loadSources, type Sources } from "./load";
import { isPlanEnterprise, offerOf } from "./offer";
import { ApplicationPlanSelector } from "./plans/ApplicationPlanSelector";
import { uploadFiles } from "./save";
import { typeChangesOf } from "./type-changes";

export type EditSection = "all" | "other" | "documents" | "applications";

interface Props {
  page: PageProps;
  stored: StoredCustomer;
  /** Reads it again. */
  ask(): Promise<StoredCustomer>;
  /** "applications" is drawn in place, the others are dialogs. */
  section: EditSection;
  hasStations?: boolean;
  firstApplication?: number;
  /** The dialog leads on to the applications instead of saving; the draft goes along. */
  onNext?(): void;
  /** While a save is held, nothing may close the editor. */
  onHold(isHeld: boolean): void;
  onClose(): void;
  onSaved(): void;
}

interface EditorProps extends Props {
  edited: Edited<StoredCustomer, CustomerDraft>;
  answer: Answer<Sources>;
}

/** A customer without a partner lies in nobody's territories. */
function editorOf({ page, stored: { row } }: Props) {
  const { customer } = row;
  const viewer = customersViewerOf(page);
  const hasTerritories = Boolean(viewer.side === "partner" || customer.is_vendor || customer.vendor_id);
  return { ...viewer, isTerritoryEnabled: viewer.isTerritoryEnabled && hasTerritories };
}

function Held({ onHold }: Pick<Props, "onHold">) {
  useEffect(() => {
    onHold(true);
    return () => onHold(false);
  }, [onHold]);
  return <BackCloses onBack={noop} />;
}

class Editor extends Component<EditorProps, { refusal?: string }> {
  override state: { refusal?: string } = {};
  private readonly viewer = editorOf(this.props);
  private limitDialog?: { destroy(): void };

  override componentWillUnmount() {
    this.limitDialog?.destroy();
  }

  private get stored() {
    return this.props.edited.stored!;
  }

  private offerFor(
    { catalogue, partner }: Sources,
    types = this.props.edited.draft.details.customer_type,
    { info } = this.stored,
  ) {
    return offerOf(catalogue, this.viewer, partner, types, info.application_details ?? []);
  }

  private readonly changeDetails = (change: Partial<CustomerDetails>) =>
    this.props.edited.change((draft) => ({ ...draft, details: { ...draft.details, ...change } }));

  private readonly changeApplications = (applications: ApplicationDraft[]) =>
    this.props.edited.change({ applications });

  /** Each choice starts from the stored applications, so that the stored types bring these back. */
  private typeSelect(sources: Sources, chosen: number[]) {
    const { applications, details } = this.props.edited.first;
    const before = details.customer_type;
    const customer_type = xor(chosen, before).length === 0 ? before : chosen;
    const offers = { former: this.offerFor(sources, before), offer: this.offerFor(sources, customer_type) };
    this.changeDetails({ customer_type });
    this.changeApplications(withOtherTypes(applications, offers));
  }

  /** Whether every user limit leaves room for the users that there are. */
  private readonly checkLimits = () => {
    const { applications } = this.props.edited.draft;
    const overfilled = overfilledOf(applications, this.stored.info);
    if (!overfilled) return true;
    const { application_id, max_users } = overfilled;
    this.limitDialog?.destroy();
    this.limitDialog = AntInfoModal({
      type: "error",
      title: "Subscription value cannot be less than added users !!!",
      content: "Please press ok to reset subscription value.",
      onOk: () =>
        this.changeApplications(
          applications.map((draft) =>
            draft.application_id === application_id ? { ...draft, max_users } : draft,
          ),
        ),
    });
    return false;
  };

  private readonly next: Job = async () => {
    const message = detailsProblem(this.props.edited.draft.details, this.offerFor(this.props.answer.data!));
    if (message) return { kind: "failed", message };
    return void this.props.onNext?.();
  };

  /** Whether the draft can be saved. Else the user is told why, by a dialog or by what is thrown. */
  private check(sources: Sources) {
    const { details, applications } = this.props.edited.draft;
    const message = detailsProblem(details, this.offerFor(sources)) ?? formatAssignApplication(applications);
    if (message) throw new RequestFailure("failed", message);
    return this.checkLimits();
  }

  private readonly save: Job = async (endIfLeft) => {
    const { edited, answer } = this.props;
    const sources = answer.data!;
    if (!this.check(sources)) return undefined;
    this.setState({ refusal: undefined });
    const { details } = edited.draft;
    const files = await uploadFiles(details, (failure) => notifyUser("error", failure, "toast"));
    endIfLeft();
    // The form, and even its files, can be changed during the upload.
    const { logo, cto_file } = this.props.edited.draft.details;
    if (logo !== details.logo || cto_file !== details.cto_file) return this.save(endIfLeft);
    if (!this.check(sources)) return undefined;
    const outcome = await edited.save((draft, now = this.stored) => {
      const offer = this.offerFor(sources, draft.details.customer_type, now);
      return editCustomer(now.row.id, recordOf(draft, offer, now.info, files));
    }, endIfLeft);
    if (outcome.kind === "refused") this.setState({ refusal: outcome.message });
    return outcome;
  };

  private get ends() {
    return {
      doneText: `Industry updated successfully: ${this.props.edited.draft.details.customer_name.trim()}`,
      onDone: this.props.onSaved,
    };
  }

  private renderApplications() {
    const { edited, answer, firstApplication, onHold, onClose } = this.props;
    const { details, applications } = edited.draft;
    const { info } = this.stored;
    const { refusal } = this.state;
    const isLocked = isPlanEnterprise({ viewer: this.viewer, stored: info.application_details });
    const { doneText, onDone } = this.ends;
    const end = () => {
      onDone();
      onClose();
    };
    return (
      <Sending showsDoubt noticePlace="toast">
        {({ isBusy, isHeld, doubt, send }) => (
          <div className="application-settings">
            <HeldFields isHeld={isHeld}>
              <AnsweredOrRefused answer={answer}>
                {(sources) => (
                  <ApplicationPlanSelector
                    offer={this.offerFor(sources)}
                    applications={applications}
                    firstApplication={firstApplication}
                    inUse={info.contact_details?.flatMap((contact) => contact.application_subscribed ?? [])}
                    has_fuel_delivery={details.has_fuel_delivery}
                    onFuelDelivery={(has_fuel_delivery) => this.changeDetails({ has_fuel_delivery })}
                    onChange={this.changeApplications}
                    onLimitLeft={this.checkLimits}
                  />
                )}
              </AnsweredOrRefused>
            </HeldFields>
            <footer>
              {refusal && <AccessDenied message={refusal} />}
              {doubt && <p role="alert">{doubt}</p>}
              {isLocked && <p>Only the platform owner can change an Enterprise plan.</p>}
              <AntButton disabled={isHeld} onClick={onClose}>
                Cancel
              </AntButton>
              <AntButton
                type="primary"
                aria-label="Save"
                loading={isBusy}
                disabled={!answer.hasCome || isLocked}
                onClick={() => send(this.save, { doneText, onDone: end })}
              >
                Save
              </AntButton>
              {isHeld && <Held onHold={onHold} />}
            </footer>
          </div>
        )}
      </Sending>
    );
  }

  override render() {
    const { page, answer, edited, section, hasStations, onClose } = this.props;
    const { draft, first } = edited;
    const { row, info } = this.stored;
    if (section === "applications") return this.renderApplications();
    const isChanged = !isEqual(draft, first);
    // The settings behind can't be saved then, and what was entered here would be lost.
    const isLast = isPlanEnterprise({ viewer: this.viewer, stored: info.application_details });
    const onNext = isLast ? undefined : this.props.onNext;
    return (
      <EditDialog
        title={section === "other" && hasStations ? "Edit Other Details" : "Edit Customer"}
        about={row.name}
        okText={onNext && "Next"}
        okDisabled={!answer.hasCome || !(onNext || isChanged)}
        isChanged={isChanged}
        submit={onNext ? this.next : this.save}
        noticePlace="toast"
        {...this.ends}
        onClose={onClose}
      >
        <AnsweredOrRefused answer={answer}>
          {(sources) => (
            <CustomerEditForm
              page={page}
              info={info}
              first={first.details}
              section={section === "other" ? section : "all"}
              hasStations={hasStations}
              details={draft.details}
              offer={this.offerFor(sources)}
              typeChanges={typeChangesOf(first.applications, draft.applications, sources.catalogue)}
              onChange={this.changeDetails}
              onTypes={(types) => this.typeSelect(sources, types)}
            />
          )}
        </AnsweredOrRefused>
      </EditDialog>
    );
  }
}

/** Everything with which a stored customer is changed. Its draft lasts as long as it is mounted. */
export function CustomerEditor(props: Props) {
  const { page, stored, ask, section, onClose, onSaved } = props;
  const { customer } = stored.row;
  const { client_id, side } = customersViewerOf(page);
  if (section === "documents") {
    const of = { vendor_id: client_id, customer, user: stored.info.contact_details?.[0] };
    return <DocumentsDialog key={customer.id} {...of} onClose={onClose} onSaved={onSaved} />;
  }
  const partner_id =
    side === "owner" ? customer.vendor_id || CustomerSpecificIds.platformOwnerClient : client_id;
  return (
    <Editing
      key={customer.id}
      stored={stored}
      ask={ask}
      draftOf={(now = stored) => draftOf(now.row.customer, now.info)}
    >
      {(edited) => (
        <Asking ask={() => loadSources(partner_id)}>
          {(answer) => <Editor {...props} edited={edited} answer={answer} />}
        </Asking>
      )}
    </Editing>
  );
}
