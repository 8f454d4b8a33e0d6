import type { ReactNode } from "react";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import type { DevicePageProps } from "../shared/paths";
import "./settings.css";

export const mayView = (page: DevicePageProps) =>
  page.getViewAccess(["DeviceManagement:View", "DeviceManagement:DeviceManagement"]);

export const TabLayout = ({ children }: { children: ReactNode }) => (
  <div id="kelvra_iot_platform_device" className="device-tab">
    {children}
  </div>
);

/** Stands in place of a tab that can't be shown. */
export function ClosedTab({ message = "You are not authorised to view this page!" }: { message?: string }) {
  return (
    <TabLayout>
      <div className="klvr-card">
        <FailedNotice message={message} />
      </div>
    </TabLayout>
  );
}
