import { Component } from "react";
import { MobileFilterBox } from "@/kit/filters/MobileFilterBox";
import type { HubChoice, HubSetting } from "./choice";
import { describeChoice } from "./filter-items";
import { FilterDrawer } from "./FilterDrawer";
import { HubFilters } from "./HubFilters";
import { PageTitleMenu } from "./PageTitleMenu";
import type { PageTitle } from "./titles";

interface HubChosen {
  choice: HubChoice;
  setting: HubSetting;
}

interface Props {
  pages: PageTitle[];
  page_name: string;
  openPage(key: string): void;
  /** The page of all dashboards has a title of its own. */
  clubbed?: boolean;
  /** Absent on pages without filters, and until there is something to choose from. */
  filters?: HubChosen;
  onChoose(choice: HubChoice): void;
}

interface State {
  isNarrow: boolean;
  isDrawerOpen: boolean;
}

const narrowWindow = () => window.matchMedia("(max-width: 960px)");

/** Title and filters above a page of the hub. */
export class ViewsFilterHeader extends Component<Props, State> {
  override state: State = { isNarrow: narrowWindow().matches, isDrawerOpen: false };
  private readonly narrow = narrowWindow();

  override componentDidMount() {
    this.narrow.addEventListener("change", this.handleWidth);
  }

  override componentWillUnmount() {
    this.narrow.removeEventListener("change", this.handleWidth);
  }

  private readonly handleWidth = () => this.setState({ isNarrow: this.narrow.matches, isDrawerOpen: false });

  private readonly toggleFilter = () =>
    this.setState(({ isDrawerOpen }) => ({ isDrawerOpen: !isDrawerOpen }));

  private readonly handleApply = (choice: HubChoice) => {
    this.toggleFilter();
    this.props.onChoose(choice);
  };

  private getDrawer({ choice, setting }: HubChosen) {
    return (
      <>
        <MobileFilterBox only_icon={!this.props.clubbed} onClick={this.toggleFilter} />
        <FilterDrawer
          choice={choice}
          setting={setting}
          isOpen={this.state.isDrawerOpen}
          onApply={this.handleApply}
          onClose={this.toggleFilter}
        />
      </>
    );
  }

  override render() {
    const { pages, page_name, openPage, clubbed, filters, onChoose } = this.props;
    const { isNarrow } = this.state;
    const hasDrawer = isNarrow || clubbed;
    // On a wide screen the menu offers the other pages.
    const titles = isNarrow ? pages : pages.filter(({ key }) => key === page_name);
    return (
      <>
        <header className="hub-header">
          {!clubbed && <PageTitleMenu pages={titles} page_name={page_name} openPage={openPage} />}
          {filters && hasDrawer && this.getDrawer(filters)}
          {filters && !hasDrawer && (
            <HubFilters choice={filters.choice} setting={filters.setting} onChange={onChoose} />
          )}
        </header>
        {filters && hasDrawer && (
          <p className="hub-chosen">{describeChoice(filters.choice, filters.setting)}</p>
        )}
      </>
    );
  }
}
