import { Component, Fragment } from "react";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { InfoLine, ReportCard, ReportNote } from "../framework/SectionBody";
import { SectionChart } from "../framework/SectionChart";
import { SectionTable } from "../framework/SectionTable";
import { ownersOf } from "../schedule/draft";
import { ReportScheduleDrawer } from "../schedule/ReportScheduleDrawer";
import { titleOf } from "./custom-report-file";
import type { ThingReport } from "./custom-report-job";
import { CustomReportBuilderForm } from "./CustomReportBuilderForm";
import { CustomReportConfigModal } from "./CustomReportConfigModal";
import { type Draft, recordOf } from "./draft";
import { isComplete } from "./options";
import { fileOf, makeCustomReport, type Order } from "./order";
import { ParameterReportScreen } from "./ParameterReportScreen";

interface Props extends Order {
  /** What the report was made of. */
  draft: Draft;
  reportGenerate(draft: Draft): void;
  onBack(): void;
}

interface State {
  /** Of the dialog. It outlives "Cancel". */
  draft: Draft;
  dialog?: "customise" | "schedule";
  /** Counts where the report has both views. */
  wantsGraph: boolean;
}

export class CustomReportView extends Component<Props, State> {
  override state: State = { draft: this.props.draft, wantsGraph: false };

  private readonly closeDialog = () => this.setState({ dialog: undefined });

  private readonly customizeOnOkRender = () => {
    this.setState({ dialog: undefined, wantsGraph: false });
    this.props.reportGenerate(this.state.draft);
  };

  private readonly renderThing = ({ id, info, tables, charts }: ThingReport) => {
    const { page, options } = this.props;
    const hasBoth = options.r_view.length > 1;
    const showsGraph = hasBoth ? this.state.wantsGraph : options.r_view[0] === "graph";
    return (
      <>
        <div className="custom-report-lead">
          <InfoLine info={info} />
          {options.dtype !== "cumulative" && (
            <div className="custom-report-switch">
              Grid
              <AntSwitch
                aria-label="Graph"
                disabled={!hasBoth}
                checked={showsGraph}
                onChange={(wantsGraph) => this.setState({ wantsGraph })}
              />
              Graph
            </div>
          )}
        </div>
        <Fragment key={id}>
          {showsGraph && charts.length === 0 && <ReportNote>No Chart Data to Show</ReportNote>}
          {showsGraph
            ? charts.map((chart, place) => (
                // A thing's charts never change places.
                // oxlint-disable-next-line react/no-array-index-key
                <ReportCard key={place}>
                  <div>
                    <SectionChart chart={chart} />
                  </div>
                </ReportCard>
              ))
            : tables.map(({ title, ...table }, place) => (
                <ReportCard key={title ?? ""} title={title}>
                  <SectionTable section={table} page={page} isWhole={place === 0} />
                </ReportCard>
              ))}
        </Fragment>
      </>
    );
  };

  override render() {
    const { page, catalogue, options, onBack } = this.props;
    const { draft, dialog } = this.state;
    return (
      <>
        <ParameterReportScreen
          id="view_report_page"
          page={page}
          options={options}
          title={titleOf(options)}
          make={(options, signal) => makeCustomReport({ page, catalogue, options }, signal)}
          fileOf={(reports, askedAt) => fileOf({ page, catalogue, options }, reports, askedAt)}
          onBack={onBack}
          onCustomize={() => this.setState({ dialog: "customise" })}
          onSchedule={page.isScheduledReport ? () => this.setState({ dialog: "schedule" }) : undefined}
        >
          {this.renderThing}
        </ParameterReportScreen>
        <CustomReportConfigModal
          visible={dialog === "customise"}
          isComplete={isComplete(recordOf(catalogue, draft))}
          onOk={this.customizeOnOkRender}
          onCancel={this.closeDialog}
        >
          <CustomReportBuilderForm
            catalogue={catalogue}
            page={page}
            draft={draft}
            onChange={(draft) => this.setState({ draft })}
          />
        </CustomReportConfigModal>
        {dialog === "schedule" && (
          <ReportScheduleDrawer
            {...ownersOf(page)}
            report_type="Custom Report"
            selected_things={options.device_id_list}
            all_things_list={catalogue.things}
            scheduleDrawerClosed={this.closeDialog}
          />
        )}
      </>
    );
  }
}
