import { Component, type ReactNode } from "react";
import type { PageProps } from "@/data/access";
import type { Customer } from "@/data/records";
import { AntSelect } from "@/kit/controls/AntSelect";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { LandingColumns } from "@/reports/landing/LandingColumns";
import { loadPartnerOffer, type PartnerOffer } from "@/reports/landing/partner-tiles";
import { PartnerTiles } from "@/reports/landing/PartnerTiles";
import { ScheduledReportsList } from "@/reports/schedule/ScheduledReportsList";
import { hasOnlyCustomerType4 } from "../hub/viewer";
import { isScheduleReport } from "./customer";
import "./reports-section.css";

interface Props {
  partner: PageProps;
  customers: Customer[];
  customer_id?: number;
  onCustomer(id: number): void;
  /** The reports of the chosen customer. */
  children: ReactNode;
}

/** A customer's reports, the partner's own, and those that the partner has scheduled. */
export class SectionLanding extends Component<Props> {
  private getDGReport() {
    const { partner, customers, customer_id, onCustomer, children } = this.props;
    return (
      <>
        <div className="reports-section-customer">
          <label htmlFor="reports_customer">Customer</label>
          <AntSelect
            id="reports_customer"
            placeholder="Select Customer"
            showSearch={searchByLabel}
            options={namedApart(customers)}
            value={customers.find(({ id }) => id === customer_id)?.id}
            // Without a customer, who only rents things out sees the reports of its own.
            allowClear={hasOnlyCustomerType4(partner)}
            onChange={(id: number = Number(partner.client_id)) => onCustomer(id)}
          />
        </div>
        {children}
      </>
    );
  }

  private readonly draw = ({ data: offer, retry }: Answer<PartnerOffer>) => {
    const { partner } = this.props;
    const { client_id, application_id } = partner;
    const hasPartnerReports = !offer || offer.tiles.length > 0 || offer.failure !== undefined;
    return (
      <div className="report-landing">
        <LandingColumns
          columns={[
            { label: "Asset Reports", children: this.getDGReport() },
            hasPartnerReports && {
              label: "Partner Report",
              children: <PartnerTiles offer={offer} onRetry={retry} />,
            },
            isScheduleReport(partner) && {
              label: "Scheduled Reports",
              children: (
                <ScheduledReportsList
                  client_id={client_id}
                  application_id={application_id}
                  zone={partner.user_preferences.timezone}
                />
              ),
            },
          ]}
        />
      </div>
    );
  };

  override render() {
    return <Asking ask={() => loadPartnerOffer(this.props.partner, "section")}>{this.draw}</Asking>;
  }
}
