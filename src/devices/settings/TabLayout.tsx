import type { ReactNode } from "react";
import { AccessDenied } from "@/kit/feedback/Asked";
import "./settings.css";

export const TabLayout = ({ children }: { children: ReactNode }) => (
  <div id="kelvra_iot_platform_device" className="device-tab">
    {children}
  </div>
);

/** Stands in place of a tab that the user may not see. */
export const ClosedTab = () => (
  <TabLayout>
    <AccessDenied />
  </TabLayout>
);
