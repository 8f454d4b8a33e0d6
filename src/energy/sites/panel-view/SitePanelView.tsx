import { Component } from "react";
import type { PageProps } from "@/data/access";
import { ThingCategoryId as Category, type Thing } from "@/data/records";
import { AntSelect } from "@/kit/controls/AntSelect";
import { SearchInput } from "@/kit/controls/SearchInput";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { Site } from "../options";
import { SiteThings } from "../SiteThings";
import { isChosen, offeredCategories, panelViewOptions, type Choice } from "./cards";
import "./panel-view.css";

const sites = [
  { value: "site", label: "Warehouse" },
  { value: "all", label: "All" },
];

/** The meters, cold rooms and generators of a customer's sites, a row of cards for each kind. */
export class SitePanelView extends Component<PageProps, Choice> {
  override state: Choice = { selectedSite: "site", selectedThingCat: "all", search: "" };

  onSelectSite = (selectedSite: Choice["selectedSite"]) => this.setState({ selectedSite });
  onSelectThingCat = (selectedThingCat: Choice["selectedThingCat"]) => this.setState({ selectedThingCat });
  onSearch = (search: string) => this.setState({ search });

  private filters({ live }: Site) {
    const { selectedSite, selectedThingCat, search } = this.state;
    const categories = offeredCategories.flatMap((value) => {
      const label = live.totalData.things_categories?.find(({ id }) => id === value)?.name;
      return label ? [{ value, label }] : [];
    });
    return (
      <div className="site-filters">
        <div>
          <label className="klvr-label" htmlFor="site_select">
            Select Site:
          </label>
          <AntSelect id="site_select" value={selectedSite} options={sites} onChange={this.onSelectSite} />
        </div>
        <div>
          <label className="klvr-label" htmlFor="site_category_select">
            Select Thing Category:
          </label>
          <AntSelect
            id="site_category_select"
            value={selectedThingCat}
            options={[{ value: "all", label: "All" }, ...categories]}
            popupMatchSelectWidth={false}
            onChange={this.onSelectThingCat}
          />
        </div>
        <SearchInput variant="normal" value={search} onSearch={this.onSearch} />
      </div>
    );
  }

  private readonly layout = (site: Site) => {
    const { cards, live } = site;
    const isShown = (thing: Thing) => isChosen(thing, this.state);
    const meters = (...categories: number[]) =>
      cards.meters
        .filter(({ thing }) => categories.includes(thing.category) && isShown(thing))
        .map(site.meterCard);
    const isFound = this.state.search !== "";
    const rows = [
      { look: "wide", shown: meters(Category.energyMeter) },
      { look: "narrow", shown: cards.thermometers.filter(isShown).map(site.temperatureCard) },
      { look: "wide", shown: meters(Category.freezer) },
      { look: "wide", shown: meters(Category.chiller, Category.siteAsset) },
      {
        look: "narrow",
        shown: cards.generators.filter(isShown).map((one) => site.generatorCard(one, isFound)),
      },
    ];
    const count = rows.flatMap(({ shown }) => shown).length;
    return (
      <div id="site_panel_view" className="site-page">
        {site.notice}
        {this.filters(site)}
        <h2 className="site-count" aria-live="polite">
          Showing {count} of {live.rows.length} things
        </h2>
        {count === 0 && <NoDataComponent page_name="thing" text="No Thing Found" />}
        {rows.map(({ look, shown }, place) => (
          <div key={place} className={`site-cards ${look}`}>
            {shown}
          </div>
        ))}
      </div>
    );
  };

  override render() {
    return (
      <SiteThings page={this.props} options={panelViewOptions}>
        {this.layout}
      </SiteThings>
    );
  }
}
