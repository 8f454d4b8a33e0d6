import { Component } from "react";
import { mapValues } from "es-toolkit";
import { updateReportsConfiguration } from "@/data/endpoints/customers";
import { outcomeOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { AntCheckboxGroup } from "@/kit/controls/AntCheckboxGroup";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { openNotification } from "@/kit/feedback/open-notification";
import { ChooserField } from "./ChooserShell";
import type { ReportProps } from "./definition";
import {
  type ConfigName,
  type ConfigSection,
  getReportConfigOptions,
  mergeParamConfig,
  type ReportConfig,
} from "./switches";

interface Props {
  report_name: ConfigName;
  page: ReportProps;
}

interface State {
  config_object: ReportConfig;
  save_loading: boolean;
}

/** Long enough to read that it was saved. */
const MS_BEFORE_RELOAD = 1000;

const tell = (type: "success" | "error", message: string) =>
  isPhone() ? AntMessage(type, message) : openNotification(type, message);

/** Switches a report's summary items and columns, for all users of the customer. */
export class ReportConfigPanel extends Component<Props, State> {
  override state: State = {
    config_object: mergeParamConfig(this.props.page, this.props.report_name),
    save_loading: false,
  };

  private readonly onReportConfigChange = (section: ConfigSection) => (checked: unknown[]) =>
    this.setState(({ config_object }) => ({
      config_object: {
        ...config_object,
        [section]: mapValues(config_object[section], (_, key) => checked.includes(key)),
      },
    }));

  private readonly saveReportConfig = async () => {
    const { report_name, page } = this.props;
    const owner = (page.dg_in_iot_mode && page.iotViewsVendorId) || page.client_id;
    this.setState({ save_loading: true });
    const reports = { [report_name]: this.state.config_object };
    const outcome = await outcomeOf(updateReportsConfiguration(owner, { reports }));
    if (outcome.kind !== "done") {
      this.setState({ save_loading: false });
      tell("error", outcome.message);
      return;
    }
    tell("success", "Reports configured !");
    if (page.dg_in_iot_mode && !page.location.search) {
      page.history.replace(`${page.location.pathname}?client_id=${page.client_id}`);
    }
    // The switches come with the access record, which is read when the application starts.
    setTimeout(() => window.location.reload(), MS_BEFORE_RELOAD);
  };

  private renderSection(section: ConfigSection, label: string) {
    const { options, values } = getReportConfigOptions(this.state.config_object, section);
    if (options.length === 0) return null;
    return (
      <ChooserField label={label}>
        <AntCheckboxGroup options={options} value={values} onChange={this.onReportConfigChange(section)} />
      </ChooserField>
    );
  }

  override render() {
    return (
      <details className="report-config">
        <summary>Columns of this report</summary>
        {this.renderSection("summary", "Summary")}
        {this.renderSection("table", "Table")}
        <AntButton loading={this.state.save_loading} onClick={this.saveReportConfig}>
          Save columns
        </AntButton>
      </details>
    );
  }
}
