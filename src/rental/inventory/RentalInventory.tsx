import { Component, type ReactNode } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import HistoryOutlined from "@ant-design/icons/HistoryOutlined";
import SwapOutlined from "@ant-design/icons/SwapOutlined";
import type { PageProps } from "@/data/access";
import { getInventoryList } from "@/data/endpoints/inventory";
import { listOf } from "@/data/lenient";
import type { InventoryItem } from "@/data/records";
import { remember } from "@/data/remember";
import { replyOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { matches } from "@/data/searching";
import { RENEWAL } from "@/data/time";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { AccessDenied } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { ListColumn } from "@/kit/lists/list-columns";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { RowCard } from "@/kit/lists/RowCard";
import { AdjustmentLogDrawer } from "./AdjustmentLogDrawer";
import { AdjustStockDrawer } from "./AdjustStockDrawer";
import { deleteItem } from "./delete-item";
import { InventoryItemDrawer } from "./InventoryItemDrawer";
import "./inventory.css";

const actions = [
  { key: "edit", label: "Edit", icon: <EditOutlined aria-hidden /> },
  { key: "adjust", label: "Adjust Stock", icon: <SwapOutlined aria-hidden /> },
  { key: "log", label: "View Adjustment logs", icon: <HistoryOutlined aria-hidden /> },
  { key: "delete", label: "Delete", icon: <DeleteOutlined aria-hidden /> },
] as const;

interface State {
  search: string;
  open?:
    | { action: (typeof actions)[number]["key"]; item: InventoryItem }
    | { action: "add"; item?: undefined };
}

type Menu = (item: InventoryItem) => ReactNode;

const columnsOf = (menu: Menu): ListColumn<InventoryItem>[] => [
  { key: "name", title: "Item Name", width: "25%", render: (item) => item.name },
  {
    key: "hand",
    title: "Stock in Hand",
    width: "25%",
    align: "center",
    render: (item) => item.stock_in_hand ?? "-",
  },
  {
    key: "rent",
    title: "On Rent",
    width: "25%",
    align: "center",
    render: (item) => item.stock_on_rent ?? "-",
  },
  { key: "unit", title: "Unit", width: "10%", align: "center", render: (item) => item.unit },
  { key: "action", title: "Action", width: "15%", align: "center", render: menu },
];

const cardOf = (menu: Menu) => (item: InventoryItem) => (
  <RowCard
    title={item.unit ? `${item.name} (${item.unit})` : item.name}
    caption={
      <span className="inventory-stocks">
        Stock in hand: <strong>{item.stock_in_hand ?? "-"}</strong> | On Rent:{" "}
        <strong>{item.stock_on_rent ?? "-"}</strong>
      </span>
    }
    corner={menu(item)}
  />
);

const hasInventory = ({ enabled_features }: PageProps) =>
  enabled_features.includes("InventoryManagement:InventoryManagement");

/** What a vendor rents out besides its things. */
export class RentalInventory extends Component<PageProps, State> {
  override state: State = { search: "" };

  private readonly getDataSource = async () => {
    const { data } = await replyOf(getInventoryList(this.props.client_id));
    return [...listOf(data)].reverse();
  };

  private readonly looks = remember((reload: () => void) => {
    const menu = (item: InventoryItem) => (
      <MoreMenu
        label={`Actions for ${item.name}`}
        items={actions.map((action) => ({
          ...action,
          onClick: () =>
            action.key === "delete"
              ? deleteItem(this.props.client_id, item, reload)
              : this.setState({ open: { action: action.key, item } }),
        }))}
      />
    );
    return { columns: columnsOf(menu), card: cardOf(menu) };
  });

  private renderOpen(onDone: () => void) {
    const { open } = this.state;
    if (!open) return null;
    const shared = { customer_id: this.props.client_id, onClose: () => this.setState({ open: undefined }) };
    switch (open.action) {
      case "log":
        return (
          <AdjustmentLogDrawer
            {...shared}
            item={open.item}
            time_format={this.props.user_preferences.time_format}
          />
        );
      case "adjust":
        return <AdjustStockDrawer {...shared} item={open.item} onDone={onDone} />;
      default:
        return <InventoryItemDrawer {...shared} item={open.item} onDone={onDone} />;
    }
  }

  private readonly renderPage = ({ data: items, failure, isLoading, retry }: Answer<InventoryItem[]>) => {
    const { search } = this.state;
    const found = listOf(items).filter(({ name }) => matches(name, search));
    return (
      <>
        <ListPage
          id="rental_inventory"
          title={!isPhone() && "Inventory"}
          add={[{ label: "Add New Item", run: () => this.setState({ open: { action: "add" } }) }]}
          search={{
            value: search,
            placeholder: "Search by Item Name",
            onSearch: (text) => this.setState({ search: text }),
          }}
          isLoaded={Boolean(items)}
          failure={failure}
          onRetry={retry}
          empty={
            isPhone() &&
            items?.length === 0 &&
            !search && <NoDataComponent text="No items !  Please add an item" />
          }
        >
          <PagedRows
            rows={found}
            {...this.looks(retry)}
            loading={isLoading}
            pageSize={isPhone() ? 10 : 15}
            pageSizes={[isPhone() ? 10 : 15, 25, 50, 100]}
            restartOn={search}
          />
        </ListPage>
        {this.renderOpen(retry)}
      </>
    );
  };

  override render() {
    if (!hasInventory(this.props)) return <AccessDenied />;
    return (
      <Asking every={RENEWAL} ask={this.getDataSource}>
        {this.renderPage}
      </Asking>
    );
  }
}
