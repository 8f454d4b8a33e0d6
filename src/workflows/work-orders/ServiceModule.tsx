import { Component } from "react";
import { uniq } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getPagePath, readQuery } from "@/data/page-paths";
import { remember } from "@/data/remember";
import { isTabletOrDesk } from "@/data/screen";
import { matches } from "@/data/searching";
import { RENEWAL } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { notifyUser } from "@/kit/feedback/notify-user";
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
import { outcomeText } from "./texts";
import { deliversFuel, hasSites } from "./viewer";
import "./work-orders.css";

/** With `type` "subscription" it lists the renewals of subscriptions. */
type Props = PageProps & RenewalLists;

interface State {
  type: ListedType;
  values: FilterValues;
  searchValue: string;
  /** Counts the types, partners and links that were chosen: each has a list of its own. */
  lists: number;
  asked?: Question;
  /** The open details hold entries. */
  isFillingIn: boolean;
}

type Listed = Awaited<ReturnType<typeof fetchListHolding>>;

/** One that can still be done or dismissed. */
function openOrder(orders: readonly WorkOrder[], id: number) {
  const order = orders.find((one) => one.id === id);
  return order && !statusLabelOf(order) ? order : undefined;
}

/** The work order that the address names: in the drawer, or as the only one of the list. */
const linkedIdOf = ({ match, location }: Props) => match.params.id ?? readQuery(location.search).id;

/** Work orders of one type at a time: maintenance, fuel deliveries, issues and fuel fills. */
export class ServiceModule extends Component<Props, State> {
  override state: State = {
    type: this.isRenewals ? "subscription" : initialType(this.props),
    values: {},
    searchValue: "",
    lists: 0,
    isFillingIn: false,
  };
  /** What a link leads to, until its list has come. */
  private sought = linkedIdOf(this.props);
  private orders: readonly WorkOrder[] = [];

  override componentDidUpdate(before: Props) {
    const id = linkedIdOf(this.props);
    if (!id || id === linkedIdOf(before)) return;
    if (this.props.match.params.id && orderWithId(this.orders, id)) return;
    // A notification leads to its work order as it is now, whatever the filters and the search said.
    this.setState({ searchValue: "" });
    this.showList({ type: this.state.type, values: {} }, id);
  }

  private get isRenewals() {
    return this.props.type === "subscription";
  }

  private showList(choice: Pick<State, "type" | "values">, sought?: string) {
    this.sought = sought;
    this.orders = [];
    this.setState(({ lists }) => ({ ...choice, lists: lists + 1, asked: undefined }));
  }

  private readonly fetchOrders = async () => {
    const { type, values } = this.state;
    const types = uniq([type, ...(this.isRenewals ? [] : offeredTypes(this.props))]);
    const client_id = Number(values.vendor ?? this.props.client_id);
    const listed = await fetchListHolding(client_id, types, this.sought, readRange(values.date_filter));
    // The list leaves out what is old. Whoever reads such a work order keeps it.
    const { id } = this.props.match.params;
    const read = this.state.asked ? undefined : orderWithId(this.orders, id);
    return read && !orderWithId(listed.orders, id) ? { ...listed, orders: [...listed.orders, read] } : listed;
  };

  private readonly onEntries = (isFillingIn: boolean) => this.setState({ isFillingIn });

  /** A link may lead to another type. The open question may be settled: by somebody else, or by a lost answer. */
  private readonly onOrders = ({ type, orders }: Listed) => {
    this.sought = undefined;
    this.orders = orders;
    const { asked } = this.state;
    const isSettled = asked && !openOrder(orders, asked.id);
    if (isSettled) notifyUser("warning", outcomeText(orders.find(({ id }) => id === asked.id)));
    this.setState({ type, asked: isSettled ? undefined : asked });
  };

  private onFilter({ type = this.state.type, ...values }: FilterValues, changed: string, reload: () => void) {
    if (changed === "type" || changed === "vendor") this.showList({ type: type as ListedType, values });
    else this.setState({ values }, changed === "date_filter" ? reload : undefined);
  }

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

  private filters(isWide: boolean, orders: readonly WorkOrder[], choices?: Choices) {
    const { type, values } = this.state;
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

  private notices(onlyId: string | undefined, { data, retry, renew }: Answer<Choices>, isWhole: boolean) {
    const { history } = this.props;
    return (
      <>
        {data?.failure && isWhole && (
          <FailedNotice
            isLine
            message="Some choices of the filters could not be loaded."
            failure={data.failure}
            onRetry={retry}
            onReturn={renew}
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

  private layOut(answer: Answer<Listed>, choices: Answer<Choices>) {
    const { data, failure, isLoading: loading, retry, renew } = answer;
    const { client_id, match, location, logged_in_user_role_type } = this.props;
    const { asked, type, values, searchValue } = this.state;
    const orders = data?.orders;
    const askedOrder = asked && openOrder(orders ?? [], asked.id);
    const isWide = isTabletOrDesk();
    const filters = this.filters(isWide, orders ?? [], choices.data);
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
          onRetry={retry}
          // Also below a question: what got no answer may have settled it.
          onReturn={renew}
          filters={filterBarOf(filters, { ...values, type }, (chosen, changed) =>
            this.onFilter(chosen, changed, retry),
          )}
          search={isWide ? undefined : search}
          above={this.notices(onlyId, choices, !failure)}
        >
          {!orders && failure && <LoadFailure isAlone failure={failure} onRetry={retry} />}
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
        {askedOrder && (
          <Confirmation
            order={askedOrder}
            action={asked.action}
            client_id={client_id}
            reload={retry}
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
            usersList={choices.data?.users ?? []}
            logged_in_user_role_type={logged_in_user_role_type}
            reload={retry}
            onEntries={this.onEntries}
            goBackToList={this.goBackToList}
          />
        )}
      </>
    );
  }

  override render() {
    const { lists, asked, isFillingIn } = this.state;
    return (
      <Asking waits={this.isRenewals} ask={() => loadChoices(this.props)}>
        {(choices) => (
          // What others do is in no message.
          <Asking
            question={lists}
            every={RENEWAL}
            pauses={isFillingIn || asked !== undefined}
            ask={this.fetchOrders}
            onAnswer={this.onOrders}
          >
            {(answer) => this.layOut(answer, choices)}
          </Asking>
        )}
      </Asking>
    );
  }
}
