import { Component } from "react";
import type { PageProps } from "@/data/access";
import { PageTitleMenu } from "../hub/PageTitleMenu";
import { LoadedPage } from "../LoadedPage";
import { getPagesMap } from "./dashboards";
import "./clubbed.css";

/** The phone's one page for all dashboards of the platform applications. */
export class DashboardClubbed extends Component<PageProps> {
  override componentDidMount() {
    this.autoPushPage();
  }

  override componentDidUpdate() {
    this.autoPushPage();
  }

  private pathOf = (key: string) => `/${this.props.app_name}/${key}`;

  /** The dashboard that the address names, or else the user's first. */
  private getPage() {
    const dashboards = getPagesMap(this.props);
    const { pathname } = this.props.location;
    return dashboards.find(({ key }) => pathname.includes(`/${key}`)) ?? dashboards[0];
  }

  /**
   * The address names the dashboard that is shown, so that it can be kept and handed on. Who has none begins with
   * the customers, as on a desk.
   */
  private autoPushPage() {
    const { location, history } = this.props;
    const { key } = this.getPage() ?? { key: "customer-management" };
    if (!location.pathname.includes(`/${key}`)) history.replace(this.pathOf(key));
  }

  private readonly openPage = (key: string) => this.props.history.push(this.pathOf(key));

  override render() {
    const page = this.getPage();
    if (!page) return null;
    return (
      <div className="clubbed-dashboard">
        <header className="dashboard-in-iot-header">
          <PageTitleMenu pages={getPagesMap(this.props)} page_name={page.key} openPage={this.openPage} />
        </header>
        <LoadedPage key={page.key} name={page.name} page={{ ...this.props, clubbed: true }} />
      </div>
    );
  }
}
