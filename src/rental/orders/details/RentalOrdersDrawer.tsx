import { Component } from "react";
import type { RentalOrders } from "@/data/records";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntPagination } from "@/kit/controls/AntPagination";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import { Asked } from "@/kit/feedback/Asked";
import type { OrdersHost } from "../host";
import { fetchOrders } from "../request";
import type { Paging, StatusFilter } from "../rules";
import { orderDayText } from "./figures";

interface Props {
  host: OrdersHost;
  /** The one that is shown. */
  order_id: number;
  floatVisible?: boolean;
  onFloatClick(order_id: number): void;
  onFloatClose(): void;
}

interface State extends Paging {
  customer?: number;
  status: StatusFilter;
}

const statuses: { value: StatusFilter; label: string }[] = [
  { value: "all", label: "All" },
  { value: "ongoing", label: "Ongoing Rent" },
  { value: "completed", label: "Completed Rent" },
];

const NARROW = 414;

/** The vendor's other orders, beside the one that is open. Its filters and its page outlast its closing. */
export class RentalOrdersDrawer extends Component<Props, State> {
  override state: State = {
    page: this.props.host.links.page,
    pageSize: this.props.host.links.pageSize,
    status: "all",
  };

  private readonly getRentalOrders = () => {
    const { page, pageSize, customer, status } = this.state;
    const filters = { customer, status, user_details: false };
    return fetchOrders(this.props.host.vendor, { page, pageSize }, filters);
  };

  private list({ orders, total_order_count = 0 }: RentalOrders) {
    const { order_id: shown, onFloatClick } = this.props;
    const { page, pageSize } = this.state;
    const newestFirst = [...orders].sort((one, other) => (other.assigned_on ?? 0) - (one.assigned_on ?? 0));
    return (
      <>
        {orders.length === 0 && <p className="order-empty">No orders match.</p>}
        <ul>
          {newestFirst.map(({ order_id, customer_name, custom_order_id, start_date }) => (
            <li key={order_id}>
              <button
                type="button"
                aria-current={Number(order_id) === shown}
                onClick={() => onFloatClick(Number(order_id))}
              >
                {customer_name && <i aria-hidden>{customer_name[0]}</i>}
                <span>
                  <strong>{customer_name}</strong>
                  <small>
                    Order Id: {custom_order_id} ({orderDayText(start_date)})
                  </small>
                </span>
              </button>
            </li>
          ))}
        </ul>
        {total_order_count > 0 && (
          <AntPagination
            size="small"
            align="center"
            showLessItems
            showSizeChanger
            pageSizeOptions={[10, 20, 25]}
            current={page}
            pageSize={pageSize}
            total={total_order_count}
            onChange={(turned, size) => this.setState({ page: turned, pageSize: size })}
          />
        )}
      </>
    );
  }

  override render() {
    const { host, floatVisible, onFloatClose } = this.props;
    const { customer, status } = this.state;
    return (
      <AntDrawer
        className="order-side-list"
        title="Rental Orders"
        placement="left"
        width={window.innerWidth > NARROW ? 382 : 300}
        closable={false}
        destroyOnClose
        visible={floatVisible}
        onClose={onFloatClose}
      >
        <AntSelect
          aria-label="Customer"
          placeholder="Search by Customer Name"
          allowClear
          showSearch={searchByLabel}
          options={host.people.customerOptions
            .map(({ value, label }) => ({ value, label }))
            .sort((one, other) => one.label.localeCompare(other.label))}
          value={customer}
          onChange={(chosen?: number) => this.setState({ customer: chosen, page: 1 })}
        />
        <AntSegmented
          aria-label="Status"
          options={statuses}
          value={status}
          onChange={(chosen) => this.setState({ status: chosen, page: 1 })}
        />
        <Asked question={this.state} ask={this.getRentalOrders}>
          {(list) => this.list(list)}
        </Asked>
      </AntDrawer>
    );
  }
}
