import { lazy, Suspense } from "react";
import { AccessDenied } from "@/kit/feedback/Asked";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { Assignment, DevicePageProps } from "../shared/paths";
import { hasDeviceLists } from "../shared/rights";
import { DeviceList } from "./DeviceList";

// It brings the charts, which a list doesn't need.
const DebugOfDevice = lazy(() =>
  import("./DebugOfDevice").then((module) => ({ default: module.DebugOfDevice })),
);

function DevicePage({ page, assignment }: { page: DevicePageProps; assignment: Assignment }) {
  if (!hasDeviceLists(page)) {
    return (
      <div className="list-page">
        <AccessDenied />
      </div>
    );
  }
  if (!page.location.pathname.includes("/debug")) {
    return <DeviceList key={`${page.client_id} ${page.customer_id}`} page={page} assignment={assignment} />;
  }
  return (
    <Suspense fallback={<SkeletonRows />}>
      <DebugOfDevice page={page} />
    </Suspense>
  );
}

export const AssignedDevice = (page: DevicePageProps) => <DevicePage page={page} assignment="assigned" />;
export const UnassignedDevice = (page: DevicePageProps) => <DevicePage page={page} assignment="unassigned" />;
