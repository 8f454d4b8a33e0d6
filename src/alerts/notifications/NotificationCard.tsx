import type { ReactNode } from "react";
import type { NotificationCategory } from "@/data/notifications";
import { isPhone } from "@/data/screen";
import { AntPagination } from "@/kit/controls/AntPagination";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { pagerLook, phonePagerLook } from "@/kit/tables/pager";

const emptyTexts: Record<NotificationCategory, string> = {
  Fault: "Your machine is absolutely fine! No faults.",
  Activity: "There are no activity! so, let me have a nap here.",
  Violation: "Your machine is on the right track. no violations! no worries!",
  Maintenance: "There are no maintenance alerts!",
};

export const NoNotifications = ({ category }: { category?: NotificationCategory }) => (
  <NoDataComponent height={280} text={category ? emptyTexts[category] : "No notifications"} />
);

const pageSizes = [10, 20, 30];

const showing = (total: number, [first, last]: [number, number]) => `Showing ${first}-${last} of ${total}`;

interface Props {
  page: number;
  pageSize: number;
  total: number;
  onTurn(page: number, pageSize: number): void;
  children: ReactNode;
}

/** One page of notifications between two pagers. */
export function NotificationCard({ page, pageSize, total, onTurn, children }: Props) {
  // Above the list a phone has no room for the page's size.
  const pager = (isBelow: boolean) => (
    <AntPagination
      size="small"
      align="end"
      {...(isPhone() && phonePagerLook)}
      showSizeChanger={(!isPhone() || isBelow) && pagerLook.showSizeChanger}
      pageSizeOptions={pageSizes}
      showTotal={showing}
      current={page}
      pageSize={pageSize}
      total={total}
      onChange={onTurn}
    />
  );
  return (
    <section className="klvr-card notification-card">
      <header>
        <h2>All</h2>
        {total > 0 && pager(false)}
      </header>
      <div>{children}</div>
      {total > (isPhone() ? pageSizes[0]! : pageSize) && pager(true)}
    </section>
  );
}
