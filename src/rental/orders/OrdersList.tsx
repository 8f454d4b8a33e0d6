import { Component, lazy, Suspense } from "react";
import type { PageProps } from "@/data/access";
import { readQuery } from "@/data/page-paths";
import type { RentalOrders } from "@/data/records";
import { type Failure, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { now } from "@/data/time";
import { Loading } from "@/kit/feedback/Loading";
import { showTitle } from "@/kit/text/page-title";
import type { OrdersHost } from "./host";
import { isFiltered } from "./list/filters";
import { OrderListView } from "./list/OrderListView";
import { getCustomersList, getSalesExecutiveList, nobody, type People } from "./people";
import { fetchOrders, findOrder, loadOrderZone, type OrderFilters } from "./request";
import { getRadioValue, ordersPath, type Paging, readPaging, vendorOf } from "./rules";
import { isStep } from "./steps/guard";
import { OrderStep } from "./steps/OrderStep";

const RentalOrderDetails = lazy(async () => ({
  default: (await import("./details/RentalOrderDetails")).RentalOrderDetails,
}));

interface State {
  filters: OrderFilters;
  paging: Paging;
  list?: RentalOrders;
  /** The vendor has no orders at all. */
  no_data?: boolean;
  tableLoading: boolean;
  failure?: Failure;
  people: People;
  peopleFailure?: Failure;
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
    tableLoading: true,
    people: nobody,
  };
  private readonly requests = new RequestSlots();
  /** The list, unless something was written since it came. */
  private trusted?: RentalOrders;
  /** Beside an open order the list ages: no timer tells that, which stands still while a phone sleeps. */
  private cameAt = 0;
  private polling?: ReturnType<typeof setTimeout>;
  private restoreTitle?: () => void;
  private zoneRequest?: Promise<void>;

  override componentDidMount() {
    const { location, history } = this.props;
    this.restoreTitle = showTitle("Rental Orders");
    if (!location.pathname.includes("/rental-orders")) history.replace(ordersPath(this.props));
    void this.getRentalOrders();
    this.loadPeople();
  }

  override componentDidUpdate(before: PageProps) {
    const [was, is] = [segmentOf(before), segmentOf(this.props)];
    if (was === is) return;
    if (is === "details") window.scrollTo(0, 0);
    // Nothing was renewed while an order was open.
    if (was && !is && !this.state.tableLoading) void this.getRentalOrders(true);
  }

  override componentWillUnmount() {
    clearTimeout(this.polling);
    this.requests.close();
    this.restoreTitle?.();
  }

  /**
   * No order is shown, added or edited before it is clear which days its own are. A step in the address asks
   * before the list does. An answer that was lost is asked for again: at once, then with whatever loads next.
   */
  private get zone() {
    const load = () => loadOrderZone(this.vendor);
    const fail = (error: unknown) => {
      this.zoneRequest = undefined;
      throw error;
    };
    return (this.zoneRequest ??= load().catch(load).catch(fail));
  }

  private readonly realTimeDataPolling = () => {
    if (!segmentOf(this.props)) void this.getRentalOrders(true);
  };

  private async getRentalOrders(isSilent = false) {
    const { filters, paging } = this.state;
    const isCurrent = this.requests.claim("orders");
    clearTimeout(this.polling);
    if (!isSilent) this.setState({ tableLoading: true, failure: undefined });
    const outcome = await settled(Promise.all([fetchOrders(this.vendor, paging, filters), this.zone]));
    if (!isCurrent()) return;
    this.polling = setTimeout(this.realTimeDataPolling, POLL_MS);
    if (outcome.kind !== "done") {
      this.trusted = undefined;
      // Rows of other filters, or from before a change, would mislead.
      return this.setState(({ list, tableLoading }) => ({
        list: list && tableLoading ? { ...list, orders: [] } : list,
        tableLoading: false,
        failure: outcome,
      }));
    }
    const [list] = outcome.reply;
    const lastPage = Math.ceil((list.total_order_count ?? 0) / paging.pageSize) || 1;
    if (list.orders.length === 0 && paging.page > lastPage) return this.turn({ ...paging, page: lastPage });
    this.trusted = list;
    this.cameAt = now();
    const no_data = list.orders.length === 0 && !isFiltered(filters);
    this.setState({ list, no_data, tableLoading: false, failure: undefined });
  }

  private readonly reload = () => void this.getRentalOrders();
  private readonly turn = (paging: Paging) => this.setState({ paging }, this.reload);

  private readonly onFilterChange = (change: OrderFilters) =>
    this.setState(
      ({ filters, paging }) => ({ filters: { ...filters, ...change }, paging: { ...paging, page: 1 } }),
      this.reload,
    );

  private readonly loadPeople = () => {
    this.setState({ peopleFailure: undefined });
    void this.takePeople("customers", getCustomersList(this.vendor));
    void this.takePeople("staff", getSalesExecutiveList(this.vendor));
  };

  private async takePeople(slot: string, request: Promise<Partial<People>>) {
    const isCurrent = this.requests.claim(slot);
    const outcome = await settled(request);
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState(({ people }) => ({ people: { ...people, ...outcome.reply } }));
    else this.setState({ peopleFailure: outcome });
  }

  private readonly askOrder = async (order_id: number) => {
    const paging = { page: 1, pageSize: this.state.paging.pageSize };
    const [list] = await Promise.all([fetchOrders(this.vendor, paging, { order_id }), this.zone]);
    return findOrder(list, order_id);
  };

  private readonly loadOrder = async (order_id: number) => {
    const isNew = (now() - this.cameAt) * 1000 < POLL_MS;
    return (isNew && findOrder(this.trusted, order_id)) || this.askOrder(order_id);
  };

  private readonly onChanged = () => {
    this.trusted = undefined;
    this.reload();
  };

  /** Whatever status it begins with, the new order stands at the top. */
  private readonly onAdded = (hasNewCustomer: boolean) => {
    this.onFilterChange({ status: "all" });
    if (hasNewCustomer) this.loadPeople();
  };

  private host(): OrdersHost {
    const { people, peopleFailure, list, paging } = this.state;
    const { vendor, askOrder, loadOrder, loadPeople, onChanged, props: page } = this;
    const isClicked = readQuery(page.location.search)["order_clicked"] === "true";
    const links = { vendor, ...paging, listPath: ordersPath(page), isClicked };
    return { page, vendor, people, peopleFailure, loadPeople, links, list, askOrder, loadOrder, onChanged };
  }

  override render() {
    const { filters, no_data, tableLoading, failure } = this.state;
    const { match } = this.props;
    const host = this.host();
    const order_id = Number(match.params["order_id"]);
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
        no_data={no_data}
        loading={tableLoading}
        failure={failure}
        onRetry={this.reload}
        onFilterChange={this.onFilterChange}
        onPageChange={this.turn}
        onAdded={this.onAdded}
      >
        {isStep(segment) && <OrderStep key={match.url} host={host} step={segment} order_id={order_id} />}
      </OrderListView>
    );
  }
}
