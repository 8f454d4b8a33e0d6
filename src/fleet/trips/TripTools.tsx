import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import { findKey, isEqual } from "es-toolkit";
import { viewerOf } from "@/data/access";
import { formatTime, tripRangePresets } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { ReportDownload, type ReportFile } from "@/reports";
import type { Choice } from "./choice";
import { TripFilterBar } from "./filters/TripFilterBar";
import type { Tags } from "./list/tags";

interface Props extends Choice {
  tags: Tags;
  isNarrow: boolean;
  /** There is something to write. */
  isLoaded: boolean;
  prepare(): Promise<ReportFile>;
}

/** Says what is shown, where the filters are out of sight. */
function ChoiceTitle({ catalogue, pageType, filter: { category, range } }: Choice) {
  const preset = findKey(tripRangePresets[pageType].ranges(), (days) => isEqual(days, range));
  const thing = catalogue.things.find((one) => one.category === category);
  return (
    <div className="trip-title">
      <ThingTypeImage src={thing?.thing_category_icon} background="transparent" />
      <div>
        <h2>{catalogue.categories.find(({ value }) => value === category)?.title ?? "-"}</h2>
        <p>{preset ?? range.map((at) => formatTime(at, "DD MMM YYYY")).join(" - ")}</p>
      </div>
    </div>
  );
}

export function TripTools(props: Props) {
  const { page, filter, isNarrow, isLoaded, prepare } = props;
  return (
    <ReportDownload name="Trip" subject={filter} prepare={prepare}>
      {(download, isBusy) => {
        const button = (
          <AntButton
            type="primary"
            icon={<DownloadOutlined aria-hidden />}
            aria-label="Download"
            loading={isBusy}
            disabled={!isLoaded}
            onClick={download}
          >
            {isNarrow ? undefined : "Download"}
          </AntButton>
        );
        return (
          <div className="trip-tools">
            {isNarrow && <ChoiceTitle {...props} />}
            {isNarrow && button}
            <TripFilterBar
              {...props}
              history={page.history}
              location={page.location}
              offersVendors={viewerOf(page).side === "owner"}
              isDisabled={isBusy}
            />
            {!isNarrow && button}
          </div>
        );
      }}
    </ReportDownload>
  );
}
