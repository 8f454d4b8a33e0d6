import { Component } from "react";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { filterDgInIotThingsByProps, getPagePath, type HubProps } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import { type Failure, failureIn, replyIn, replyOf, settled } from "@/data/requests/outcome";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { ScheduledReportsList } from "../schedule/ScheduledReportsList";
import { LandingColumns } from "./LandingColumns";
import { sendsMessages, SOME_MISSING } from "./requests";
import { TileGrid } from "./TileGrid";
import { tileGroupsOf, type TileGroup } from "./tiles";

interface Offer {
  things: Thing[];
  groups: TileGroup[];
  /** Why it is not known whether the report of sent messages belongs to it. */
  failure?: Failure;
}

/** The reports that fit a client's things and plan, and beside them those that are scheduled. */
export class ReportTemplates extends Component<PageProps & HubProps> {
  private readonly load = async (): Promise<Offer> => {
    const { client_id, application_id, plan_description: plan } = this.props;
    const ids = { client_id, application_id };
    const [list, messages] = await Promise.all([
      replyOf(getClientThingsList(ids, { lite: true })),
      settled(sendsMessages(ids)),
    ]);
    const things = listOf(filterDgInIotThingsByProps(list, this.props, "reports").things);
    const categories = new Set(things.map(({ category }) => category));
    return {
      things,
      groups: tileGroupsOf({ categories, plan, sendsMessages: replyIn(messages) ?? false }),
      failure: failureIn(messages),
    };
  };

  private readonly pathOf = (page: string) => getPagePath(this.props, `reports/${page}`);

  private getTiles({ data, failure: refusal, retry }: Answer<Offer>) {
    if (!data && !refusal) return <SkeletonRows count={2} rows={3} />;
    const groups = data?.groups ?? [];
    const failure = refusal ?? data?.failure;
    return (
      <div className="report-groups">
        {groups.map(({ title, tiles }) => (
          <section key={title} aria-label={title}>
            <h3>{title}</h3>
            <TileGrid tiles={tiles} pathOf={this.pathOf} />
          </section>
        ))}
        {failure && (
          <FailedNotice message={refusal ? undefined : SOME_MISSING} failure={failure} onRetry={retry} />
        )}
        {!failure && groups.length === 0 && <NoDataComponent text="No reports available" />}
      </div>
    );
  }

  private readonly draw = (answer: Answer<Offer>) => {
    const { client_id, application_id, isScheduledReport, new_partner_reports, dg_in_iot_mode } = this.props;
    if (new_partner_reports) return this.getTiles(answer);
    // The views hub has a title of its own.
    if (dg_in_iot_mode) return <div className="report-landing">{this.getTiles(answer)}</div>;
    const schedules = (
      <ScheduledReportsList
        client_id={client_id}
        application_id={application_id}
        all_things_list={answer.data?.things}
        zone={this.props.user_preferences.timezone}
      />
    );
    return (
      <div className="report-landing">
        <LandingColumns
          columns={[
            { label: "Reports", children: this.getTiles(answer) },
            isScheduledReport && { label: "Scheduled Reports", children: schedules },
          ]}
        />
      </div>
    );
  };

  override render() {
    return <Asking ask={this.load}>{this.draw}</Asking>;
  }
}
