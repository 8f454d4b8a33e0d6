import { Component } from "react";
import { mapValues } from "es-toolkit";
import { updateReportsConfiguration } from "@/data/endpoints/customers";
import { outcomeOf } from "@/data/requests/outcome";
import { storedPreferences } from "@/data/stored-preferences";
import { AntCheckboxGroup } from "@/kit/controls/AntCheckboxGroup";
import { notifyUser } from "@/kit/feedback/notify-user";
import { ChooserShell } from "./ChooserShell";
import { ControlGroup } from "./ControlGroup";
import type { ReportProps } from "./definition";
import {
  type ConfigName,
  type ConfigSection,
  getReportConfigOptions,
  mergeParamConfig,
  type ReportConfig,
  withSwitched,
} from "./switches";

interface Props {
  report_name: ConfigName;
  page: ReportProps;
  isOpen: boolean;
  onCancel(): void;
}

interface State {
  save_loading: boolean;
}

/** Long enough to read that it was saved. */
const MS_BEFORE_RELOAD = 1000;

const sections: [ConfigSection, label: string][] = [
  ["summary", "Summary"],
  ["table", "Table"],
];

/** Inside a partner's application the switches are the partner's own. */
const partnerOf = ({ dg_in_iot_mode, iotViewsVendorId }: ReportProps) =>
  dg_in_iot_mode ? iotViewsVendorId : undefined;

const reachOf = (page: ReportProps) =>
  partnerOf(page)
    ? "All your users get these columns, in the reports of all your customers."
    : `All users of ${page.client_name || "your company"} get these columns.`;

/** Switches a report's summary items and columns, for everybody who sees it. */
export class ReportColumns extends Component<Props, State> {
  override state: State = { save_loading: false };

  /** Puts only what was switched here over what is stored by now: others choose for everybody, too. */
  private async save(chosen: ReportConfig) {
    const { report_name, page } = this.props;
    const owner = partnerOf(page) || page.client_id;
    const user_preferences = await storedPreferences(owner);
    const stored = mergeParamConfig({ ...page, user_preferences }, report_name);
    const reports = { [report_name]: withSwitched(stored, mergeParamConfig(page, report_name), chosen) };
    return updateReportsConfiguration(owner, { reports });
  }

  private readonly saveReportConfig = async (chosen: ReportConfig) => {
    const { page } = this.props;
    this.setState({ save_loading: true });
    const outcome = await outcomeOf(this.save(chosen));
    if (outcome.kind !== "done") {
      this.setState({ save_loading: false });
      notifyUser("error", outcome.message);
      return;
    }
    notifyUser("success", "Reports configured !");
    if (page.dg_in_iot_mode && !page.location.search) {
      page.history.replace(`${page.location.pathname}?client_id=${page.client_id}`);
    }
    // The switches come with the access record, which is read when the application starts.
    setTimeout(() => window.location.reload(), MS_BEFORE_RELOAD);
  };

  override render() {
    const { report_name, page, isOpen, onCancel } = this.props;
    return (
      <ChooserShell<ReportConfig>
        isOpen={isOpen}
        title="Columns of this report"
        applyText="Save"
        isBusy={this.state.save_loading}
        value={mergeParamConfig(page, report_name)}
        onApply={this.saveReportConfig}
        onCancel={onCancel}
        renderFields={(config, change) => (
          <>
            <p className="report-columns-reach">{reachOf(page)}</p>
            {sections.map(([section, label]) => {
              const { options, values } = getReportConfigOptions(config, section);
              const choose = (checked: unknown[]) =>
                change({ [section]: mapValues(config[section], (_, key) => checked.includes(key)) });
              return (
                options.length > 0 && (
                  <ControlGroup key={section} label={label}>
                    <AntCheckboxGroup options={options} value={values} onChange={choose} />
                  </ControlGroup>
                )
              );
            })}
          </>
        )}
      />
    );
  }
}
