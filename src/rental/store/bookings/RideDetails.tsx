import type { ReactNode } from "react";
import { listOf } from "@/data/lenient";
import type { ItemGroup, RentalPeriod } from "@/data/records";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { PageHeading } from "@/kit/text/PageHeading";
import { PriceStructure } from "../../ride/PriceStructure";
import { loadQuote } from "../../ride/quote";
import { RideFacts } from "../RideFacts";
import { StoreImageCarousel } from "../StoreImageCarousel";

interface Props {
  group: ItemGroup;
  period: RentalPeriod;
  chip: ReactNode;
  onBack(): void;
}

/** One booking; its bill is quoted afresh for the booked hours. */
export const RideDetails = ({ group, period, chip, onBack }: Props) => (
  <>
    <PageHeading title="Ride Details" back={{ onClick: onBack }} />
    <section className="klvr-card store-card">
      <StoreImageCarousel imagesArray={listOf(group.images).slice(0, 1)} />
      <div>
        <h2>{group.name || "NA"}</h2>
        {chip}
      </div>
    </section>
    <Asking question={period} ask={() => loadQuote(period)}>
      {(quote) => (
        <section className="klvr-card store-stack">
          <h3>Info</h3>
          <RideFacts period={period} pattern="DD MMM YYYY, hh:mm A" billDetails={quote.data} />
          <Answered answer={quote} waiting={<SkeletonRows />}>
            {(billDetails) => <PriceStructure billDetails={billDetails} costFirst />}
          </Answered>
        </section>
      )}
    </Asking>
  </>
);
