import { Component } from "react";
import { isEqual, noop, xor } from "es-toolkit";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import type { Customer, CustomerInfo } from "@/data/records";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { AntButton } from "@/kit/controls/AntButton";
import { BackCloses } from "@/kit/controls/BackCloses";
import { AntInfoModal } from "@/kit/feedback/AntInfoModal";
import { notifyUser } from "@/kit/feedback/notify-user";
import { AccessDenied } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { customersViewerOf } from "../viewer";
import { type ApplicationDraft, applicationsForTypes } from "./applications";
import { detailsProblem, formatAssignApplication, overfilledOf } from "./checks";
import { CustomerEditForm } from "./CustomerEditForm";
import { DocumentsDialog } from "./DocumentsDialog";
import { type CustomerDetails, type CustomerDraft, draftOf } from "./draft";
import { EditDialog } from "./EditDialog";
import { loadSources, type Sources } from "./load";
import { isPlanEnterprise, offerOf } from "./offer";
import { ApplicationPlanSelector } from "./plans/ApplicationPlanSelector";
import { submitEditCustomer } from "./save";
import { typeChangesOf } from "./type-changes";
import { WithSources } from "./WithSources";

export type EditSection = "all" | "other" | "documents" | "applications";

interface Props {
  page: PageProps;
  /** Its entry in the list, and its details. */
  customer: Customer;
  info: CustomerInfo;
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

interface State extends CustomerDraft {
  isSaving: boolean;
  refusal?: string;
  /** The answer to the last attempt was lost, or doesn't come. */
  doubt?: string;
}

const HANGS = "No answer has come yet. You may go back and look whether it was saved.";

const complain = (message: string) => notifyUser("error", message, "toast");

/** A customer without a partner lies in nobody's territories. */
function editorOf({ page, customer }: Props) {
  const viewer = customersViewerOf(page);
  const hasTerritories = Boolean(viewer.side === "partner" || customer.is_vendor || customer.vendor_id);
  return { ...viewer, isTerritoryEnabled: viewer.isTerritoryEnabled && hasTerritories };
}

class Editor extends Component<Props & { answer: Answer<Sources> }, State> {
  private readonly viewer = editorOf(this.props);
  private readonly stored = draftOf(this.props.customer, this.props.info);
  override state: State = { ...this.stored, isSaving: false };
  /** A second press can come before the first one is drawn. */
  private isSending = false;
  private isShown = false;
  private limitDialog?: { destroy(): void };

  override componentDidMount() {
    this.isShown = true;
  }

  override componentWillUnmount() {
    this.isShown = false;
    this.limitDialog?.destroy();
  }

  private offerFor({ catalogue, partner }: Sources, types = this.state.details.customer_type) {
    return offerOf(catalogue, this.viewer, partner, types, this.props.info.application_details ?? []);
  }

  private readonly changeDetails = (change: Partial<CustomerDetails>) =>
    this.setState(({ details }) => ({ details: { ...details, ...change } }));

  private readonly changeApplications = (applications: ApplicationDraft[]) => this.setState({ applications });

  private typeSelect(sources: Sources, chosen: number[]) {
    const before = this.stored.details.customer_type;
    const customer_type = xor(chosen, before).length === 0 ? before : chosen;
    this.changeDetails({ customer_type });
    const [offer, former] = [this.offerFor(sources, customer_type), this.offerFor(sources, before)];
    this.changeApplications(applicationsForTypes(this.props.info, offer, former));
  }

  /** Whether every user limit leaves room for the users that there are. */
  private readonly checkLimits = () => {
    const overfilled = overfilledOf(this.state.applications, this.props.info);
    if (!overfilled) return true;
    const { application_id, max_users } = overfilled;
    this.limitDialog?.destroy();
    this.limitDialog = AntInfoModal({
      type: "error",
      title: "Subscription value cannot be less than added users !!!",
      content: "Please press ok to reset subscription value.",
      onOk: () =>
        this.changeApplications(
          this.state.applications.map((draft) =>
            draft.application_id === application_id ? { ...draft, max_users } : draft,
          ),
        ),
    });
    return false;
  };

  private readonly next = () => {
    const problem = detailsProblem(this.state.details, this.offerFor(this.props.answer.data!));
    if (problem) complain(problem);
    else this.props.onNext?.();
  };

  private readonly save = async () => {
    if (this.isSending) return;
    const { customer, info, answer } = this.props;
    const offer = this.offerFor(answer.data!);
    const problem =
      detailsProblem(this.state.details, offer) ?? formatAssignApplication(this.state.applications);
    if (problem) return complain(problem);
    if (!this.checkLimits()) return;
    this.isSending = true;
    this.props.onHold(true);
    this.setState({ isSaving: true, refusal: undefined, doubt: undefined });
    const patience = setTimeout(this.letGo, PATIENCE);
    const outcome = await submitEditCustomer(customer.id, this.state, offer, info, complain);
    clearTimeout(patience);
    this.isSending = false;
    this.props.onHold(false);
    this.setState({ isSaving: false, doubt: undefined });
    if (outcome.kind !== "done") {
      if (outcome.kind === "refused") this.setState({ refusal: outcome.message });
      if (!outcome.mayBeDone || !this.isShown) return complain(outcome.message);
      return this.setState({ doubt: outcome.message });
    }
    notifyUser("success", "Industry updated successfully", "toast");
    // Who has gone back meanwhile is not led anywhere; what they see there was loaded too early.
    if (this.isShown) this.props.onSaved();
    else tellLostAnswer();
  };

  private readonly letGo = () => {
    this.props.onHold(false);
    this.setState({ doubt: HANGS });
  };

  private renderApplications() {
    const { answer, info, firstApplication, onClose } = this.props;
    const { details, applications, isSaving, refusal, doubt } = this.state;
    const isHeld = isSaving && !doubt;
    const isLocked = isPlanEnterprise({ viewer: this.viewer, stored: info.application_details });
    return (
      <div className="application-settings">
        <WithSources answer={answer}>
          {(sources) => (
            <ApplicationPlanSelector
              offer={this.offerFor(sources)}
              applications={applications}
              stored={this.stored.applications}
              firstApplication={firstApplication}
              inUse={info.contact_details?.flatMap((contact) => contact.application_subscribed ?? [])}
              has_fuel_delivery={details.has_fuel_delivery}
              onFuelDelivery={(has_fuel_delivery) => this.changeDetails({ has_fuel_delivery })}
              onChange={this.changeApplications}
              onLimitLeft={this.checkLimits}
            />
          )}
        </WithSources>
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
            loading={isSaving}
            disabled={!answer.hasCome || isLocked}
            onClick={this.save}
          >
            Save
          </AntButton>
        </footer>
        {isHeld && <BackCloses onBack={noop} />}
      </div>
    );
  }

  override render() {
    const { page, info, answer, section, hasStations, onNext, onClose } = this.props;
    const { details, applications, isSaving, doubt } = this.state;
    if (section === "applications") return this.renderApplications();
    const isEditEnabled = !isEqual({ details, applications }, this.stored);
    const isHeld = isSaving && !doubt;
    return (
      <EditDialog
        title={section === "other" && hasStations ? "Edit Other Details" : "Edit Customer"}
        okText={onNext && "Next"}
        okDisabled={!answer.hasCome || isSaving !== isHeld || !(onNext || isEditEnabled)}
        isSaving={isHeld}
        isChanged={isEditEnabled}
        doubt={doubt}
        onOk={onNext ? this.next : this.save}
        onClose={onClose}
      >
        <WithSources answer={answer}>
          {(sources) => (
            <CustomerEditForm
              page={page}
              info={info}
              saved_account_type={this.stored.details.account_type!}
              section={section === "other" ? section : "all"}
              hasStations={hasStations}
              details={details}
              offer={this.offerFor(sources)}
              typeChanges={typeChangesOf(this.stored.applications, applications, sources.catalogue)}
              onChange={this.changeDetails}
              onTypes={(types) => this.typeSelect(sources, types)}
            />
          )}
        </WithSources>
      </EditDialog>
    );
  }
}

/** Everything with which a stored customer is changed. Its draft lasts as long as it is mounted. */
export function CustomerEditor(props: Props) {
  const { page, customer, info, section, onClose, onSaved } = props;
  const { client_id, side } = customersViewerOf(page);
  if (section === "documents") {
    const of = { vendor_id: client_id, client_id: customer.id, user: info.contact_details?.[0] };
    return <DocumentsDialog key={customer.id} {...of} onClose={onClose} onSaved={onSaved} />;
  }
  const partner_id =
    side === "owner" ? customer.vendor_id || CustomerSpecificIds.platformOwnerClient : client_id;
  return (
    <Asking key={customer.id} ask={() => loadSources(partner_id)}>
      {(answer) => <Editor {...props} answer={answer} />}
    </Asking>
  );
}
