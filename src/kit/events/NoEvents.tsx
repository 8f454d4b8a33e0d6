import CoffeeOutlined from "@ant-design/icons/CoffeeOutlined";
import LikeOutlined from "@ant-design/icons/LikeOutlined";
import { EmptyPicture } from "@/kit/feedback/EmptyPicture";

const ACTIVITY = 2;

/** In place of a machine's events when there are none of the chosen type. */
export const NoEvents = ({ type }: { type?: number }) => (
  <div className="event-empty">
    <EmptyPicture>{type === ACTIVITY ? <CoffeeOutlined /> : <LikeOutlined />}</EmptyPicture>
    <p>
      {type === ACTIVITY
        ? "There is no activity! So let me have a nap here."
        : "Your machine is on the right track. No violations! No worries!"}
    </p>
  </div>
);
