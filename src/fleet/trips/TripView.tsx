import { Component } from "react";
import { remember } from "@/data/remember";
import { tripRangePresets } from "@/data/time";
import { type Answer, Asking } from "@/kit/feedback/Asking";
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

/** Loads what there is to choose from, and reads from the address what is chosen. */
class TripChoices extends Component<Props, { isNarrow: boolean }> {
  override state = { isNarrow: window.innerWidth <= NARROW };
  private giveTitleBack?: () => void;
  private readonly filterOf = remember((text: string, { categories }: Catalogue) =>
    filterOf(`?filter=${text}`, categories[0]?.value, tripRangePresets[this.props.pageType].ranges),
  );

  override componentDidMount() {
    this.giveTitleBack = showTitle("Trip View");
    window.addEventListener("resize", this.windowResize);
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.giveTitleBack?.();
  }

  private readonly windowResize = () => {
    const isNarrow = window.innerWidth <= NARROW;
    if (isNarrow !== this.state.isNarrow) this.setState({ isNarrow });
  };

  private readonly board = ({ data: catalogue, failure, retry, renew }: Answer<Catalogue>) => {
    if (!catalogue)
      return failure ? <LoadFailure failure={failure} onRetry={retry} /> : <SkeletonRows count={3} />;
    const { customersFailure } = catalogue;
    const filter = this.filterOf(filterTextOf(this.props.page.location.search), catalogue);
    if (!filter) return <NoDataComponent text="Thing Type not supported!" />;
    return (
      <>
        {customersFailure && (
          <FailedNotice
            isLine
            message="Customers could not be loaded."
            failure={customersFailure}
            onRetry={retry}
            onReturn={renew}
          />
        )}
        <TripBoard {...this.props} catalogue={catalogue} filter={filter} isNarrow={this.state.isNarrow} />
      </>
    );
  };

  override render() {
    const { page, pageType } = this.props;
    return <Asking ask={() => loadCatalogue(page, pageType)}>{this.board}</Asking>;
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
