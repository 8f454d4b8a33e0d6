import { Component, createRef } from "react";
import { pick } from "es-toolkit";
import { accountTypeOptions, type PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { AntSteps } from "@/kit/controls/AntSteps";
import { AccessDenied } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { notifyUser } from "@/kit/feedback/notify-user";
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
import { isAllSingle, type Offer, offerOf } from "../editor/offer";
import type { Partner } from "../editor/parties";
import { ApplicationPlanSelector } from "../editor/plans/ApplicationPlanSelector";
import { AddOns, MaxUsers } from "../editor/plans/parts";
import { WithSources } from "../editor/WithSources";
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

/** What depends on the partner. */
interface Chosen {
  applications?: ApplicationDraft[];
  details: Pick<CustomerDetails, "account_type" | "territory_id" | "has_fuel_delivery">;
}

interface State {
  details: CustomerDetails;
  /** Absent until somebody chooses: then they follow from the types and the partner. */
  applications?: ApplicationDraft[];
  user: Administrator;
  /** The one that the owner has chosen, and the one whose details are still on their way. */
  partner?: Partner;
  awaited_partner_id?: number;
  /** What an end customer had, while other types are tried. */
  laidAside?: Chosen & Pick<State, "partner" | "awaited_partner_id">;
  isUploading: boolean;
  step: 0 | 1;
  refusal?: string;
  added?: AddedCustomer;
}

const steps = [{ title: "Customer Details" }, { title: "Applications" }];
const complain = (message: string) => notifyUser("error", message);

class Drawer extends Component<Props & { answer: Answer<Sources> }, State> {
  private readonly viewer = customersViewerOf(this.props.page);
  private readonly requests = new RequestSlots();
  private readonly top = createRef<HTMLDivElement>();
  /** By partner, for whoever comes back to one. */
  private readonly chosenOf = new Map<number, Chosen>();
  override state: State = {
    details: newDetails(this.viewer, this.props.page.user_preferences),
    user: noAdministrator,
    isUploading: false,
    step: 0,
  };

  override componentWillUnmount() {
    this.requests.close();
  }

  private offerFor({ catalogue, partner }: Sources) {
    return offerOf(catalogue, this.viewer, this.state.partner ?? partner, this.state.details.customer_type);
  }

  private applicationsFor(offer: Offer) {
    return this.state.applications ?? startingApplications(offer);
  }

  private readonly changeDetails = (change: Partial<CustomerDetails>) =>
    this.setState(({ details }) => ({ details: { ...details, ...change } }));

  private get chosen(): Chosen {
    const { applications, details } = this.state;
    return { applications, details: pick(details, ["account_type", "territory_id", "has_fuel_delivery"]) };
  }

  /** Another partner or other types make another offer: what was chosen of the former one goes. */
  private startOver(change: Partial<CustomerDetails>) {
    this.changeDetails({ ...change, has_fuel_delivery: false });
    this.setState({ applications: undefined });
  }

  private takePartner(partner: Partner) {
    const isOther = partner.id !== (this.state.partner?.id ?? this.viewer.client_id);
    this.setState({ partner, awaited_partner_id: undefined });
    this.startOver({ account_type: partner.account_type, ...(isOther && { territory_id: undefined }) });
  }

  private readonly onPartnerIdChange = async (id: number) => {
    const isCurrent = this.requests.claim("partner");
    this.setState({ awaited_partner_id: id });
    const outcome = await settled(loadPartner(id));
    if (!isCurrent()) return;
    if (outcome.kind === "done") return this.changePartner(outcome.reply);
    this.setState({ awaited_partner_id: undefined });
    complain("Could not fetch partner details !");
  };

  private changePartner(partner: Partner) {
    this.chosenOf.set(this.state.partner?.id ?? this.viewer.client_id, this.chosen);
    const former = this.chosenOf.get(partner.id);
    this.takePartner(partner);
    if (!former) return;
    this.changeDetails(former.details);
    this.setState({ applications: former.applications });
  }

  private readonly typeSelect = (customer_type: number[]) => {
    const { chosen } = this;
    const { details, partner, awaited_partner_id, laidAside } = this.state;
    const [wasEnd, isEnd] = [isEndCustomer(details.customer_type), isEndCustomer(customer_type)];
    this.startOver({ customer_type });
    this.chosenOf.clear();
    if (wasEnd === isEnd) return;
    if (isEnd) return laidAside && this.takeBack(laidAside);
    this.setState({ laidAside: { ...chosen, partner, awaited_partner_id } });
    // Partners are the owner's own customers.
    this.requests.close();
    this.takePartner(this.props.answer.data!.partner);
  };

  private takeBack({ details, applications, partner, awaited_partner_id }: NonNullable<State["laidAside"]>) {
    this.changeDetails(details);
    this.setState({ applications, partner });
    if (awaited_partner_id) void this.onPartnerIdChange(awaited_partner_id);
  }

  private goTo(step: State["step"]) {
    this.setState({ step }, () => this.top.current?.scrollIntoView?.({ block: "end" }));
  }

  /** What keeps the step that is shown from being left. */
  private problemOf(offer: Offer): string | undefined {
    const { details, user, step } = this.state;
    if (step === 1) return formatAssignApplication(this.applicationsFor(offer));
    const lacksNumber = this.viewer.isTestDrive && !isNumberGiven(details.mobile_no);
    return (
      detailsProblem(details, offer) ??
      (lacksNumber ? "Please enter customer mobile number" : undefined) ??
      Object.values(administratorProblems(user, this.viewer))[0]
    );
  }

  private readonly submit = async () => {
    const { details, user, step } = this.state;
    const offer = this.offerFor(this.props.answer.data!);
    if (step === 0 && !isAllSingle(offer)) return void this.goTo(1);
    const outcome = await addCustomer(
      { details, applications: this.applicationsFor(offer) },
      offer,
      user,
      complain,
    );
    if (outcome.kind === "refused") this.setState({ refusal: outcome.message });
    if (outcome.kind !== "done") return outcome;
    this.setState({ added: outcome.reply });
    return void this.props.onSaved();
  };

  private get fuel() {
    return {
      has_fuel_delivery: this.state.details.has_fuel_delivery,
      onFuelDelivery: (has_fuel_delivery: boolean) => this.changeDetails({ has_fuel_delivery }),
    };
  }

  /** With one application of one plan there is no second step: what is left of it stands below the details. */
  private renderOnlyApplication(offer: Offer) {
    const tab = {
      application: offer.applications[0]!,
      draft: this.applicationsFor(offer)[0]!,
      offer,
      onChange: (draft: ApplicationDraft) => this.setState({ applications: [draft] }),
    };
    return (
      <div className="plan-selector plan-parts">
        <MaxUsers {...tab} />
        <AddOns {...tab} {...this.fuel} />
      </div>
    );
  }

  private renderDetails(offer: Offer) {
    const { page } = this.props;
    const { details, user, awaited_partner_id } = this.state;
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
              <IdentityFields {...block} partnerField={partnerField} onTypes={this.typeSelect} />
              <PreferenceFields {...block} page={page} />
            </FieldGrid>
            <AdministratorFields
              user={user}
              viewer={this.viewer}
              onChange={(change) => this.setState((state) => ({ user: { ...state.user, ...change } }))}
              onBusy={(isUploading) => this.setState({ isUploading })}
            />
            {isAllSingle(offer) && this.renderOnlyApplication(offer)}
          </>
        }
      />
    );
  }

  private renderSteps(offer: Offer) {
    const { step, refusal } = this.state;
    return (
      <div className="add-customer">
        <div ref={this.top}>
          {refusal && <AccessDenied message={refusal} />}
          {!isAllSingle(offer) && <AntSteps size="small" responsive={false} current={step} items={steps} />}
        </div>
        {/* It stays, so that going back asks for none of its lists again. */}
        <div hidden={step === 1}>{this.renderDetails(offer)}</div>
        {step === 1 && (
          <ApplicationPlanSelector
            offer={offer}
            applications={this.applicationsFor(offer)}
            {...this.fuel}
            onChange={(applications) => this.setState({ applications })}
          />
        )}
      </div>
    );
  }

  private renderAdded({ id, userErrorMessage }: AddedCustomer) {
    const { page, onClose } = this.props;
    const path = getPagePath(page, `customer/${id}/things/add`);
    const { account_type, customer_name, customer_type } = this.state.details;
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
        onAddThing={mayAdd ? () => page.history.push(path) : undefined}
        onClose={onClose}
      />
    );
  }

  override render() {
    const { answer, onClose } = this.props;
    const { step, awaited_partner_id, isUploading, refusal, added } = this.state;
    if (added) return this.renderAdded(added);
    const offer = answer.data && this.offerFor(answer.data);
    const problem = offer && this.problemOf(offer);
    return (
      <FormDrawer
        title="Add New Customer"
        width={1040}
        closable
        okText={step === 1 || (offer && isAllSingle(offer)) ? "Add Customer" : "Continue"}
        okDisabled={!offer || isUploading || Boolean(problem ?? refusal ?? awaited_partner_id)}
        note={problem}
        submit={this.submit}
        stepsBehind={step}
        onPrevious={() => this.goTo(0)}
        onClose={onClose}
      >
        <WithSources answer={answer}>{() => this.renderSteps(offer!)}</WithSources>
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
