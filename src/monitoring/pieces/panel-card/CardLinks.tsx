import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import FundOutlined from "@ant-design/icons/FundOutlined";
import { compact } from "es-toolkit";
import type { PlanDetails, PlanReports } from "@/data/access";
import { AntDropdown } from "@/kit/controls/AntDropdown";
import { onFirstPress } from "@/kit/controls/first-press";

interface Props {
  goTo(page: string): void;
  /** Pages that the user doesn't have are no way on. */
  canGoTo?(page: string): boolean;
  plan_description?: PlanDetails;
  isCompressor: boolean;
}

/** `compressorPage` only where compressors have the report, too. */
const reports: { page: string; name: string; plan: keyof PlanReports; compressorPage?: string }[] = [
  {
    page: "template-reports",
    name: "Daily Report",
    plan: "daily_report",
    compressorPage: "compressor/daily-reports",
  },
  {
    page: "critical-trends-reports",
    name: "Critical Trends Report",
    plan: "critical_trends_report",
  },
  {
    page: "dg-run-reports",
    name: "DG Run Reports",
    plan: "dg_run_report",
    compressorPage: "compressor/run-reports",
  },
  { page: "fault-reports", name: "Fault Report", plan: "fault_report", compressorPage: "fault-reports" },
];

function reportsOf({ plan_description: plan, isCompressor }: Props) {
  const planned = plan?.reports || {};
  if (plan && Object.keys(planned).length === 0) return [];
  if (isCompressor) {
    return reports.flatMap(({ name, compressorPage: page }) => (page ? [{ name, page }] : []));
  }
  return plan ? reports.filter((report) => planned[report.plan]) : reports;
}

/** Ways from the card to the other pages of the machine. */
export function CardLinks(props: Props) {
  const { goTo, canGoTo = () => true, plan_description: plan, isCompressor } = props;
  const offered = reportsOf(props).filter(({ page }) => canGoTo(`reports/${page}`));
  const pages = compact([
    !isCompressor &&
      (!plan || plan.realtime) && { page: "real-time", name: "Real Time", Icon: DashboardOutlined },
    (!plan || plan.detailed_view) && { page: "detailed-view", name: "Detailed View", Icon: FundOutlined },
  ]).filter(({ page }) => canGoTo(page));
  if (pages.length + offered.length === 0) return null;
  return (
    <nav className="panel-card-links" aria-label="Pages of this machine">
      Go to:
      {pages.map(({ page, name, Icon }) => (
        <button
          key={page}
          type="button"
          className="klvr-icon-button"
          title={name}
          aria-label={name}
          // The card may have taken the pressed row's place.
          onClick={onFirstPress(() => goTo(page))}
        >
          <Icon />
        </button>
      ))}
      {offered.length > 0 && (
        <AntDropdown
          trigger={["click"]}
          placement="bottomLeft"
          menu={{
            items: offered.map(({ page, name }) => ({ key: page, label: name })),
            onClick: ({ key }: { key: string }) => goTo(`reports/${key}`),
          }}
        >
          <button type="button" className="klvr-icon-button" title="Reports" aria-label="Reports">
            <FileTextOutlined />
          </button>
        </AntDropdown>
      )}
    </nav>
  );
}
