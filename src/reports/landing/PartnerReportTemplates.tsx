import type { PageProps } from "@/data/access";
import { Asking } from "@/kit/feedback/Asking";
import { loadPartnerOffer } from "./partner-tiles";
import { PartnerTiles } from "./PartnerTiles";

/** The partner's own reports, under the title that the views hub gives them. */
export const PartnerReportTemplates = (page: PageProps) => (
  <div id="oem_reports_templates_page" className="report-landing">
    <Asking ask={() => loadPartnerOffer(page, "hub")}>
      {({ data, retry }) => <PartnerTiles offer={data} onRetry={retry} />}
    </Asking>
  </div>
);
