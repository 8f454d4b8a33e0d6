import { Component, lazy, type ReactNode } from "react";
import { debounce } from "es-toolkit";
import type { RentalOrder } from "@/data/records";
import { keepEqual, remember } from "@/data/remember";
import type { Failure } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { LazyDrawer } from "@/kit/feedback/LazyDrawer";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { filterBarOf } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { OrderForm } from "../forms/OrderForm";
import type { OrdersHost } from "../host";
import { PeopleNotice } from "../PeopleNotice";
import type { OrderFilters } from "../request";
import { accessAvailable, currencyOf, type Paging } from "../rules";
import type { OrderListing } from "./cells";
import { cardOf, createColumns } from "./columns";
import { filtersOf, getSelectedFiltersString, orderFiltersOf, valuesOf } from "./filters";
import { OrderListReportButton, OrdersPdfButton } from "./downloads";
import { OrderKpiBoxes } from "./OrderKpiBoxes";
import { removeOrder } from "./remove-order";
import "./list.css";

const RentalFeedback = lazy(async () => ({
  default: (await import("../details/RentalFeedback")).RentalFeedback,
}));

interface Props {
  host: OrdersHost;
  filters: OrderFilters;
  /** The vendor has no orders at all. */
  no_data: boolean;
  loading: boolean;
  failure?: Failure;
  onRetry(): void;
  onFilterChange(change: OrderFilters): void;
  onPageChange(paging: Paging): void;
  onAdded(isUnsure?: boolean): void;
  /** What the address opens over the list. */
  children?: ReactNode;
}

interface State {
  /** As it is typed; the platform is asked after a pause. */
  searchQuery: string;
  isAdding?: boolean;
  toRate?: RentalOrder;
}

const SEARCH_PAUSE_MS = 1200;

export class OrderListView extends Component<Props, State> {
  override state: State = { searchQuery: this.props.filters.search ?? "" };
  private readonly sameListing = keepEqual<OrderListing>();
  private readonly columnsOf = remember(createColumns);
  private readonly filterTableOf = remember(orderFiltersOf);
  private readonly rowsOf = remember((orders: readonly RentalOrder[] = []) =>
    orders.map((order) => ({ ...order, id: order.order_id })),
  );
  private readonly search = debounce(
    (search: string) => this.props.onFilterChange({ search }),
    SEARCH_PAUSE_MS,
  );

  override componentWillUnmount() {
    this.search.cancel();
  }

  private readonly onSearch = (searchQuery: string) => {
    this.setState({ searchQuery });
    this.search(searchQuery.trim());
  };

  private readonly onClear = () => {
    this.search.cancel();
    this.setState({ searchQuery: "" });
    this.props.onFilterChange({ ...filtersOf({ status: this.props.filters.status }), search: "" });
  };

  private readonly actions = {
    go: (path: string) => this.props.host.page.history.push(path),
    deleteOpen: (order: RentalOrder) => removeOrder(this.props.host, order),
    openFeedback: (toRate: RentalOrder) => this.setState({ toRate }),
  };

  /** Its customer may have been entered after the page was opened. What is on its way is new enough. */
  private readonly add = () => {
    const { hasPeople, peopleFailure, loadPeople } = this.props.host;
    if (hasPeople && !peopleFailure) loadPeople();
    this.setState({ isAdding: true });
  };

  private readonly close = () => this.setState({ isAdding: false, toRate: undefined });

  /** A phone keeps the status in sight, and the other filters in its drawer. */
  private filterBar(part: "status" | "rest") {
    const { host, filters, onFilterChange } = this.props;
    const all = this.filterTableOf(host.vendor, host.people);
    const shown = isPhone() ? all.filter(({ name }) => (name === "status") === (part === "status")) : all;
    return filterBarOf(shown, valuesOf(filters), (values) => onFilterChange(filtersOf(values)));
  }

  private head() {
    const { host, filters, no_data } = this.props;
    const { list, vendor, page } = host;
    return (
      <>
        {!isPhone() && list && !no_data && <OrderListReportButton host={host} filters={filters} />}
        {list?.summary && !no_data && (
          <OrderKpiBoxes summary={list.summary} vendor={vendor} currency={currencyOf(page)} />
        )}
      </>
    );
  }

  private above() {
    const { host, filters } = this.props;
    const inDrawer = { ...filters, status: undefined, search: undefined };
    const hidden = isPhone() && getSelectedFiltersString(inDrawer, host.vendor, host.people);
    return (
      <>
        {isPhone() && (
          <div className="order-tools">
            <FilterSelectWithSearch {...this.filterBar("status")} noSpaceForFilterTag />
            {!host.vendor.rentalConfig.isTimed && <OrdersPdfButton host={host} />}
            <OrderListReportButton host={host} filters={filters} />
          </div>
        )}
        {hidden && <p className="order-filters-text">{hidden}</p>}
        {/* Who may not see these lists misses nothing here. */}
        {host.peopleFailure?.kind === "failed" && <PeopleNotice host={host} />}
      </>
    );
  }

  private rows() {
    const { host, loading, failure, onPageChange } = this.props;
    const { links, list, people, page } = host;
    const rows = this.rowsOf(list?.orders);
    if (failure && rows.length === 0) return null;
    const listing = this.sameListing({ ...links, ...this.actions, people, currency: currencyOf(page) });
    return (
      <PagedRows
        rows={rows}
        columns={this.columnsOf(listing)}
        card={cardOf(listing)}
        loading={loading}
        emptyText="No orders found"
        total={list?.total_order_count ?? rows.length}
        page={links.page}
        pageSize={links.pageSize}
        pageSizes={[10, 20, 25, 50, 100]}
        onTurn={(page, pageSize) => onPageChange({ page, pageSize })}
      />
    );
  }

  override render() {
    const { host, no_data, failure, onRetry, onAdded, children } = this.props;
    const { searchQuery, isAdding, toRate } = this.state;
    const add = { label: "Add New Order", run: this.add };
    return (
      <>
        {children}
        <ListPage
          id="rental-list-container"
          className="order-list"
          title={!isPhone() && "Rental Orders"}
          head={this.head()}
          add={accessAvailable(host.vendor, "add") ? [add] : []}
          filters={this.filterBar("rest")}
          search={{ value: searchQuery, placeholder: "Search by Order ID", onSearch: this.onSearch }}
          onClear={this.onClear}
          above={this.above()}
          isLoaded={Boolean(host.list)}
          failure={failure}
          onRetry={onRetry}
          empty={no_data && <NoDataComponent text="No orders !  Please create an order" />}
        >
          {this.rows()}
        </ListPage>
        {isAdding && <OrderForm host={host} onSaved={onAdded} onClose={this.close} />}
        {toRate && (
          <LazyDrawer name="The form" onClose={this.close}>
            <RentalFeedback
              client_id={host.vendor.vendor_id}
              orderId={toRate.order_id}
              allUsersList={host.people.allUsersList}
              onClose={this.close}
            />
          </LazyDrawer>
        )}
      </>
    );
  }
}
