import { mapValues } from "es-toolkit";
import { updateReportsConfiguration } from "@/data/endpoints/customers";
import { done, replyOf } from "@/data/requests/outcome";
import { storedPreferences } from "@/data/stored-preferences";
import { AntCheckboxGroup } from "@/kit/controls/AntCheckboxGroup";
import { HeldFields } from "@/kit/feedback/HeldFields";
import { Sending } from "@/kit/feedback/Sending";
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
  onClose(): void;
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

/** Puts only what was switched here over what is stored by now: others choose for everybody, too. */
async function save({ report_name, page }: Props, chosen: ReportConfig, endIfLeft: () => void) {
  const owner = partnerOf(page) || page.client_id;
  const user_preferences = await storedPreferences(owner);
  const stored = mergeParamConfig({ ...page, user_preferences }, report_name);
  const reports = { [report_name]: withSwitched(stored, mergeParamConfig(page, report_name), chosen) };
  endIfLeft();
  return updateReportsConfiguration(owner, { reports });
}

/** Switches a report's summary items and columns, for everybody who sees it. */
export function ReportColumns(props: Props) {
  const { report_name, page, onClose } = props;
  const onDone = () => {
    onClose();
    if (page.dg_in_iot_mode && !page.location.search) {
      page.history.replace(`${page.location.pathname}?client_id=${page.client_id}`);
    }
    // The switches come with the access record, which is read when the application starts.
    setTimeout(() => window.location.reload(), MS_BEFORE_RELOAD);
  };
  const fields = (config: ReportConfig, change: (changes: Partial<ReportConfig>) => void) => (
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
  );
  return (
    <Sending>
      {({ isBusy, isHeld, send }) => (
        <ChooserShell<ReportConfig>
          isOpen
          title="Columns of this report"
          applyText="Save"
          isBusy={isBusy}
          value={mergeParamConfig(page, report_name)}
          onApply={(chosen) =>
            void send((endIfLeft) => replyOf(save(props, chosen, endIfLeft)).then(done), {
              doneText: "Reports configured !",
              onDone,
            })
          }
          onCancel={() => isHeld || onClose()}
          renderFields={(config, change) => <HeldFields isHeld={isHeld}>{fields(config, change)}</HeldFields>}
        />
      )}
    </Sending>
  );
}
