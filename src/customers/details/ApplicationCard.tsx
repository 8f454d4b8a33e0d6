import { Fragment } from "react";
import AppstoreOutlined from "@ant-design/icons/AppstoreOutlined";
import ArrowRightOutlined from "@ant-design/icons/ArrowRightOutlined";
import ArrowUpOutlined from "@ant-design/icons/ArrowUpOutlined";
import ClusterOutlined from "@ant-design/icons/ClusterOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import { Link } from "react-router";
import { ApplicationCode } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { Application, ApplicationPlan, CatalogueApplication, Customer } from "@/data/records";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { StateTag } from "@/kit/text/StateTag";
import { openWindow, phone } from "@/phone";
import { enterprisePlan, fixedFeatureNames, planWords } from "../editor/catalogue";
import {
  accessPathOf,
  addOnsOf,
  featureNamesOf,
  hasFixedFeatures,
  planOf,
  pollutionAddressOf,
  QUIET_PARTNER,
  type Subscribed,
} from "./applications";
import { IconButton } from "./DrawerFrame";

interface Props {
  appDetails: Subscribed;
  customer: Customer;
  catalogue: readonly CatalogueApplication[];
  names?: readonly Application[];
  /** The platform owner has tailored its plan, which a partner's catalogue lacks. */
  isTailored: boolean;
  /** The address of the customer's own views of this application; empty for none. */
  views: string;
  /** In words; only for the platform owner. */
  assetTypes?: string;
  fuel_delivery_enabled: boolean;
  onEdit?(application_id: number): void;
}

const Names = ({ heading, names }: { heading: string; names: readonly string[] }) =>
  names.length > 0 && (
    <>
      <h4>{heading}</h4>
      <ul className="application-features">
        {[...new Set(names)].map((name) => (
          <li key={name}>
            <StateTag>{name}</StateTag>
          </li>
        ))}
      </ul>
    </>
  );

const PlanCard = ({ plan }: { plan?: ApplicationPlan }) =>
  plan && (
    <div className="application-plan">
      <strong>{plan.plan_name}</strong>
      <p>{planWords(plan)}</p>
    </div>
  );

function AccessLink({ appDetails, customer, views }: Props) {
  const words = (
    <>
      Access Webapp <ArrowUpOutlined aria-hidden rotate={45} />
    </>
  );
  if (appDetails.id === ApplicationCode.pollutionMonitoring) {
    const open = () => {
      if (phone.platform === "browser") window.open(pollutionAddressOf(customer), "_blank", "noreferrer");
      else openWindow(pollutionAddressOf(customer));
    };
    return (
      <button type="button" className="klvr-button-link customer-section-link" onClick={open}>
        {words}
      </button>
    );
  }
  // The web application opens for whoever is signed in, which is not the customer.
  if (views) {
    return (
      <Link className="customer-section-link" to={views}>
        Access Webapp <ArrowRightOutlined aria-hidden />
      </Link>
    );
  }
  const accessPath = accessPathOf(appDetails, Number(customer.id));
  return (
    accessPath && (
      <OutsideLink className="customer-section-link" href={accessPath}>
        {words}
      </OutsideLink>
    )
  );
}

const byId = <One extends { id: number }>(list: readonly One[] | undefined, id: number) =>
  list?.find((one) => Number(one.id) === id);

/** The plans that a partner may sell. */
function ResoldPlans({ appDetails, customer, catalogue, names }: Props) {
  const resold = Object.entries(appDetails.applications ?? {});
  if (resold.length === 0) return <p>No End Application Found</p>;
  return resold.map(([key, { plan_ids }]) => {
    const id = Number(key);
    const name = resold.length > 1 && byId(names, id)?.name;
    return (
      <Fragment key={id}>
        {name && <h4 className="application-resold">{name}</h4>}
        <h4>End Customer Solution Plan</h4>
        {listOf(plan_ids).map((plan_id) => (
          <Fragment key={plan_id}>
            <PlanCard plan={planOf(byId(catalogue, id), id, plan_id)} />
            {hasFixedFeatures(plan_id) && Number(customer.id) !== QUIET_PARTNER && (
              <Names heading="Solution Features" names={fixedFeatureNames(Number(plan_id))} />
            )}
          </Fragment>
        ))}
      </Fragment>
    );
  });
}

export function ApplicationCard(props: Props) {
  const { appDetails, customer, catalogue, assetTypes, fuel_delivery_enabled, onEdit } = props;
  const { id, application_id, application_name } = appDetails;
  const isPlatform = id === ApplicationCode.iotPlatform;
  const application = byId(catalogue, id);
  const plan = props.isTailored ? enterprisePlan : planOf(application, id, appDetails.plan_id);
  const addOns = addOnsOf(appDetails, fuel_delivery_enabled);
  const tellsFeatures = addOns.length > 0 || Number(customer.vendor_id) !== QUIET_PARTNER;
  return (
    <section className="klvr-card customer-section">
      <header>
        {isPlatform ? <ClusterOutlined aria-hidden /> : <AppstoreOutlined aria-hidden />}
        <h3>{application_name}</h3>
        {onEdit && application_id && (
          <IconButton name={`Edit ${application_name}`} icon={<EditOutlined />} onClick={() => onEdit(id)} />
        )}
        <AccessLink {...props} />
      </header>
      {application_id && (
        <div className="application-body">
          <div>
            {isPlatform && <ResoldPlans {...props} />}
            {!isPlatform && plan && (
              <>
                <h4>Solution Plan</h4>
                <PlanCard plan={plan} />
              </>
            )}
            {tellsFeatures && (
              <Names
                heading={`${isPlatform ? "Iot Platform" : "Solution"} Features`}
                names={featureNamesOf(appDetails, application)}
              />
            )}
            <Names heading="Add Ons" names={addOns} />
          </div>
          {assetTypes !== undefined && (isPlatform || id === ApplicationCode.generatorMonitoring) && (
            <div>
              <h4>Asset Types</h4>
              <p>{assetTypes}</p>
            </div>
          )}
        </div>
      )}
    </section>
  );
}
