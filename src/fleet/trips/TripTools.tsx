import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import { viewerOf } from "@/data/access";
import { formatTime } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { ReportDownload, type ReportFile } from "@/reports";
import type { Choice } from "./choice";
import { TripFilterBar } from "./filters/TripFilterBar";
import type { Tags } from "./list/tags";

interface Props extends Choice {
  tags: Tags;
  isNarrow: boolean;
  /** Missing while there is nothing to write. */
  prepare?: () => Promise<ReportFile>;
}

/** Says what is shown, where the filters are out of sight. */
function ChoiceTitle({ catalogue, filter: { category, period } }: Choice) {
  const days = typeof period !== "string" && period.map((at) => formatTime(at, "DD MMM YYYY")).join(" - ");
  const thing = catalogue.things.find((one) => one.category === category);
  return (
    <div className="trip-title">
      <ThingTypeImage src={thing?.thing_category_icon} background="transparent" />
      <div>
        <h2>{catalogue.categories.find(({ value }) => value === category)?.title ?? "-"}</h2>
        <p>{days || period}</p>
      </div>
    </div>
  );
}

export function TripTools(props: Props) {
  const { page, isNarrow, prepare } = props;
  return (
    <ReportDownload name="Trip" prepare={() => prepare!()}>
      {(download, isBusy) => (
        <div className="trip-tools">
          {isNarrow && <ChoiceTitle {...props} />}
          <TripFilterBar
            {...props}
            history={page.history}
            location={page.location}
            offersVendors={viewerOf(page).side === "owner"}
            isDisabled={isBusy}
          />
          <AntButton
            type="primary"
            icon={<DownloadOutlined aria-hidden />}
            aria-label="Download"
            loading={isBusy}
            disabled={!prepare}
            onClick={download}
          >
            {isNarrow ? undefined : "Download"}
          </AntButton>
        </div>
      )}
    </ReportDownload>
  );
}
