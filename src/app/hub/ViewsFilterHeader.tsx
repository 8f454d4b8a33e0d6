import { Component } from "react";
import { MobileFilterBox } from "@/kit/filters/MobileFilterBox";
import type { HubChoice, HubSetting } from "./choice";
import { FilterDrawer } from "./FilterDrawer";
import { HubFilters } from "./HubFilters";
import { PageTitleMenu } from "./PageTitleMenu";
import type { PageTitle } from "./titles";

interface Props {
  pages: PageTitle[];
  page_name: string;
  openPage(key: string): void;
  /** The page of all dashboards has a title of its own. */
  clubbed?: boolean;
  /** Absent on pages without filters, and until there is something to choose from. */
  filters?: { choice: HubChoice; setting: HubSetting };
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

  private getFilters() {
    const { clubbed, filters, onChoose } = this.props;
    if (!filters) return undefined;
    const { choice, setting } = filters;
    if (!this.state.isNarrow && !clubbed) {
      return <HubFilters choice={choice} setting={setting} onChange={onChoose} />;
    }
    return (
      <>
        <MobileFilterBox only_icon={!clubbed} onClick={this.toggleFilter} />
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
    const { pages, page_name, openPage, clubbed } = this.props;
    // On a wide screen the menu offers the other pages.
    const titles = this.state.isNarrow ? pages : pages.filter(({ key }) => key === page_name);
    return (
      <header className="hub-header">
        {!clubbed && <PageTitleMenu pages={titles} page_name={page_name} openPage={openPage} />}
        {this.getFilters()}
      </header>
    );
  }
}
