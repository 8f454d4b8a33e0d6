import { Component } from "react";
import type { PageProps } from "@/data/access";
import { getProductionInventory, getProductionOptions } from "@/data/endpoints/production";
import { getPagePath } from "@/data/page-paths";
import type { ProductionInventory, ProductionItem, ProductionItemRecord } from "@/data/records";
import { keepEqual, remember } from "@/data/remember";
import { replyOf } from "@/data/requests/outcome";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { presentSearch } from "@/kit/filters/address";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { showTitle } from "@/kit/text/page-title";
import { ProductionItemDetails } from "../details/ProductionItemDetails";
import { ProductionItemForm } from "../form/ProductionItemForm";
import { itemKinds, type Kind, kindNames } from "../items/kinds";
import { lookupsOf, type ProductionLookups } from "../items/lookups";
import { type InventoryRow, type Stock, stockOf, withChange } from "../items/rows";
import { type Narrowing, rowFinder, searchTypeOf } from "../items/search";
import { QcTestDrawer } from "../qc/QcTestDrawer";
import { QcTestLogView } from "../qc/QcTestLogView";
import { printLabel, productLabelOf } from "../report/labels";
import { productTestReport } from "../report/test-report";
import * as address from "./address";
import * as changes from "./changes";
import { cardOf, columnsOf, type RowContext } from "./columns";
import { inventoryFilters } from "./filters";
import { type RowAction, workOf } from "./RowActions";
import "../production.css";

interface Loaded {
  lookups: ProductionLookups;
  inventory: ProductionInventory;
}

type Props = PageProps & { answer: Answer<Loaded> };

interface State extends Pick<RowContext, "running" | "checks"> {
  search: string;
  /** The newest address that came from here. */
  written?: string;
  searchType: string;
  /** Without a row it adds. */
  form?: { kind: Kind; row?: InventoryRow };
}

const tabs = kindNames.map((kind) => ({ value: kind, name: itemKinds[kind].tab }));

/** The options too: a change may have taken or freed SIM cards. */
async function load(client_id: number): Promise<Loaded> {
  const lookups = lookupsOf(await replyOf(getProductionOptions(client_id)));
  return { lookups, inventory: await replyOf(getProductionInventory(client_id)) };
}

class Inventory extends Component<Props, State> {
  override state: State = {
    search: address.readSearch(this.props.location.search),
    searchType: "all",
    running: [],
    checks: {},
  };
  private readonly stockOf = remember(stockOf);
  private readonly sameNarrowing = keepEqual<Narrowing>();
  private readonly find = rowFinder();
  private giveTitleBack?: () => void;

  override componentDidMount() {
    this.giveTitleBack = showTitle("Product Inventory - Kelvra IOT Platform");
  }

  override componentDidUpdate({ location }: Props) {
    // A form belongs to the tab on which it was opened.
    if (location.pathname !== this.props.location.pathname) this.setState({ form: undefined });
    if (location.search === this.props.location.search) return;
    // The address as it is now: the one of the props lags behind quick typing.
    const search = address.readSearch(this.props.history.location.search);
    if (search !== this.state.search) this.setState({ search });
  }

  override componentWillUnmount() {
    this.giveTitleBack?.();
  }

  private readonly loadStock = async (): Promise<Stock> => {
    const loaded = await load(this.props.client_id);
    this.props.answer.change(() => loaded);
    return this.stockOf(loaded.inventory, loaded.lookups);
  };

  private readonly simReset = (sim_cards: ProductionItemRecord["sim_cards"]) =>
    this.props.answer.change(({ lookups, inventory }) => ({
      inventory,
      lookups: {
        ...lookups,
        sim_card_list: lookups.sim_card_list.filter((sim) => !sim_cards?.includes(sim)),
      },
    }));

  private narrow(narrowing: Narrowing, search: string) {
    const { history, location } = this.props;
    const query = address.queryCreate(narrowing, search);
    // Typing leaves no trail for Back.
    const way = search === this.state.search ? "push" : "replace";
    this.setState({ search });
    if (query === history.location.search) return;
    history[way](location.pathname + query);
    this.setState({ written: history.location.search });
  }

  private readonly changeGroup = (kind: string) => {
    const page = `hardware-production/production-inventory/${itemKinds[kind as Kind].folder}/`;
    this.setState({ searchType: "all" });
    this.props.history.push(getPagePath(this.props, page) + this.props.history.location.search);
  };

  private pathWith(drawer = "") {
    const { location, history } = this.props;
    return address.listPathOf(location.pathname) + drawer + history.location.search;
  }

  private openDrawer(name: address.DrawerName, row: InventoryRow) {
    this.props.history.push(this.pathWith(address.drawerPathOf(name, row)));
  }

  private readonly closeDrawer = () => this.props.history.returnTo(this.pathWith());

  private updateQCData(row: InventoryRow, change: Partial<ProductionItem>, check?: changes.StatusCheck) {
    this.props.answer.change(({ lookups, inventory }) => ({
      lookups,
      inventory: withChange(inventory, row, change),
    }));
    if (row.type === "product") this.setState(({ checks }) => ({ checks: { ...checks, [row.id]: check } }));
  }

  private readonly onAction = (action: RowAction, row: InventoryRow) => {
    const { client_id, answer } = this.props;
    const work = workOf(action, row);
    const run = async (task: () => Promise<unknown>) => {
      this.setState(({ running }) => ({ running: [...running, work] }));
      await task();
      this.setState(({ running }) => ({ running: running.filter((other) => other !== work) }));
    };
    const ask = (request: typeof changes.productTestStatus) =>
      run(async () => {
        const news = await request(client_id, row);
        if (news) this.updateQCData(row, news.change, news.check);
      });
    const ways: Record<RowAction, () => unknown> = {
      status: () => ask(changes.productTestStatus),
      reset: () => changes.confirmReset(row, () => ask(changes.productTestReset)),
      report: () => run(() => productTestReport(client_id, row)),
      print: () => printLabel(productLabelOf(row)),
      test: () => this.openDrawer("test", row),
      log: () => this.openDrawer("log", row),
      edit: () => this.setState({ form: { kind: row.type, row } }),
      delete: () => changes.deleteItem(client_id, row, answer.retry),
    };
    ways[action]();
  };

  private readonly looksOf = remember(
    (kind: Kind, lookups: ProductionLookups, running: State["running"], checks: State["checks"]) => {
      const onOpen = (row: InventoryRow) => this.openDrawer("details", row);
      const context = { kind, lookups, running, checks, onOpen, onAction: this.onAction };
      return { columns: columnsOf(context), card: cardOf(context) };
    },
  );

  private drawer(stock: Stock, lookups: ProductionLookups) {
    const open = address.openDrawerOf(this.props);
    if (!open) return null;
    const row = open.kind && stock[open.kind].find(({ id }) => id === open.id);
    if (!row) return <FailedNotice isLine message="This item is not in the inventory." />;
    const key = `${row.type} ${row.id}`;
    const shared = { row, onClose: this.closeDrawer };
    if (open.name === "details") {
      return <ProductionItemDetails {...shared} stock={stock} lookups={lookups} search={this.state.search} />;
    }
    if (row.type === "sensor") return <FailedNotice isLine message="Sensors have no QC test." />;
    const { client_id, answer } = this.props;
    if (open.name === "log") return <QcTestLogView key={key} {...shared} client_id={client_id} />;
    return (
      <QcTestDrawer
        key={key}
        {...shared}
        lookups={lookups}
        client_id={client_id}
        onProgress={(progress) => this.updateQCData(row, changes.progressOf(progress))}
        onVerdict={() => {
          // A pass may have brought the product its QR code, and the last status check is out of date.
          this.updateQCData(row, {});
          void answer.retry();
        }}
      />
    );
  }

  override render() {
    const { location, client_id, answer } = this.props;
    const { search, written, running, checks, form } = this.state;
    const { data, failure, isLoading, retry } = answer;
    const kind = address.tabOf(location.pathname);
    const narrowing = this.sameNarrowing(address.readNarrowing(presentSearch(this.props, written)));
    const searchType = searchTypeOf(kind, this.state.searchType);
    const stock = data && this.stockOf(data.inventory, data.lookups);
    return (
      <ListPage
        id="product_inventory"
        className="production-inventory"
        title="Product Inventory"
        tabs={{ tabs, value: kind, onChange: this.changeGroup }}
        add={[{ label: `Add ${itemKinds[kind].word}`, run: () => this.setState({ form: { kind } }) }]}
        filters={inventoryFilters(
          kind,
          narrowing,
          searchType.key,
          (narrowing) => this.narrow(narrowing, search),
          (searchType) => this.setState({ searchType }),
        )}
        search={{ value: search, placeholder: "Search", onSearch: (text) => this.narrow(narrowing, text) }}
        onClear={() => this.narrow({ filter: [] }, "")}
        isLoaded={Boolean(stock)}
        failure={failure}
        onRetry={retry}
      >
        {stock && (
          <>
            {this.drawer(stock, data.lookups)}
            <PagedRows
              key={kind}
              rows={this.find(stock[kind], narrowing, searchType, search)}
              {...this.looksOf(kind, data.lookups, running, checks)}
              loading={isLoading}
              emptyText={`No ${itemKinds[kind].word} Found!`}
              restartOn={JSON.stringify([narrowing, search, searchType.key])}
            />
            {form && (
              <ProductionItemForm
                {...form}
                client_id={client_id}
                stock={stock}
                lookups={data.lookups}
                loadStock={this.loadStock}
                retrieveData={retry}
                simReset={this.simReset}
                onClose={() => this.setState({ form: undefined })}
              />
            )}
          </>
        )}
      </ListPage>
    );
  }
}

/** What the factory has built. The address holds the tab, the narrowing and the open item. */
export const ProductInventory = (page: PageProps) => (
  <Asking ask={() => load(page.client_id)}>{(answer) => <Inventory {...page} answer={answer} />}</Asking>
);
