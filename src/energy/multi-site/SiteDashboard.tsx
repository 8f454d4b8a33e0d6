import { Component } from "react";
import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import type { ServiceTicket } from "@/data/records";
import { Answered } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { showTitle } from "@/kit/text/page-title";
import { consumptionBuckets, energyKpis, getEnergySetValues } from "./energy-kpis";
import { dgKpiParameters, generatorKpis, getDgSetValues } from "./generator-kpis";
import { chosenKpis, tilesOf } from "./kpis";
import {
  LISTS_EVERY,
  loadGeneratorDays,
  loadOpenOrders,
  loadSiteDays,
  loadSiteThings,
  type SiteThings,
} from "./load";
import { isEnergyAsset, isGenerator, summariseSiteThings } from "./site-things";
import { defaultTerritoryData } from "./territories";
import { SiteAssetKpiWidget } from "./widgets/SiteAssetKpiWidget";
import { Counts, SiteMetricWidget } from "./widgets/SiteMetricWidget";
import { SiteRangeLine } from "./widgets/SiteRangeLine";
import { SiteTerritorySection } from "./widgets/SiteTerritorySection";
import { SiteWorkOrderTrend } from "./widgets/SiteWorkOrderTrend";
import { getWorkorderValues } from "./work-orders";
import "./site-dashboard.css";

/** All sites of a customer beside each other. Only the things hold the page up: every widget loads, and fails, alone. */
export class SiteDashboard extends Component<PageProps> {
  private giveTitleBack?: () => void;

  override componentDidMount() {
    this.giveTitleBack = showTitle("Dashboard");
    const { location, history } = this.props;
    if (!location.pathname.includes("/dashboard")) history.name(getPagePath(this.props, "dashboard"));
  }

  override componentWillUnmount() {
    this.giveTitleBack?.();
  }

  private get ids() {
    const { client_id, application_id } = this.props;
    return { client_id, application_id };
  }

  private widgets(list: SiteThings, openOrders: Answer<ServiceTicket[]>) {
    const { ids } = this;
    const { user_preferences, client_name } = this.props;
    const { things } = list;
    const { thingValues, deviceValues, energyTitle, dgsetTitle } = summariseSiteThings(things);
    const generators = things.filter(isGenerator);
    const energyEntries = chosenKpis(user_preferences, "energy_asset", energyKpis);
    const generatorEntries = chosenKpis(user_preferences, "dg_set", generatorKpis);
    const ofSites = { ...list, ids, territories: defaultTerritoryData(client_name) };
    return (
      <div className="site-ms-dashboard-main">
        <SiteMetricWidget title="Things">
          <Counts values={thingValues} />
        </SiteMetricWidget>
        <SiteMetricWidget title="Work Orders">
          <Answered answer={openOrders} waiting={<SkeletonRows rows={1} />}>
            {(orders) => <Counts values={getWorkorderValues(orders)} />}
          </Answered>
        </SiteMetricWidget>
        <SiteMetricWidget title="Devices">
          <Counts values={deviceValues} />
        </SiteMetricWidget>
        <SiteAssetKpiWidget
          title="Energy Assets"
          subTitle={energyTitle}
          load={(range) => loadSiteDays(ids, range)}
          tilesOf={(rows) =>
            tilesOf(energyEntries, energyKpis, getEnergySetValues(rows, things.filter(isEnergyAsset)))
          }
        >
          {(rows) => (
            <SiteRangeLine title="Average Daily Consumption (in kWh)" data={consumptionBuckets(rows)} />
          )}
        </SiteAssetKpiWidget>
        <SiteAssetKpiWidget
          title="DG Sets"
          subTitle={dgsetTitle}
          load={(range) => loadGeneratorDays(ids, generators, range, dgKpiParameters(generatorEntries))}
          tilesOf={(rows) => tilesOf(generatorEntries, generatorKpis, getDgSetValues(rows, generators))}
        />
        <SiteTerritorySection {...ofSites} openOrders={openOrders} />
        <SiteWorkOrderTrend {...ofSites} />
      </div>
    );
  }

  private readonly sites = (list: SiteThings) =>
    list.things.length === 0 ? (
      <NoDataComponent text="No things available in any site" height="100%" />
    ) : (
      <Asking every={LISTS_EVERY} ask={() => loadOpenOrders(this.ids)}>
        {(openOrders) => this.widgets(list, openOrders)}
      </Asking>
    );

  override render() {
    return (
      <div id="kelvra_site_master_dashboard" className="site-ds">
        <Asking every={LISTS_EVERY} ask={() => loadSiteThings(this.ids)}>
          {(answer) => (
            <Answered answer={answer} waiting={<SkeletonRows count={4} rows={4} />}>
              {this.sites}
            </Answered>
          )}
        </Asking>
      </div>
    );
  }
}
