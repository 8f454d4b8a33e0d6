import { Component } from "react";
import { Button } from "@/kit/controls/plain";
import { uniq } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getPagePath, readQuery } from "@/data/page-paths";
import { remember } from "@/data/remember";
import { type Failure, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isDesk } from "@/data/screen";
import { matches } from "@/data/searching";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { filterBarOf, type FilterValues, keptRows } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { RenewalCard, renewalColumns, TicketCard, ticketColumns } from "./columns";
import { type RenewalLists, renewalFilters, ticketFilters } from "./filters";
import type { ListedType } from "./kinds";
import {
  type Choices,
  customersIn,
  deliversFuel,
  fetchListHolding,
  hasSites,
  initialType,
  loadChoices,
  noChoices,
  offeredTypes,
  type Ticket,
  ticketWithId,
} from "./load";
import type { TicketHost } from "./ServiceActions";
import { ServiceDetails } from "./ServiceDetails";
import "./tickets.css";

/** With `type` "subscription" it lists the renewals of subscriptions. */
type Props = PageProps & RenewalLists;

interface State {
  type: ListedType;
  values: FilterValues;
  searchValue: string;
  /** Of the chosen type and partner. */
  services?: Ticket[];
  loading: boolean;
  failure?: Failure;
  choices?: Choices;
}

/** The ticket that the address names: in the drawer, or as the only one of the list. */
const linkedIdOf = ({ match, location }: Props) => match.params.id ?? readQuery(location.search).id;

/** Work orders of one type at a time: maintenance, fuel deliveries, issues and fuel fills. */
export class ServiceModule extends Component<Props, State> {
  override state: State = {
    type: this.isRenewals ? "subscription" : initialType(this.props),
    values: {},
    searchValue: "",
    loading: true,
  };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.fetchServices(linkedIdOf(this.props));
    if (!this.isRenewals) void this.fetchChoices();
  }

  override componentDidUpdate(before: Props) {
    const id = linkedIdOf(this.props);
    if (!id || id === linkedIdOf(before)) return;
    if (this.props.match.params.id && ticketWithId(this.state.services ?? [], id)) return;
    // A notification leads to its ticket as it is now, whatever the filters and the search said.
    this.setState({ values: {}, searchValue: "", services: undefined }, () => this.fetchServices(id));
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private get isRenewals() {
    return this.props.type === "subscription";
  }

  private async fetchServices(sought?: string) {
    const { type, values } = this.state;
    const isCurrent = this.requests.claim("services");
    this.setState({ loading: true, failure: undefined });
    const types = uniq([type, ...(this.isRenewals ? [] : offeredTypes(this.props))]);
    const outcome = await settled(
      fetchListHolding(Number(values.vendor ?? this.props.client_id), types, sought),
    );
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState({ ...outcome.reply, loading: false });
    else this.setState({ failure: outcome, loading: false });
  }

  private readonly fetchChoices = async () => {
    const isCurrent = this.requests.claim("choices");
    const choices = await loadChoices(this.props);
    if (isCurrent()) this.setState({ choices });
  };

  private readonly reload = () =>
    this.fetchServices(this.state.services ? undefined : linkedIdOf(this.props));

  private readonly onFilter = ({ type = this.state.type, ...values }: FilterValues, changed: string) => {
    if (changed !== "type" && changed !== "vendor") return this.setState({ values });
    this.setState({ values, type: type as ListedType, services: undefined }, () => this.fetchServices());
  };

  private readonly openDetails = ({ id }: Ticket) =>
    this.props.history.push(
      getPagePath(this.props, `work-orders/${id}/details`) + this.props.location.search,
    );

  private readonly goBackToList = () =>
    this.props.history.replace(getPagePath(this.props, "work-orders") + this.props.location.search);

  private readonly host: TicketHost = {
    client_id: this.props.client_id,
    application_id: this.props.application_id,
    onClosed: () => {
      if (this.props.match.params.id) this.goBackToList();
      void this.reload();
    },
  };

  private readonly columns = remember((type: ListedType) =>
    this.isRenewals
      ? renewalColumns(this.host, this.props.thing_types)
      : ticketColumns(type, this.host, this.openDetails),
  );

  private readonly card = (ticket: Ticket) =>
    this.isRenewals ? (
      <RenewalCard ticket={ticket} columns={this.columns("subscription")} />
    ) : (
      <TicketCard ticket={ticket} onOpen={() => this.openDetails(ticket)} />
    );

  private filters(isWide: boolean) {
    const { type, values, choices, services = [] } = this.state;
    if (this.isRenewals) return renewalFilters(values, this.props, isWide);
    const isDelivering = deliversFuel(this.props) && type === "fuel_delivery";
    return ticketFilters(values, {
      type,
      types: offeredTypes(this.props),
      choices: { ...(choices ?? noChoices), ...(isDelivering && { customers: customersIn(services) }) },
      areChoicesLoading: !choices,
      hasSites: hasSites(this.props),
      isDesk: isWide,
    });
  }

  private notices(onlyId: string | undefined) {
    const { history } = this.props;
    return (
      <>
        {this.state.choices?.isPartial && !this.state.failure && (
          <FailedNotice
            isLine
            message="Some choices of the filters could not be loaded."
            onRetry={this.fetchChoices}
          />
        )}
        {onlyId && (
          <p className="ticket-linked">
            Work order #{onlyId}
            <Button onClick={() => history.push(getPagePath(this.props, "work-orders"))}>Show All</Button>
          </p>
        )}
      </>
    );
  }

  override render() {
    const { match, location, logged_in_user_role_type } = this.props;
    const { type, values, searchValue, services, loading, failure, choices } = this.state;
    const isWide = isDesk();
    const filters = this.filters(isWide);
    const onlyId = readQuery(location.search).id;
    const sought = isWide ? "" : searchValue;
    const rows = keptRows(services ?? [], filters, values).filter(
      ({ id, title }) => (!onlyId || String(id) === onlyId) && matches(title ?? "", sought),
    );
    const search = {
      value: searchValue,
      placeholder: "Search Work Orders",
      onSearch: (text: string) => this.setState({ searchValue: text }),
    };
    return (
      <>
        <ListPage
          id="services_module"
          title={!this.isRenewals && isWide && "Work Orders"}
          isLoaded
          isNarrow={!isWide}
          failure={services && failure}
          onRetry={this.reload}
          filters={filterBarOf(filters, { ...values, type }, this.onFilter)}
          search={isWide ? undefined : search}
          above={this.notices(onlyId)}
        >
          {!services && failure && <LoadFailure isAlone failure={failure} onRetry={this.reload} />}
          {services?.length === 0 && !loading ? (
            <NoDataComponent text={`No ${this.isRenewals ? "Tickets" : "services"} generated yet !`} />
          ) : (
            (services || loading) && (
              <PagedRows
                key={String(isWide)}
                rows={rows}
                columns={this.columns(type)}
                asCards={!isWide}
                card={this.card}
                pageSize={isWide ? undefined : 10}
                leastWidth={type === "issue" ? 1260 : 1100}
                loading={loading}
                emptyText="No work order matches."
                restartOn={JSON.stringify([type, values, sought])}
              />
            )
          )}
        </ListPage>
        {match.params.id && (
          <ServiceDetails
            ticket={ticketWithId(services ?? [], match.params.id)}
            pageLoading={loading}
            failure={failure}
            host={this.host}
            usersList={choices?.users ?? []}
            logged_in_user_role_type={logged_in_user_role_type}
            reload={this.reload}
            goBackToList={this.goBackToList}
          />
        )}
      </>
    );
  }
}
