import { Component, createRef } from "react";
import { accountTypeOptions, type PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { AntSteps } from "@/kit/controls/AntSteps";
import { AccessDenied, AnsweredOrRefused } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { type ApplicationDraft, startingApplications } from "../editor/applications";
import { detailsProblem, formatAssignApplication } from "../editor/checks";
import { isEndCustomer, isRental } from "../editor/customer-types";
import { type CustomerDetails, newDetails } from "../editor/draft";
import { AddressFields } from "../editor/fields/AddressFields";
import { AskedSelect } from "../editor/fields/controls";
import { IdentityFields } from "../editor/fields/IdentityFields";
import { PreferenceFields } from "../editor/fields/PreferenceFields";
import { loadPartner, loadPartnerOptions, loadSources, type Sources } from "../editor/load";
import { isAllSingle, offerOf } from "../editor/offer";
import { getAccountTypeOptions, type Partner } from "../editor/parties";
import { ApplicationPlanSelector } from "../editor/plans/ApplicationPlanSelector";
import { AddOns, MaxUsers } from "../editor/plans/parts";
import { uploadLogo } from "../editor/save";
import { customersViewerOf } from "../viewer";
import { AddedDialog } from "./AddedDialog";
import { type Administrator, administratorProblems, isNumberGiven, noAdministrator } from "./administrator";
import { AdministratorFields } from "./AdministratorFields";
import { CustomerDetailsForm } from "./CustomerDetailsForm";
import { addCustomer, type AddedCustomer } from "./submit";
import "./add.css";

interface Props {
  page: PageProps;
  /** A customer exists now; the drawer may stay a while longer. */
  onSaved(): void;
  onClose(): void;
}

interface State {
  details: CustomerDetails;
  /** Until somebody changes them, those that go with the types and the partner. */
  applications?: ApplicationDraft[];
  user: Administrator;
  /** The one that the owner has chosen for an end customer, and the one whose details are still on their way. */
  partner?: Partner;
  awaited_partner_id?: number;
  isUploading: boolean;
  step: 0 | 1;
  refusal?: string;
  added?: AddedCustomer;
}

type Form = Drawer["form"];

const steps = [{ title: "Customer Details" }, { title: "Applications" }];
const complain = (message: string) => notifyUser("error", message);

class Drawer extends Component<Props & { answer: Answer<Sources> }, State> {
  private readonly viewer = customersViewerOf(this.props.page);
  private readonly requests = new RequestSlots();
  private readonly top = createRef<HTMLDivElement>();
  override state: State = {
    details: newDetails(this.viewer, this.props.page.user_preferences),
    user: noAdministrator,
    isUploading: false,
    step: 0,
  };

  override componentWillUnmount() {
    this.requests.close();
  }

  /** What is shown and sent. */
  private formOf({ catalogue, partner: own }: Sources) {
    const { details, partner = own } = this.state;
    const offer = offerOf(catalogue, this.viewer, partner, details.customer_type);
    const { applications = startingApplications(offer) } = this.state;
    return { offer, applications, details };
  }

  private get form() {
    return this.formOf(this.props.answer.data!);
  }

  private readonly changeDetails = (change: Partial<CustomerDetails>) =>
    this.setState(({ details }) => ({ details: { ...details, ...change } }));

  /** Other types, or another partner, bring their own applications: nothing that was chosen before returns. */
  private startAnew(change: Partial<CustomerDetails>, partner?: Partner) {
    this.setState(({ details }) => ({
      details: { ...details, ...change, has_fuel_delivery: false },
      applications: undefined,
      partner,
      awaited_partner_id: undefined,
    }));
  }

  /** Partners are the owner's own customers: only an end customer has another partner. */
  private readonly changeTypes = (customer_type: number[]) => {
    // One that is still on its way comes too late.
    this.requests.claim("partner");
    const { details, partner } = this.state;
    const { account_type } = this.props.answer.data!.partner;
    this.startAnew({
      customer_type,
      ...(isEndCustomer(details.customer_type) && { account_type }),
      ...(partner && { territory_id: undefined }),
    });
  };

  private readonly onPartnerIdChange = async (id: number) => {
    const isCurrent = this.requests.claim("partner");
    const { account_type: former } = this.state.details;
    this.setState({ awaited_partner_id: id });
    const outcome = await settled(loadPartner(id));
    if (!isCurrent()) return;
    if (outcome.kind === "done") {
      const partner = outcome.reply;
      const { account_type: chosen } = this.state.details;
      // One that was chosen meanwhile stays, where this partner's customers can have it.
      const isKept =
        chosen !== former && getAccountTypeOptions(partner).some(({ value }) => value === chosen);
      const account_type = isKept ? chosen : partner.account_type;
      return this.startAnew({ account_type, territory_id: undefined }, partner);
    }
    this.setState({ awaited_partner_id: undefined });
    complain("Could not fetch partner details !");
  };

  private goTo(step: State["step"]) {
    this.setState({ step }, () => this.top.current?.scrollIntoView?.({ block: "end" }));
  }

  /** What keeps the step that is shown from being left. */
  private problemOf({ offer, details, applications }: Form): string | undefined {
    const { user, step } = this.state;
    if (step === 1) return formatAssignApplication(applications);
    const lacksNumber = this.viewer.isTestDrive && !isNumberGiven(details.mobile_no);
    return (
      detailsProblem(details, offer) ??
      (lacksNumber ? "Please enter customer mobile number" : undefined) ??
      Object.values(administratorProblems(user, this.viewer))[0]
    );
  }

  private isLast({ offer }: Form): boolean {
    return this.state.step === 1 || isAllSingle(offer);
  }

  private isReady(form: Form): boolean {
    const { isUploading, awaited_partner_id, refusal } = this.state;
    return !isUploading && awaited_partner_id === undefined && !refusal && !this.problemOf(form);
  }

  private readonly submit: Job = async (endIfLeft) => {
    if (!this.isLast(this.form)) return void this.goTo(1);
    const isStillHere = this.requests.claim("add");
    const { logo } = this.state.details;
    const client_logo = await uploadLogo(logo, complain);
    endIfLeft();
    // The form, and even the logo, can be changed during the upload. What is missing then stands beside the button, and
    // who has gone back to the details is still at them.
    const { form } = this;
    const { offer, details, applications } = form;
    if (!this.isLast(form) || !this.isReady(form)) return undefined;
    if (details.logo !== logo) return this.submit(endIfLeft);
    const outcome = await addCustomer({ details, applications }, offer, this.state.user, client_logo);
    if (outcome.kind === "refused") this.setState({ refusal: outcome.message });
    if (outcome.kind !== "done") return outcome;
    const { userErrorMessage } = outcome.reply;
    if (!isStillHere()) {
      if (userErrorMessage) complain(`${details.customer_name}: ${userErrorMessage}`);
      return outcome;
    }
    this.setState({ added: outcome.reply });
    return void this.props.onSaved();
  };

  private fuelOf({ has_fuel_delivery }: CustomerDetails) {
    return {
      has_fuel_delivery,
      onFuelDelivery: (isTicked: boolean) => this.changeDetails({ has_fuel_delivery: isTicked }),
    };
  }

  /** With one application of one plan there is no second step: what is left of it stands below the details. */
  private renderOnlyApplication({ offer, details, applications }: Form) {
    const tab = {
      application: offer.applications[0]!,
      draft: applications[0]!,
      offer,
      onChange: (draft: ApplicationDraft) => this.setState({ applications: [draft] }),
    };
    return (
      <div className="plan-selector plan-parts">
        <MaxUsers {...tab} />
        <AddOns {...tab} {...this.fuelOf(details)} />
      </div>
    );
  }

  private renderDetails(form: Form) {
    const { page } = this.props;
    const { offer, details } = form;
    const { user, awaited_partner_id } = this.state;
    const block = { details, offer, onChange: this.changeDetails };
    const partnerField = isEndCustomer(details.customer_type) && (
      <AskedSelect<number>
        label="Partner"
        subject="partners"
        ask={async () => [
          { value: this.viewer.client_id, label: page.client_name },
          ...(await loadPartnerOptions()),
        ]}
        value={awaited_partner_id ?? offer.partner.id}
        loading={awaited_partner_id !== undefined}
        onChange={this.onPartnerIdChange}
      />
    );
    return (
      <CustomerDetailsForm
        isRentalStore={this.viewer.isRentalStore}
        address={<AddressFields {...block} />}
        personal={
          <>
            <FieldGrid>
              <IdentityFields {...block} partnerField={partnerField} onTypes={this.changeTypes} />
              <PreferenceFields {...block} page={page} />
            </FieldGrid>
            <AdministratorFields
              user={user}
              viewer={this.viewer}
              onChange={(change) => this.setState((state) => ({ user: { ...state.user, ...change } }))}
              onBusy={(isUploading) => this.setState({ isUploading })}
            />
            {isAllSingle(offer) && this.renderOnlyApplication(form)}
          </>
        }
      />
    );
  }

  private renderSteps(form: Form) {
    const { offer, details, applications } = form;
    const { step, refusal } = this.state;
    return (
      <div className="add-customer">
        <div ref={this.top}>
          {refusal && <AccessDenied message={refusal} />}
          {!isAllSingle(offer) && <AntSteps size="small" responsive={false} current={step} items={steps} />}
        </div>
        {/* It stays, so that going back asks for none of its lists again. */}
        <div hidden={step === 1}>{this.renderDetails(form)}</div>
        {step === 1 && (
          <ApplicationPlanSelector
            offer={offer}
            applications={applications}
            {...this.fuelOf(details)}
            onChange={(changed) => this.setState({ applications: changed })}
          />
        )}
      </div>
    );
  }

  private renderAdded({ id, userErrorMessage }: AddedCustomer) {
    const { page, onClose } = this.props;
    const path = getPagePath(page, `customer/${id}/things/add`);
    const { account_type, customer_name, customer_type } = this.form.details;
    const isListed = !account_type || account_type === "production";
    // Of the partners, only those that rent things out have any; a new one of the others has no customers yet.
    const mayOwn = isEndCustomer(customer_type) || isRental(customer_type);
    const mayAdd = mayOwn && page.getViewAccess(["ThingManagement:Add"]) && page.isServed?.(path) !== false;
    return (
      <AddedDialog
        name={customer_name}
        account_type={
          isListed ? undefined : accountTypeOptions.find(({ value }) => value === account_type)?.label
        }
        userErrorMessage={userErrorMessage}
        // Back would open an empty form.
        onAddThing={mayAdd ? () => page.history.replace(path) : undefined}
        onClose={onClose}
      />
    );
  }

  override render() {
    const { answer, onClose } = this.props;
    const { step, added } = this.state;
    if (added) return this.renderAdded(added);
    const form = answer.data && this.formOf(answer.data);
    const isLast = form && this.isLast(form);
    return (
      <FormDrawer
        title="Add New Customer"
        width={1040}
        closable
        okText={isLast ? "Add Customer" : "Continue"}
        okDisabled={!form || !this.isReady(form)}
        note={form && this.problemOf(form)}
        submit={this.submit}
        // For who has left it meanwhile. Who is still there reads it in the dialog.
        doneText={`Customer added successfully: ${this.state.details.customer_name}`}
        stepsBehind={step}
        onPrevious={() => this.goTo(0)}
        onClose={onClose}
      >
        <AnsweredOrRefused answer={answer}>{() => this.renderSteps(form!)}</AnsweredOrRefused>
      </FormDrawer>
    );
  }
}

/** A new customer with its applications and its first user. It is open as long as it is mounted. */
export const AddCustomerDrawer = (props: Props) => (
  <Asking ask={() => loadSources(Number(props.page.client_id))}>
    {(answer) => <Drawer {...props} answer={answer} />}
  </Asking>
);
