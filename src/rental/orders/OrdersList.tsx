import { Component, lazy, Suspense } from "react";
import type { PageProps } from "@/data/access";
import { readQuery } from "@/data/page-paths";
import type { RentalOrders } from "@/data/records";
import { remember } from "@/data/remember";
import { failureIn } from "@/data/requests/outcome";
import { now } from "@/data/time";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { Loading } from "@/kit/feedback/Loading";
import { showTitle } from "@/kit/text/page-title";
import type { OrdersHost } from "./host";
import { isFiltered } from "./list/filters";
import { OrderListView } from "./list/OrderListView";
import {
  type Customers,
  getCustomersList,
  getSalesExecutiveList,
  nobody,
  type People,
  type Staff,
} from "./people";
import { fetchOrders, findOrder, loadPartner, type OrderFilters } from "./request";
import { getRadioValue, ordersPath, type Paging, readPaging, vendorOf } from "./rules";
import { isStep } from "./steps/guard";
import { OrderStep } from "./steps/OrderStep";

const RentalOrderDetails = lazy(async () => ({
  default: (await import("./details/RentalOrderDetails")).RentalOrderDetails,
}));

interface State {
  filters: OrderFilters;
  paging: Paging;
  /** How often something was written: rows from before would mislead. */
  changes: number;
}

const POLL_MS = 60_000;

/** What the address opens of an order; nothing while the list shows alone. */
const segmentOf = ({ match }: PageProps) => match.params["order_id"] && match.path.split("/").pop();

/** A vendor's orders: the list, and what the address opens over it or in its place. */
export class OrdersList extends Component<PageProps, State> {
  private readonly vendor = vendorOf(this.props);
  override state: State = {
    filters: { status: getRadioValue(this.vendor) },
    paging: readPaging(this.props.location.search),
    changes: 0,
  };
  /** The list, unless something was written since it came. */
  private trusted?: RentalOrders;
  /** Beside an open order the list ages: no timer tells that, which stands still while a phone sleeps. */
  private cameAt = 0;
  /** Whom the list of customers lacks, such as the vendor itself: the others were looked for once. */
  private readonly strangers = new Set([this.vendor.vendor_id]);
  private restoreTitle?: () => void;
  private partnerRequest?: Promise<void>;
  private readonly peopleOf = remember((customers?: Customers, staff?: Staff): People => ({
    ...nobody,
    ...customers,
    ...staff,
  }));

  override componentDidMount() {
    const { location, history } = this.props;
    this.restoreTitle = showTitle("Rental Orders");
    if (!location.pathname.includes("/rental-orders")) history.replace(ordersPath(this.props));
  }

  override componentDidUpdate(before: PageProps) {
    const [was, is] = [segmentOf(before), segmentOf(this.props)];
    if (was !== is && is === "details") window.scrollTo(0, 0);
  }

  override componentWillUnmount() {
    this.restoreTitle?.();
  }

  /**
   * No order is shown, added or edited before it is clear in which days and in whose money it counts. A step in the
   * address asks before the list does. An answer that was lost is asked for again: at once, then with whatever loads
   * next.
   */
  private get partner() {
    const load = () => loadPartner(this.vendor);
    const fail = (error: unknown) => {
      this.partnerRequest = undefined;
      throw error;
    };
    return (this.partnerRequest ??= load().catch(load).catch(fail));
  }

  private readonly getRentalOrders = async () => {
    const { filters, paging } = this.state;
    const [list] = await Promise.all([fetchOrders(this.vendor, paging, filters), this.partner]);
    return list;
  };

  /** A test drive starts with a code for its customer, whom a colleague may have entered since the page was opened. */
  private lookForCustomers({ orders }: RentalOrders, { data, renew }: Answer<Customers>) {
    const isNew = (id: number) => data && !(id in data.customerMobileMap) && !this.strangers.has(id);
    const missing = orders.map(({ customer_id }) => Number(customer_id)).filter(isNew);
    missing.forEach((id) => this.strangers.add(id));
    if (missing.length > 0) void renew();
  }

  private readonly onOrders = (list: RentalOrders, customers: Answer<Customers>) => {
    if (this.vendor.isTestDrive && !customers.isLoading) this.lookForCustomers(list, customers);
    const { paging } = this.state;
    const lastPage = Math.ceil((list.total_order_count ?? 0) / paging.pageSize) || 1;
    if (list.orders.length === 0 && paging.page > lastPage) return this.turn({ ...paging, page: lastPage });
    this.trusted = list;
    this.cameAt = now();
  };

  private readonly turn = (paging: Paging) => this.setState({ paging });

  private readonly onFilterChange = (change: OrderFilters) =>
    this.setState(({ filters, paging }) => ({
      filters: { ...filters, ...change },
      paging: { ...paging, page: 1 },
    }));

  private readonly askOrder = async (order_id: number) => {
    const paging = { page: 1, pageSize: this.state.paging.pageSize };
    const [list] = await Promise.all([fetchOrders(this.vendor, paging, { order_id }), this.partner]);
    return findOrder(list, order_id);
  };

  private readonly loadOrder = async (order_id: number) => {
    const isNew = (now() - this.cameAt) * 1000 < POLL_MS;
    return (isNew && findOrder(this.trusted, order_id)) || this.askOrder(order_id);
  };

  private readonly onChanged = () => {
    this.trusted = undefined;
    this.setState(({ changes }) => ({ changes: changes + 1 }));
  };

  /** Whoever has to look whether it was added finds it, whatever its status. */
  private readonly onAdded = (isUnsure?: boolean) => {
    this.onFilterChange(isUnsure ? { status: "all" } : {});
    this.onChanged();
  };

  private host(
    { data: list, isFormer, failure }: Answer<RentalOrders>,
    customers: Answer<Customers>,
    staff: Answer<Staff>,
  ): OrdersHost {
    const { paging } = this.state;
    const { vendor, askOrder, loadOrder, onChanged, props: page } = this;
    const isClicked = readQuery(page.location.search)["order_clicked"] === "true";
    const answers = [customers, staff];
    return {
      page,
      vendor,
      people: this.peopleOf(customers.data, staff.data),
      hasPeople: answers.every(({ hasCome, failure }) => hasCome || failure?.kind === "refused"),
      peopleFailure: failureIn(...answers.map(({ hasCome, failure }) => (hasCome ? undefined : failure))),
      loadPeople: () => Promise.all(answers.map(({ retry }) => retry())),
      links: { vendor, ...paging, listPath: ordersPath(page), isClicked },
      list: list && isFormer && failure ? { ...list, orders: [] } : list,
      askOrder,
      loadOrder,
      onChanged,
    };
  }

  private screen({ data, isFormer, isLoading, failure, retry }: Answer<RentalOrders>, host: OrdersHost) {
    const { filters } = this.state;
    const { match } = this.props;
    // Pages compare it, and NaN isn't the same as NaN.
    const order_id = Number(match.params["order_id"]) || 0;
    const segment = segmentOf(this.props);
    if (segment === "details") {
      return (
        <Suspense fallback={<Loading />}>
          <RentalOrderDetails host={host} order_id={order_id} />
        </Suspense>
      );
    }
    return (
      <OrderListView
        host={host}
        filters={filters}
        no_data={data?.orders.length === 0 && !isFormer && !isFiltered(filters)}
        loading={isLoading}
        failure={failure}
        onRetry={retry}
        onFilterChange={this.onFilterChange}
        onPageChange={this.turn}
        onAdded={this.onAdded}
      >
        {isStep(segment) && <OrderStep key={match.url} host={host} step={segment} order_id={order_id} />}
      </OrderListView>
    );
  }

  override render() {
    return (
      <Asking ask={() => getCustomersList(this.vendor)}>
        {(customers) => (
          <Asking ask={() => getSalesExecutiveList(this.vendor)}>
            {(staff) => (
              <Asking
                question={this.state}
                keepsAnswer
                every={POLL_MS}
                pauses={Boolean(segmentOf(this.props))}
                ask={this.getRentalOrders}
                onAnswer={(list) => this.onOrders(list, customers)}
              >
                {(orders) => this.screen(orders, this.host(orders, customers, staff))}
              </Asking>
            )}
          </Asking>
        )}
      </Asking>
    );
  }
}
