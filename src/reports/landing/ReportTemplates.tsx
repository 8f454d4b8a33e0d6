import { Component } from "react";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { filterDgInIotThingsByProps, getPagePath, type HubProps } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import { outcomeOf, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { ScheduledReportsList } from "../schedule/ScheduledReportsList";
import { LandingColumns } from "./LandingColumns";
import { sendsMessages, SOME_MISSING } from "./requests";
import { TileGrid } from "./TileGrid";
import { tileGroupsOf, type TileGroup } from "./tiles";

interface State {
  isLoading: boolean;
  /** Missing when they could not be loaded. */
  things?: Thing[];
  groups: TileGroup[];
  failure?: string;
}

/** The reports that fit a client's things and plan, and beside them those that are scheduled. */
export class ReportTemplates extends Component<PageProps & HubProps, State> {
  override state: State = { isLoading: true, groups: [] };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.load();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("offer");
    const { client_id, application_id, plan_description: plan } = this.props;
    const ids = { client_id, application_id };
    this.setState({ isLoading: true });
    const [list, messages] = await Promise.all([
      outcomeOf(getClientThingsList(ids, "?lite=true")),
      settled(sendsMessages(ids)),
    ]);
    if (!isCurrent()) return;
    if (list.kind !== "done") return this.setState({ isLoading: false, groups: [], failure: list.message });
    const things = listOf(filterDgInIotThingsByProps(list.reply, this.props, "reports").things);
    const categories = new Set(things.map(({ category }) => category));
    this.setState({
      isLoading: false,
      things,
      groups: tileGroupsOf({ categories, plan, sendsMessages: messages.kind === "done" && messages.reply }),
      failure: messages.kind === "done" ? undefined : SOME_MISSING,
    });
  };

  private readonly pathOf = (page: string) => getPagePath(this.props, `reports/${page}`);

  private getTiles() {
    const { isLoading, groups, failure } = this.state;
    if (isLoading) return <SkeletonRows count={2} rows={3} />;
    return (
      <div className="report-groups">
        {groups.map(({ title, tiles }) => (
          <section key={title} aria-label={title}>
            <h3>{title}</h3>
            <TileGrid tiles={tiles} pathOf={this.pathOf} />
          </section>
        ))}
        {failure && <FailedNotice message={failure} onRetry={this.load} />}
        {!failure && groups.length === 0 && <NoDataComponent text="No reports available" />}
      </div>
    );
  }

  override render() {
    const { client_id, application_id, isScheduledReport, new_partner_reports, dg_in_iot_mode } = this.props;
    if (new_partner_reports) return this.getTiles();
    // The views hub has a title of its own.
    if (dg_in_iot_mode) return <div className="report-landing">{this.getTiles()}</div>;
    const schedules = (
      <ScheduledReportsList
        client_id={client_id}
        application_id={application_id}
        all_things_list={this.state.things}
      />
    );
    return (
      <div className="report-landing">
        <LandingColumns
          columns={[
            { label: "Reports", children: this.getTiles() },
            isScheduledReport && { label: "Scheduled Reports", children: schedules },
          ]}
        />
      </div>
    );
  }
}
