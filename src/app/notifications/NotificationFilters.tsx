import type { Choice } from "@/data/notifications";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";

interface Props {
  applications: Choice[];
  selected_application?: number;
  onApplication(application_id: number): void;
  /** Only the platform's owner looks into one partner after another. */
  partners?: Choice[];
  selected_partner?: number;
  onPartner(partner_id: number): void;
}

export const NotificationFilters = ({
  applications,
  selected_application,
  onApplication,
  partners,
  selected_partner,
  onPartner,
}: Props) => (
  <div className="notification-filters">
    <AntSelect
      aria-label="Application"
      placeholder="All Applications"
      options={applications}
      value={selected_application}
      onChange={onApplication}
    />
    {partners && (
      <AntSelect
        aria-label="Partner"
        placeholder="All Partners"
        showSearch={searchByLabel}
        options={partners}
        value={selected_partner}
        onChange={onPartner}
      />
    )}
  </div>
);
