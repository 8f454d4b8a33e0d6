import { Component } from "react";
import { CustomerSpecificIds, type PageProps, type UserAccess } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { listOf } from "@/data/lenient";
import { getCustomerAccess, type ShownCustomer } from "@/data/on-behalf";
import { getPagePath } from "@/data/page-paths";
import type { Customer } from "@/data/records";
import { type Failure, outcomeOf, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { setUserZone } from "@/data/time";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { ReportTemplates } from "@/reports/landing/ReportTemplates";
import { PageNotSupported } from "../hub/PageNotSupported";
import { LoadedPage } from "../LoadedPage";
import { PageLoader } from "../PageLoader";
import { matchHubPath } from "../routes";
import { createDGProps, customerIdIn, queryWithCustomer, selectedCustomer } from "./customer";
import { SectionLanding } from "./SectionLanding";

interface State {
  customers?: Customer[];
  failure?: Failure;
  /** What the partner may do at one customer; without an outcome while that is being asked. */
  access?: { id: number; outcome?: Outcome<UserAccess> };
}

/** By the signed-in user. The partner's own reports have no customer in their address, and lead back here. */
const lastCustomers = new Map<PageProps["user_id"], number>();

const isLanding = (pathname: string) => /\/reports\/?$/.test(pathname);

/**
 * The reports of partners and of the platform's owner. The address names a customer; its pages
 * appear only with that customer's rights, and in its time zone.
 */
export class NewReportTemplates extends Component<PageProps, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.getCustomerList();
  }

  override componentDidUpdate() {
    const { history, location } = this.props;
    const customer = this.getCustomer();
    if (!customer) return;
    if (this.state.access?.id !== customer.id) void this.getOptions(customer);
    // Right behind a push, the page is still drawn for the address before.
    else if (!customerIdIn(location.search) && !customerIdIn(history.location.search)) {
      history.name(location.pathname + queryWithCustomer(location.search, customer.id));
    }
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly getCustomerList = async () => {
    const isCurrent = this.requests.claim("customers");
    this.setState({ failure: undefined });
    const outcome = await outcomeOf(getClientCustomersList(this.props.client_id, { lite: true }));
    if (!isCurrent()) return;
    if (outcome.kind !== "done") return this.setState({ failure: outcome });
    const customers = listOf(outcome.reply.customers);
    this.setState({
      customers: customers.filter(({ id }) => id !== CustomerSpecificIds.platformOwnerClient),
    });
  };

  private async getOptions(customer: ShownCustomer) {
    const isCurrent = this.requests.claim("access");
    lastCustomers.set(this.props.user_id, customer.id);
    this.setState({ access: { id: customer.id } });
    const outcome = await outcomeOf(getCustomerAccess(customer));
    if (!isCurrent()) return;
    // The tiles are no page, and the notifications can be opened over them.
    setUserZone((outcome.kind === "done" ? outcome.reply : this.props).user_preferences?.timezone);
    this.setState({ access: { id: customer.id, outcome } });
  }

  private getCustomer() {
    const { customers } = this.state;
    return customers && selectedCustomer(this.props, customers, lastCustomers.get(this.props.user_id));
  }

  private readonly customerSelection = (id: number) =>
    this.props.history.push(`${getPagePath(this.props, "reports")}?client_id=${id}`);

  private readonly askAgain = () => this.setState({ access: undefined });

  /** The customer's tiles, or the report that the address names. */
  private getCustomerPage() {
    const { failure, access } = this.state;
    const { pathname, search } = this.props.location;
    if (failure) return <FailedNotice failure={failure} onRetry={this.getCustomerList} />;
    const customer = this.getCustomer();
    const outcome = access?.id === customerIdIn(search) ? access?.outcome : undefined;
    if (!customer || !outcome) {
      if (isLanding(pathname)) return <SkeletonRows count={2} rows={3} />;
      return <PageLoader show_logo={this.props.loading_logo} />;
    }
    if (outcome.kind !== "done") return <FailedNotice failure={outcome} onRetry={this.askAgain} />;

    const page = createDGProps(this.props, customer, outcome.reply);
    if (isLanding(pathname)) return <ReportTemplates key={customer.id} {...page} />;
    const found = matchHubPath(`/${this.props.app_name}`, pathname);
    if (!found) return <PageNotSupported />;
    const { key } = found.route;
    return <LoadedPage key={`${key} ${customer.id}`} name={key} page={{ ...page, match: found.match }} />;
  }

  override render() {
    return (
      <div id="kelvra_x_report_template">
        {isLanding(this.props.location.pathname) ? (
          <SectionLanding
            partner={this.props}
            customers={listOf(this.state.customers)}
            customer_id={this.getCustomer()?.id}
            onCustomer={this.customerSelection}
          >
            {this.getCustomerPage()}
          </SectionLanding>
        ) : (
          this.getCustomerPage()
        )}
      </div>
    );
  }
}
