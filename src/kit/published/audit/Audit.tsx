import { Component } from "react";
import { mean, noop } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { type AuditDetails, getAudit, saveAudit } from "@/data/endpoints/audits";
import type { FormDescription } from "@/data/records/forms";
import { AntCol } from "@/kit/controls/AntCol";
import { AntRow } from "@/kit/controls/AntRow";
import { AntTabPane } from "@/kit/controls/AntTabPane";
import { AntTabs } from "@/kit/controls/AntTabs";
import { FormattedText } from "@/kit/text/FormattedText";
import type { FormCompletion } from "@/kit/forms/completion";
import type { Settings } from "@/kit/forms/context";
import { FormController } from "@/kit/forms/FormController";
import { AuditSideBar } from "./AuditSideBar";
import { holds, valueAt } from "@/kit/forms/audit/condition";

interface AuditForm {
  /** A "tab" form stands once for each entry that the audit holds at `count_from`. */
  type: "form" | "tab";
  config: string | FormDescription;
  /** A condition on what the audit holds. */
  show_when?: string;
  count_from?: string;
}

interface Props {
  config?: { key: string; name: string; icon?: string; forms?: AuditForm[] }[];
  /** To fill in; otherwise to review what is stored. */
  edit?: boolean;
  /** Where the audit is read and saved. */
  apiUrl?: string;
  review_form_config?: { review_form_config?: string | FormDescription };
}

interface State {
  active_key: string;
  audit_data: AuditDetails;
  completion_percentage: Record<string, number>;
}

type Section = NonNullable<Props["config"]>[number];

const textAt = (data: AuditDetails, path: string) => String(valueAt(data, path) ?? "-");

/** An inspection in sections: filled in section by section, or shown with a form for its review. */
export class Audit extends Component<Props, State> {
  override state: State = { active_key: "inspection_info", audit_data: {}, completion_percentage: {} };

  override async componentDidMount() {
    const { edit, apiUrl } = this.props;
    if (edit || !apiUrl) return;
    // Without an answer there is nothing to review yet.
    const audit_data = await getAudit(apiUrl).catch(() => ({}));
    this.setState({ audit_data });
  }

  save = () => {
    const { audit_data, completion_percentage } = this.state;
    const sections = listOf(this.props.config);
    const percents = sections.map(({ key }) => completion_percentage[key] ?? 0);
    const record = {
      audit_version_id: 1 as const,
      form_completion_percentage: Math.floor(mean(percents)),
      completion_percentage,
      details: audit_data,
    };
    if (this.props.apiUrl) saveAudit(this.props.apiUrl, record).catch(noop);
  };

  /** Several forms can fill one section: each adds its values to those of the others. */
  keepValues = (section: string, values: Record<string, unknown>) =>
    this.setState(({ audit_data }) => ({
      audit_data: { ...audit_data, [section]: { ...audit_data[section], ...values } },
    }));

  keepPercent = (section: string, percent: number) =>
    this.setState(({ completion_percentage }) => ({
      completion_percentage: { ...completion_percentage, [section]: Math.floor(percent) },
    }));

  openSection = (active_key: string) => this.setState({ active_key });

  drawForm = ({ key }: Section, { type, config, show_when, count_from = "" }: AuditForm, index: number) => {
    const { audit_data } = this.state;
    const shared = {
      json: config,
      percentageCompleted: ({ percent }: FormCompletion) => this.keepPercent(key, percent),
    };
    if (type === "tab") {
      const entries = valueAt(audit_data, count_from);
      return (
        <AntTabs key={`${key} ${index}`}>
          {(Array.isArray(entries) ? entries.map(String) : []).map((entry) => (
            <AntTabPane key={entry} tab={entry}>
              <FormController
                {...shared}
                initialValues={audit_data[key]?.[entry] as Settings}
                onValChange={(_changed, all) => all && this.keepValues(key, { [entry]: all })}
              />
            </AntTabPane>
          ))}
        </AntTabs>
      );
    }
    if (show_when && !holds(show_when, audit_data)) return null;
    return (
      <FormController
        key={`${key} ${index}`}
        {...shared}
        initialValues={audit_data[key]}
        onValChange={(_changed, all) => all && this.keepValues(key, all)}
        onCallback={this.save}
      />
    );
  };

  override render() {
    const { config, edit, review_form_config } = this.props;
    const { active_key, audit_data, completion_percentage } = this.state;
    const sections = listOf(config);
    const active = sections.find(({ key }) => key === active_key) ?? sections[0];
    return (
      <AntRow gutter={[24, 16]}>
        <AntCol xs={24} md={6}>
          <AuditSideBar
            config={sections.map(({ key, name, icon }) => ({
              key,
              text: name,
              img: icon,
              progress: completion_percentage[key],
            }))}
            activeKey={active?.key}
            onSectionClick={this.openSection}
          />
        </AntCol>
        <AntCol className="audit-content" xs={24} md={edit ? 18 : 12}>
          <h2>
            <FormattedText text={active?.name} />
          </h2>
          {edit && active && listOf(active.forms).map((form, index) => this.drawForm(active, form, index))}
          {!edit && active?.key === "inspection_summary" && (
            <>
              <h3>Inspection summary:</h3>
              <p>{textAt(audit_data, "inspection_summary.inspection_summary")}</p>
              <h3>Recommendation for corrective measures:</h3>
              <p>{textAt(audit_data, "inspection_summary.recommendation_for_corrective_measures")}</p>
            </>
          )}
        </AntCol>
        {!edit && (
          <AntCol xs={24} md={6}>
            <FormController json={review_form_config?.review_form_config} />
          </AntCol>
        )}
      </AntRow>
    );
  }
}
