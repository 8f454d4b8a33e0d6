import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { SOME_MISSING } from "./requests";
import type { PartnerOffer } from "./partner-tiles";
import { TileGrid } from "./TileGrid";

interface Props {
  /** Missing while it loads. */
  offer?: PartnerOffer;
  onRetry(): void;
}

export function PartnerTiles({ offer, onRetry }: Props) {
  if (!offer) return <SkeletonRows rows={3} />;
  const { tiles, failure } = offer;
  if (!failure && tiles.length === 0) return <NoDataComponent text="No reports available" />;
  return (
    <>
      <TileGrid tiles={tiles} />
      {failure && <FailedNotice message={SOME_MISSING} failure={failure} onRetry={onRetry} />}
    </>
  );
}
