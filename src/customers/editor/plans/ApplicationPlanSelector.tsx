import { Component } from "react";
import { sortBy } from "es-toolkit";
import { ApplicationCode } from "@/data/access";
import { isPhone } from "@/data/screen";
import { showTitle } from "@/kit/text/page-title";
import { type ApplicationDraft, sentOf, withApplications, withPlan } from "../applications";
import { isEndCustomer } from "../customer-types";
import { isCustomizable, type Offer, offeredOf, PLATFORM } from "../offer";
import {
  AddOns,
  ApplicationPicker,
  ApplicationTabs,
  FeatureTree,
  type FuelProps,
  MaxUsers,
  NothingChosen,
  type TabProps,
} from "./parts";
import { PlanCards } from "./PlanCards";
import { ResoldPlans } from "./ResoldPlans";
import "./plans.css";

interface Props extends FuelProps {
  offer: Offer;
  applications: ApplicationDraft[];
  /** Its tab comes first. */
  firstApplication?: number;
  /** Applications that the customer's people are subscribed to. */
  inUse?: readonly number[];
  onChange(applications: ApplicationDraft[]): void;
  /** A user limit was typed to its end. */
  onLimitLeft?(): void;
}

/** Applications, plans, features and add-ons of a new customer or a stored one. */
export class ApplicationPlanSelector extends Component<Props> {
  private restoreTitle?: () => void;

  override componentDidMount() {
    this.restoreTitle = showTitle("Applications - Kelvra IoT Platform");
  }

  override componentWillUnmount() {
    this.restoreTitle?.();
  }

  private readonly changeOne = (changed: ApplicationDraft) =>
    this.props.onChange(
      this.props.applications.map((draft) =>
        draft.application_id === changed.application_id ? changed : draft,
      ),
    );

  private readonly choose = (ids: number[]) =>
    this.props.onChange(withApplications(this.props.applications, this.props.offer, ids));

  private renderTab(tab: TabProps) {
    const { application, draft, offer, onChange } = tab;
    const { has_fuel_delivery, onFuelDelivery, onLimitLeft } = this.props;
    const limit = <MaxUsers {...tab} onLeft={onLimitLeft} />;
    const addOns = <AddOns {...tab} has_fuel_delivery={has_fuel_delivery} onFuelDelivery={onFuelDelivery} />;
    if (application.id === PLATFORM) {
      return (
        <div className="plan-partner">
          {!isPhone() && (
            <div className="plan-parts">
              {limit}
              <FeatureTree {...tab} />
              {addOns}
            </div>
          )}
          <ResoldPlans {...tab} />
        </div>
      );
    }
    return (
      <div className="plan-parts">
        {limit}
        {application.id !== ApplicationCode.platformOwner && (
          <>
            <PlanCards
              plans={application.plans}
              types={offer.types}
              picked={[draft.plan_id]}
              onPick={(plan_id) => onChange(withPlan(draft, offer, plan_id))}
            />
            {isCustomizable(offer, application.id, draft.plan_id) && <FeatureTree {...tab} />}
            {addOns}
          </>
        )}
      </div>
    );
  }

  override render() {
    const { offer, applications, firstApplication, inUse } = this.props;
    const isClient = isEndCustomer(offer.types);
    const chosen = sentOf(applications);
    const ordered = sortBy(chosen, [({ application_id }) => Number(application_id !== firstApplication)]);
    const tabs = ordered.flatMap((draft) => {
      const application = offeredOf(offer, draft.application_id);
      if (!application) return [];
      return {
        ...application,
        body: this.renderTab({
          application,
          draft,
          offer,
          onChange: this.changeOne,
        }),
      };
    });
    return (
      <div className="customer-form plan-selector">
        {isClient && offer.applications.length !== 1 && (
          <ApplicationPicker
            label={`Select ${isPhone() ? "application" : "applications"} *:`}
            placeholder="Select Application"
            offer={offer}
            chosen={chosen.map(({ application_id }) => application_id)}
            inUse={inUse}
            onChange={this.choose}
          />
        )}
        {tabs.length === 0 && <NothingChosen>Please select one or more applications !</NothingChosen>}
        <ApplicationTabs tabs={tabs} />
      </div>
    );
  }
}
