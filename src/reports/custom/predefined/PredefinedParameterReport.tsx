/*
 * Shows a report whose parameters and views are fixed by a record, while the user sets the things
 * and the range. The state holds two scopes: the screen reports on one, the form edits the other,
 * and the first takes over the second on OK. For a scope, the rows are fetched by request group
 * and a worker lays them out by thing. Each result carries blocks for the screen and blocks for
 * the file, and fileOf puts the latter under a title.
 */
import { Component } from "react";
import { Backyard } from "@/data/backyard/Backyard";
import { getThingRows } from "@/data/live/requests";
import { addTime, formatTime, now } from "@/data/time";
import { describe, heading, ruledLines } from "@/kit/report/blocks";
import { ReportController } from "@/kit/report/lazy-report-controller";
import type { ReportProps } from "../../framework/definition";
import type { ReportFile } from "../../framework/report-file";
import { ReportCard } from "../../framework/SectionBody";
import { type Catalogue, getDefaultThingSelection, thingsOf } from "../catalogue";
import { type FormProps, ScopeForm } from "../CustomReportBuilderForm";
import { CustomReportConfigModal } from "../CustomReportConfigModal";
import { type ReportScope, windowOf } from "../options";
import { ParameterReportScreen } from "../ParameterReportScreen";
import { type PredefinedReportOptions, requestGroups } from "./options";
import type { predefinedReportJob, PredefinedThingReport } from "./predefined-report-job";

interface Props {
  page: FormProps<unknown>["page"] &
    Pick<ReportProps, "client_id" | "application_id" | "client_name" | "application_name">;
  catalogue: Catalogue;
  options: PredefinedReportOptions;
  onBack?(): void;
  /** In place of the platform's readings. */
  getRows?: typeof getThingRows;
}

interface State {
  scope: ReportScope;
  /**
   * Edits of the form stay here, so the report on screen does not change while the user is still
   * choosing.
   */
  draft: ReportScope;
  isCustomising: boolean;
}

const minuteOf = (at: number) => formatTime(at, "DD MMM YYYY, HH:mm");

/**
 * Read once, when the component is made. With 7 days the range runs from a week before that moment
 * up to it, and it stays there until the user sets another.
 */
function firstState({ catalogue, options }: Props): State {
  const from_time = addTime(now(), -options.time_interval_in_days, "day");
  const scope = { ...getDefaultThingSelection(catalogue), from_time, upto_time: now() };
  return { scope, draft: scope, isCustomising: false };
}

/** A parameter report whose content a record gives. */
export class PredefinedParameterReport extends Component<Props, State> {
  /**
   * React's Component has set the props before this initialiser runs, so they can be read here.
   */
  override state = firstState(this.props);

  /**
   * An arrow function in a field, as fileOf is, because both are handed to the screen as plain
   * functions and still need `this`.
   */
  private readonly getReportData = async (scope: ReportScope, signal: AbortSignal) => {
    const { device_id_list } = scope;
    const { page, catalogue, options, getRows = getThingRows } = this.props;
    const items = options.param_with_api;
    // One call for each pair of type and period, all at once; a single failure rejects the whole
    // report. Each reply is paired with its group's key, by which the job finds it again. For a
    // range up to 12:00, raw data is asked for until 12:00:00, aggregates until 11:59:59.
    const replies = await Promise.all(
      requestGroups(items).map(
        async ({ key, period, params, attributes }) =>
          [
            key,
            await getRows(page, device_id_list, windowOf(scope, period), period, params, attributes),
          ] as const,
      ),
    );
    // Nothing stops the requests themselves, so an abort while they run takes effect only here and
    // gives an empty list.
    if (signal.aborted) return [];
    const job = new Backyard<typeof predefinedReportJob>(
      new Worker(new URL("./predefined-report.worker.ts", import.meta.url), { type: "module" }),
      { items, things: thingsOf(catalogue, device_id_list), replies: Object.fromEntries(replies) },
    );
    // No await stands between the check above and this line, so an abort cannot slip in unnoticed.
    signal.addEventListener("abort", () => job.terminate());
    return job.answer;
  };

  private readonly fileOf = (reports: PredefinedThingReport[], askedAt: number): ReportFile => {
    const { page, options } = this.props;
    // The scope in the state, not the draft, so edits not yet confirmed do not get into the
    // printed duration.
    const { from_time, upto_time } = this.state.scope;
    // The first thing follows the title lines on their page; each later one starts a new page.
    const blocks = [
      ruledLines([
        options.name,
        `Duration: ${minuteOf(from_time)} to ${minuteOf(upto_time)}`,
        `Generated at: ${minuteOf(askedAt)}`,
      ]),
      ...reports.flatMap(({ name, file }, place) => [heading(name, { newPage: place > 0 }), ...file]),
    ];
    const brand = page.application_name ? `KELVRA for ${page.application_name}` : "KELVRA";
    // The widest group decides. Groups join the parameters of all items: a, b in one item and c, d
    // in another, both by day, make four, so the page is landscape.
    const look = {
      isPortrait: requestGroups(options.param_with_api).every(({ params }) => params.length <= 3),
      header: { left: { text: brand }, right: { text: page.client_name } },
    };
    return { description: describe(blocks, options.name), look };
  };

  override render() {
    const { page, catalogue, options, onBack } = this.props;
    const { scope, draft, isCustomising } = this.state;
    return (
      <>
        <ParameterReportScreen
          id="template_reports"
          page={page}
          options={scope}
          title={`${options.name} Data`}
          make={this.getReportData}
          fileOf={this.fileOf}
          onBack={onBack}
          onCustomize={() => this.setState({ isCustomising: true })}
        >
          {({ id, screen }) => (
            <ReportCard key={id}>
              <ReportController {...describe(screen)} skeleton />
            </ReportCard>
          )}
        </ParameterReportScreen>
        <CustomReportConfigModal
          visible={isCustomising}
          isComplete={draft.device_id_list.length > 0}
          onOk={() => this.setState({ scope: { ...draft }, isCustomising: false })}
          onCancel={() => this.setState({ isCustomising: false })}
        >
          <ScopeForm
            catalogue={catalogue}
            page={page}
            draft={draft}
            onChange={(draft) => this.setState({ draft })}
          />
        </CustomReportConfigModal>
      </>
    );
  }
}
