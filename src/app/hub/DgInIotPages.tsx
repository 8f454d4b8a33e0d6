import { Component } from "react";
import { isEqual } from "es-toolkit";
import { type PageProps, type UserAccess, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getVendorThingsList } from "@/data/endpoints/things";
import { getCustomerAccess } from "@/data/on-behalf";
import { RequestSlots } from "@/data/requests/slots";
import { type Failure, failureOf, type Outcome, outcomeOf, replyOf } from "@/data/requests/outcome";
import { classes } from "@/kit/controls/classes";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { CustomerOfThing } from "@/kit/generator/CustomerOfThing";
import { PageLoader } from "../PageLoader";
import { showTitle } from "@/kit/text/page-title";
import { hubQuery, saysChoice, tailOf } from "./address";
import { getFilteredData, type Catalogue } from "./catalogue";
import {
  customerAskedFor,
  isOffered,
  readChoice,
  validateFilters,
  type HubChoice,
  type HubSetting,
} from "./choice";
import { createDGProps } from "./page-of-choice";
import { PageNotSupported } from "./PageNotSupported";
import { ThingTypePageSelector } from "./ThingTypePageSelector";
import { getPages, hasNoFilters } from "./titles";
import { ViewsFilterHeader } from "./ViewsFilterHeader";
import "./hub.css";

/** What the partner may do on the page, and for which choice of a customer that was asked. */
interface ChosenAccess {
  key: string;
  outcome?: Outcome<UserAccess>;
}

/** What is chosen, and the name under which the rights for it are kept. */
interface Shown {
  choice: HubChoice;
  setting: HubSetting;
  key: string;
}

interface State {
  catalogue?: Catalogue;
  failure?: Failure;
  choice?: HubChoice;
  access?: ChosenAccess;
}

const getPageNameFromRoute = ({ clubbed, match }: PageProps) =>
  clubbed ? "dashboard" : (match.url.split("/dg-monitoring/")[1] ?? "map-view");

/**
 * Shows partners the monitoring pages of their customers. The address says what is chosen; a page
 * appears only with the rights that belong to that choice.
 */
export class DgInIotPages extends Component<PageProps, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();
  private giveTitleBack?: () => void;

  static getDerivedStateFromProps(props: PageProps, { catalogue, choice }: State): Partial<State> | null {
    const page_name = getPageNameFromRoute(props);
    if (!catalogue || hasNoFilters(page_name)) return null;
    return { choice: readChoice(page_name, props.location.search, { props, catalogue }, choice) };
  }

  override componentDidMount() {
    this.giveTitleBack = showTitle("Views");
    void this.getViewsData();
  }

  override componentDidUpdate(before: PageProps, { choice }: State) {
    const page_name = getPageNameFromRoute(this.props);
    const lastPage = getPageNameFromRoute(before);
    if (page_name !== lastPage && [page_name, lastPage].includes("reports")) void this.getViewsData();
    if (!hasNoFilters(page_name)) this.followChoice(choice);
    // Whoever comes back wants to see what the platform says then, above all behind a failure.
    else if (this.state.access) this.setState({ access: undefined });
  }

  override componentWillUnmount() {
    this.requests.close();
    this.giveTitleBack?.();
  }

  getViewsData = async () => {
    const isCurrent = this.requests.claim("catalogue");
    const { client_id, application_id } = this.props;
    this.setState({ failure: undefined });
    try {
      const [customers, things] = await Promise.all([
        replyOf(getClientCustomersList(client_id, { lite: true })),
        replyOf(
          getVendorThingsList(
            { vendor_id: client_id, application_id },
            { lite: true, without_device: false, status: "active" },
          ),
        ),
      ]);
      if (!isCurrent()) return;
      this.props.noteThings?.(things);
      this.setState({
        catalogue: getFilteredData(things, customers.customers, viewerOf(this.props).side === "owner"),
      });
    } catch (error) {
      // What there is to choose from stays.
      if (isCurrent() && !this.state.catalogue) this.setState({ failure: failureOf(error) });
    }
  };

  /** Keeps the address and the rights in step with what is chosen. */
  private followChoice(former?: HubChoice) {
    const { history, location } = this.props;
    const shown = this.getShown();
    if (!shown) return;
    const { choice, setting, key } = shown;
    const { search, pathname } = location;
    if (former && !isEqual(former, choice) && !isOffered(choice, setting)) {
      // The machine that a page has led to may be its customer's first one, and newer than what is known here.
      this.setState({ catalogue: undefined });
      void this.getViewsData();
    } else if (!saysChoice(search, choice, this.props)) {
      history.name(pathname + hubQuery(choice, this.props) + tailOf(search));
    } else if (this.state.access?.key !== key && !validateFilters(choice, setting)) {
      void this.getOptions(shown);
    }
  }

  /** Asks what the partner may do at the chosen customer. */
  private async getOptions({ choice, setting, key }: Shown) {
    const isCurrent = this.requests.claim("access");
    this.setState({ access: { key } });
    const outcome = await outcomeOf(getCustomerAccess(customerAskedFor(choice, setting)));
    if (isCurrent()) this.setState({ access: { key, outcome } });
  }

  private getShown(): Shown | undefined {
    const { catalogue, choice } = this.state;
    if (!catalogue || !choice || hasNoFilters(getPageNameFromRoute(this.props))) return undefined;
    const setting = { props: this.props, catalogue };
    return { choice, setting, key: `${choice.client_id} ${customerAskedFor(choice, setting).id}` };
  }

  private readonly openPage = (key: string) =>
    this.props.history.push(`/${this.props.app_name}/dg-monitoring/${key}`);

  private readonly handleChoice = (choice: HubChoice) =>
    this.props.history.push(this.props.location.pathname + hubQuery(choice, this.props));

  private readonly customerOf = (thing_id: number) => {
    const { customers, customerByThing, rentals } = this.state.catalogue ?? {};
    // A wrong name before a command is worse than none.
    if (rentals?.has(thing_id)) return undefined;
    return customers?.find(({ value }) => value === customerByThing?.get(thing_id))?.title;
  };

  private readonly askAgain = () => this.setState({ access: undefined });

  private getPage(page_name: string) {
    const { failure, access } = this.state;
    const loader = <PageLoader show_logo={this.props.loading_logo} />;
    if (hasNoFilters(page_name)) {
      return (
        <ThingTypePageSelector
          page={{ ...this.props, dg_in_iot_mode: true, page_name }}
          page_name={page_name}
        />
      );
    }
    if (failure) return <FailedNotice failure={failure} onRetry={this.getViewsData} />;
    const shown = this.getShown();
    if (!shown) return loader;

    const { choice, setting, key } = shown;
    const message = validateFilters(choice, setting);
    if (message) return <PageNotSupported message={message} />;
    const outcome = access?.key === key ? access.outcome : undefined;
    if (!outcome) return loader;
    if (outcome.kind !== "done") return <FailedNotice failure={outcome} onRetry={this.askAgain} />;
    return (
      <ThingTypePageSelector
        // Pages read the filters when they begin.
        key={page_name + hubQuery(choice, this.props)}
        page={createDGProps(choice, setting, outcome.reply)}
        page_name={page_name}
      />
    );
  }

  override render() {
    const page_name = getPageNameFromRoute(this.props);
    const pages = getPages(page_name, this.props);
    return (
      <div
        id="dg_in_iot_pages"
        className={classes(
          "dg-in-iot",
          this.props.clubbed && "dg-in-iot-clubbed",
          page_name === "map-view" && "dg-in-iot-map",
        )}
      >
        <ViewsFilterHeader
          pages={pages}
          page_name={page_name}
          openPage={this.openPage}
          clubbed={this.props.clubbed}
          filters={this.getShown()}
          onChoose={this.handleChoice}
        />
        <CustomerOfThing value={this.customerOf}>{this.getPage(page_name)}</CustomerOfThing>
      </div>
    );
  }
}
