import { Component } from "react";
import { remember } from "@/data/remember";
import { awaitedAnew, newerOf, type Outcome, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { tripRangePresets } from "@/data/time";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { filterTextOf } from "@/kit/filters/address";
import { showTitle } from "@/kit/text/page-title";
import { type Catalogue, loadCatalogue } from "./filters/catalogue";
import { filterOf } from "./filters/filter";
import { type PageType, pageTypeOf } from "./kinds";
import { TripBoard } from "./TripBoard";
import { lacksFeature, type TripPage } from "./viewer";
import "./trip-view.css";

/** Up to this width a list stands in place of the table. */
const NARROW = 900;

interface Props {
  page: TripPage;
  pageType: PageType;
}

interface State {
  /** Missing while it loads. */
  catalogue?: Outcome<Catalogue>;
  isNarrow: boolean;
}

/** Loads what there is to choose from, and reads from the address what is chosen. */
class TripChoices extends Component<Props, State> {
  override state: State = { isNarrow: window.innerWidth <= NARROW };
  private readonly requests = new RequestSlots();
  private giveTitleBack?: () => void;
  private readonly filterOf = remember((text: string, { categories }: Catalogue) =>
    filterOf(`?filter=${text}`, categories[0]?.value, tripRangePresets[this.props.pageType].ranges),
  );

  override componentDidMount() {
    this.giveTitleBack = showTitle("Trip View");
    window.addEventListener("resize", this.windowResize);
    void this.getFilterOptions();
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.requests.close();
    this.giveTitleBack?.();
  }

  private readonly windowResize = () => {
    const isNarrow = window.innerWidth <= NARROW;
    if (isNarrow !== this.state.isNarrow) this.setState({ isNarrow });
  };

  private readonly getFilterOptions = async () => {
    const isCurrent = this.requests.claim("catalogue");
    this.setState(({ catalogue }) => ({ catalogue: awaitedAnew(catalogue) }));
    const news = await settled(loadCatalogue(this.props.page, this.props.pageType));
    if (isCurrent()) this.setState(({ catalogue }) => ({ catalogue: newerOf(catalogue, news) }));
  };

  override render() {
    const { catalogue, isNarrow } = this.state;
    if (!catalogue) return <SkeletonRows count={3} />;
    if (catalogue.kind !== "done") return <LoadFailure failure={catalogue} onRetry={this.getFilterOptions} />;
    const { customersFailure } = catalogue.reply;
    const filter = this.filterOf(filterTextOf(this.props.page.location.search), catalogue.reply);
    if (!filter) return <NoDataComponent text="Thing Type not supported!" />;
    return (
      <>
        {customersFailure && (
          <FailedNotice
            isLine
            message="Customers could not be loaded."
            failure={customersFailure}
            onRetry={this.getFilterOptions}
            onReturn={this.getFilterOptions}
          />
        )}
        <TripBoard {...this.props} catalogue={catalogue.reply} filter={filter} isNarrow={isNarrow} />
      </>
    );
  }
}

function contentOf(page: TripPage) {
  const pageType = pageTypeOf(page.location.pathname);
  if (!pageType || lacksFeature(page)) return <NoDataComponent text="Page Type not supported!" />;
  return <TripChoices key={`${page.client_id} ${pageType}`} page={page} pageType={pageType} />;
}

/** The trips of generator sets and vehicles, or their days. */
export const TripView = (page: TripPage) => (
  <div id="trips_daily_monthly_view" className="trip-view">
    {contentOf(page)}
  </div>
);
