import { Component } from "react";
import { uniq } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getPagePath, readQuery } from "@/data/page-paths";
import { remember } from "@/data/remember";
import { type Failure, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isDesk } from "@/data/screen";
import { matches } from "@/data/searching";
import { RENEWAL, renewEvery } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { NetworkReturn } from "@/kit/feedback/NetworkReturn";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { readRange } from "@/kit/filters/items";
import { filterBarOf, type FilterValues, keptRows } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { statusLabelOf } from "./cells";
import { RenewalCard, renewalColumns, WorkOrderCard, workOrderColumns } from "./columns";
import { type RenewalLists, renewalFilters, workOrderFilters } from "./filters";
import { type ListedType, workOrderKinds } from "./kinds";
import {
  type Choices,
  customersIn,
  fetchListHolding,
  initialType,
  loadChoices,
  noChoices,
  offeredTypes,
  type WorkOrder,
  orderWithId,
} from "./load";
import { Confirmation, type Question, type WorkOrderHost } from "./ServiceActions";
import { ServiceDetails } from "./ServiceDetails";
import { deliversFuel, hasSites } from "./viewer";
import "./work-orders.css";

/** With `type` "subscription" it lists the renewals of subscriptions. */
type Props = PageProps & RenewalLists;

interface State {
  type: ListedType;
  values: FilterValues;
  searchValue: string;
  /** Of the chosen type and partner. */
  orders?: WorkOrder[];
  loading: boolean;
  failure?: Failure;
  choices?: Choices;
  asked?: Question;
}

/** The work order that the address names: in the drawer, or as the only one of the list. */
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
  private endRenewal?: () => void;

  override componentDidMount() {
    void this.fetchOrders(linkedIdOf(this.props));
    if (!this.isRenewals) void this.fetchChoices();
    this.endRenewal = renewEvery(RENEWAL, this.renew);
  }

  override componentDidUpdate(before: Props) {
    // Nothing was renewed while a work order was open.
    if (before.match.params.id) this.renew();
    const id = linkedIdOf(this.props);
    if (!id || id === linkedIdOf(before)) return;
    if (this.props.match.params.id && orderWithId(this.state.orders ?? [], id)) return;
    // A notification leads to its work order as it is now, whatever the filters and the search said.
    this.setState({ values: {}, searchValue: "", orders: undefined, asked: undefined }, () =>
      this.fetchOrders(id),
    );
  }

  override componentWillUnmount() {
    this.endRenewal?.();
    this.requests.close();
  }

  private get isRenewals() {
    return this.props.type === "subscription";
  }

  private async fetchOrders(sought?: string, isSilent = false) {
    const { type, values } = this.state;
    const isCurrent = this.requests.claim("workOrders");
    if (!isSilent) this.setState({ loading: true, failure: undefined });
    const types = uniq([type, ...(this.isRenewals ? [] : offeredTypes(this.props))]);
    const outcome = await settled(
      fetchListHolding(
        Number(values.vendor ?? this.props.client_id),
        types,
        sought,
        readRange(values.date_filter),
      ),
    );
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState({ ...outcome.reply, loading: false, failure: undefined });
    else this.setState({ failure: outcome, loading: false });
  }

  private readonly fetchChoices = async () => {
    const isCurrent = this.requests.claim("choices");
    const choices = await loadChoices(this.props);
    if (isCurrent()) this.setState({ choices });
  };

  /** What others do is in no message. Nothing changes below a question, or what somebody types into the details. */
  private readonly renew = () => {
    const { orders, loading } = this.state;
    if (orders && !loading && !this.asked && !this.props.match.params.id)
      void this.fetchOrders(undefined, true);
  };

  private readonly reload = () => this.fetchOrders(this.state.orders ? undefined : linkedIdOf(this.props));

  private readonly onFilter = ({ type = this.state.type, ...values }: FilterValues, changed: string) => {
    if (changed === "date_filter") return this.setState({ values }, this.reload);
    if (changed !== "type" && changed !== "vendor") return this.setState({ values });
    this.setState({ values, type: type as ListedType, orders: undefined }, () => this.fetchOrders());
  };

  private readonly openDetails = ({ id }: WorkOrder) =>
    this.props.history.push(
      getPagePath(this.props, `work-orders/${id}/details`) + this.props.location.search,
    );

  private readonly goBackToList = () =>
    this.props.history.returnTo(getPagePath(this.props, "work-orders") + this.props.location.search);

  private readonly host: WorkOrderHost = {
    client_id: this.props.client_id,
    application_id: this.props.application_id,
    ask: (asked) => this.setState({ asked }),
  };

  /** The open question, with its work order as it is now. It goes once somebody else has answered it. */
  private get asked() {
    const { asked, orders = [] } = this.state;
    const order = asked && orders.find(({ id }) => id === asked.id);
    return order && !statusLabelOf(order) ? { order, action: asked.action } : undefined;
  }

  private readonly closeQuestion = () => this.setState({ asked: undefined });

  private readonly onAnswered = () => {
    this.closeQuestion();
    if (this.props.match.params.id) this.goBackToList();
  };

  private readonly columns = remember((type: ListedType) =>
    this.isRenewals
      ? renewalColumns(this.host, this.props.thing_types)
      : workOrderColumns(type, this.host, this.openDetails),
  );

  private readonly card = (order: WorkOrder) =>
    this.isRenewals ? (
      <RenewalCard order={order} columns={this.columns("subscription")} />
    ) : (
      <WorkOrderCard order={order} onOpen={() => this.openDetails(order)} />
    );

  private filters(isWide: boolean) {
    const { type, values, choices, orders = [] } = this.state;
    if (this.isRenewals) return renewalFilters(values, this.props, isWide);
    const isDelivering = deliversFuel(this.props) && workOrderKinds[type].isDelivery;
    return workOrderFilters(values, {
      type,
      types: offeredTypes(this.props),
      choices: { ...(choices ?? noChoices), ...(isDelivering && { customers: customersIn(orders) }) },
      areChoicesLoading: !choices,
      hasSites: hasSites(this.props),
      isDesk: isWide,
    });
  }

  private notices(onlyId: string | undefined) {
    const { history } = this.props;
    const { choices, failure } = this.state;
    return (
      <>
        {choices?.failure && !failure && (
          <FailedNotice
            isLine
            message="Some choices of the filters could not be loaded."
            failure={choices.failure}
            onRetry={this.fetchChoices}
          />
        )}
        {onlyId && (
          <p className="work-order-linked">
            Work order #{onlyId}
            <AntButton onClick={() => history.push(getPagePath(this.props, "work-orders"))}>
              Show All
            </AntButton>
          </p>
        )}
      </>
    );
  }

  override render() {
    const { client_id, match, location, logged_in_user_role_type } = this.props;
    const { asked } = this;
    const { type, values, searchValue, orders, loading, failure, choices } = this.state;
    const isWide = isDesk();
    const filters = this.filters(isWide);
    const onlyId = readQuery(location.search).id;
    const sought = isWide ? "" : searchValue;
    const rows = keptRows(orders ?? [], filters, values).filter(
      ({ id, title, entity_name }) =>
        (!onlyId || String(id) === onlyId) && matches([title, entity_name, `#${id}`].join("\n"), sought),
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
          failure={orders && failure}
          onRetry={this.reload}
          filters={filterBarOf(filters, { ...values, type }, this.onFilter)}
          search={isWide ? undefined : search}
          above={this.notices(onlyId)}
        >
          {failure && <NetworkReturn onReturn={this.renew} />}
          {!orders && failure && <LoadFailure isAlone failure={failure} onRetry={this.reload} />}
          {orders?.length === 0 && !loading && !values.date_filter ? (
            <NoDataComponent text={`No ${this.isRenewals ? "Tickets" : "services"} generated yet !`} />
          ) : (
            (orders || loading) && (
              <PagedRows
                key={String(isWide)}
                rows={rows}
                columns={this.columns(type)}
                asCards={!isWide}
                card={this.card}
                pageSize={isWide ? undefined : 10}
                loading={loading}
                emptyText="No work order matches."
                restartOn={JSON.stringify([type, values, sought])}
              />
            )
          )}
        </ListPage>
        {asked && (
          <Confirmation
            {...asked}
            client_id={client_id}
            reload={this.reload}
            onDone={this.onAnswered}
            onClose={this.closeQuestion}
          />
        )}
        {match.params.id && (
          <ServiceDetails
            order={orderWithId(orders ?? [], match.params.id)}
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
