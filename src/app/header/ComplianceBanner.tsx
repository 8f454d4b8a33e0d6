import { useState } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import SafetyCertificateOutlined from "@ant-design/icons/SafetyCertificateOutlined";

/** For customers whose stations report to a pollution control board. */
export function ComplianceBanner() {
  const [isShown, setIsShown] = useState(true);
  if (!isShown) return null;
  return (
    <div className="compliance-banner" role="note">
      <SafetyCertificateOutlined />
      <span>Keep your stations connected: the pollution control board receives their data live.</span>
      <button type="button" className="app-header-button" aria-label="Hide" onClick={() => setIsShown(false)}>
        <CloseOutlined />
      </button>
    </div>
  );
}
